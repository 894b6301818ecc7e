/*
 * Checks that cancelling a judge's run settles its pending question with null and keeps later
 * questions from reaching the bridge, which a fake `window.velmo` plays.
 */
import { afterAll, expect, it, vi } from 'vitest';
import { selbststandRichter } from '../lib/urteil/richter.ts';

afterAll(() => vi.unstubAllGlobals());

it('a cancel ends the judge’s open question at once, and it asks no other', async () => {
  const fragen = new Map<string, (antwort: object) => void>();
  const rechne = vi.fn((_art, _args, id: string) => new Promise((fertig) => fragen.set(id, fertig)));
  // The only way a question gets its answer here, so the first verdict can settle through the
  // bridge only if the cancel arrives with the right id.
  const rechnerAbbrechen = async (id: string) => fragen.get(id)!({ ok: false, id, abgebrochen: true });
  vi.stubGlobal('window', { velmo: { rechne, rechnerAbbrechen, aufRechenfortschritt: () => () => {} } });
  const { oertlicherUrteiler } = await import('./sprachurteil.ts');

  const abbruch = new AbortController();
  const urteiler = oertlicherUrteiler(selbststandRichter, {}, { signal: abbruch.signal });
  const urteil = urteiler.urteil('Und deshalb lege ich das zur Seite.');
  await vi.waitFor(() => expect(rechne).toHaveBeenCalledOnce());
  abbruch.abort();
  expect([await urteil, await urteiler.urteil('Sparen lohnt sich.')]).toEqual([null, null]);
  expect(rechne).toHaveBeenCalledOnce();
});
