/*
 * Checks how the job service answers when a run is cancelled or its result can't be delivered. A
 * gate holds the fake job open, so that the cancel surely comes while it is under way.
 */
import { expect, it, vi } from 'vitest';
import type { Arbeit } from '../lib/arbeit.ts';
import { auftragsdienst } from './auftragsdienst.ts';

const auftrag = { id: 'a', art: 'zaehler', args: {} } as const;
const ABGEBROCHEN = { ok: false, abgebrochen: true, fehler: 'Abgebrochen' };
const WERT = { gerechnet: 1, gespart: 0 };

/** Works until it is told to go on; by then the test has cancelled it. */
function arbeiten(schluss: (arbeit: Arbeit) => void) {
  // The promise below runs its function at once, so `weiter` is already the real opener when it is
  // returned.
  let weiter = () => {};
  const tor = new Promise<void>((auf) => {
    weiter = auf;
  });
  const fortschritt = vi.fn();
  const zaehler = async (_: object, arbeit: Arbeit) => {
    await tor;
    schluss(arbeit);
    return WERT;
  };
  const dienst = auftragsdienst({ zaehler: async () => zaehler }, fortschritt);
  const rechnen = () => new Promise((fertig) => void dienst.annehmen(auftrag, fertig));
  return { dienst, fortschritt, weiter, rechnen };
}

// The first job throws at its signal; the second ignores it, reports progress and returns a full
// value. Both must be answered as cancelled.
it.each<[string, (arbeit: Arbeit) => void]>([
  ['where it looks at its signal', ({ signal }) => signal.throwIfAborted()],
  ['though it came back with half a result', ({ melden }) => melden({ text: 'Höre zu…', prozent: 30 })],
])('a cancelled job ends as cancelled %s', async (_, schluss) => {
  const { dienst, fortschritt, weiter, rechnen } = arbeiten(schluss);
  const antwort = rechnen();
  dienst.abbrechen('andere');
  dienst.abbrechen('alle');
  weiter();
  expect(await antwort).toEqual(ABGEBROCHEN);
  // Matters for the second case, whose report comes after the cancel and must not get through.
  expect(fortschritt).not.toHaveBeenCalled();
  // The cancel was for that run, not for its name.
  expect(await rechnen()).toEqual({ ok: true, wert: WERT });
});

it('a result that is too large to travel is answered with the reason', async () => {
  // Only the successful answer throws, so the service has to call again with the error's message.
  const antworten = vi.fn(({ ok }) => {
    if (ok) throw new Error('zu groß');
  });
  await auftragsdienst({ zaehler: async () => () => WERT }, () => {}).annehmen(auftrag, antworten);
  expect(antworten).toHaveBeenLastCalledWith({ ok: false, abgebrochen: false, fehler: 'zu groß' });
});
