/*
 * Loads a window over a fake protocol, catches the script meant for each new document and runs it
 * in a bare context under two paths, to see on which the page finds its identity.
 */
import { runInNewContext } from 'node:vm';
import { expect, it } from 'vitest';
import type { Fensterangaben } from '../schale.ts';
import { Browserfenster, type Umfeld } from './fenster.ts';

it('the bridge leaves the empty page alone that a window begins with, or the window would stay on it', async () => {
  let skript = '';
  const senden = async (befehl: string, werte: { source: string }) => {
    if (befehl === 'Page.addScriptToEvaluateOnNewDocument') skript = werte.source;
    return {};
  };
  const umfeld = {
    protokoll: { senden, auf: () => () => {} },
    ursprung: 'http://127.0.0.1:1',
    bruecke: 'globalThis.velmoAusweis?.art',
  } as unknown as Umfeld;
  const ziel = { ziel: '', sitzung: '', kennung: '', x11: null };
  // With 'rechner' the placing returns before it reads sizes from the page, which the empty
  // answers above could not give.
  const auftrag = { art: 'rechner', seite: '/rechner.html', abfrage: {} } as unknown as Fensterangaben;
  await new Browserfenster(umfeld, ziel, auftrag).laden();
  const auf = (pathname: string) => runInNewContext(skript, { location: { pathname } });
  expect(auf('/rechner.html')).toBe('rechner');
  expect(auf('/leer/rechner')).toBeUndefined();
});
