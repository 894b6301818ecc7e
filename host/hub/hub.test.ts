/*
 * Builds hubs with stub handlers and windows to check that the bridge table is covered, that
 * unknown requests reject and that a window's kind decides whether it is heard.
 */
import { expect, test, vi } from 'vitest';
import { FAMILIEN } from '../anfragen/familien.ts';
import type { Programm } from '../programm.ts';
import type { Fenster } from '../schale/schale.ts';
import { hubBauen } from './hub.ts';

const fenster = (art: Fenster['art']) => ({ art }) as Fenster;

test('every request of the bridge table is answered by a family', () => {
  const ordner = { dokumente: '/', videos: null, downloads: null, temp: '/', daten: '/' };
  // The families are only registered, not called, so folders and a missing editor are enough.
  const programm = { schale: { ordner }, editor: () => null } as unknown as Programm;
  const hub = hubBauen();
  for (const familie of FAMILIEN) hub.antworten(familie(programm));
  expect(hub.luecken()).toEqual([]);
});

test('a request that the table does not know says so', async () => {
  const hub = hubBauen();
  await expect(hub.anfrage(fenster('editor'), 'erfunden:kanal', [])).rejects.toThrow('Unbekannte Anfrage');
});

test('only the windows that may speak are heard', async () => {
  const hub = hubBauen();
  const setDirty = vi.fn();
  hub.antworten({ istOrdner: () => true });
  hub.beachten({ setDirty });
  for (const art of ['splash', 'meldung'] as const)
    await expect(hub.anfrage(fenster(art), 'datei:istOrdner', ['/'])).rejects.toThrow();
  // A notice from the wrong kind of window is dropped silently, where a request would reject, so
  // only the handler's calls can tell.
  hub.notiz(fenster('rechner'), 'app:dirty', [true]);
  expect(setDirty).not.toHaveBeenCalled();
  hub.notiz(fenster('editor'), 'app:dirty', [true]);
  expect(setDirty).toHaveBeenCalledOnce();
});
