import { expect, it, vi } from 'vitest';
import { auftragsdienst, type Rechenarbeit } from './auftragsdienst.ts';

const auftrag = { id: 'a', art: 'probe', args: {} };
const ABGEBROCHEN = { ok: false, abgebrochen: true, fehler: 'Abgebrochen' };

/** Works until it is told to go on; by then the test has cancelled it. */
function arbeiten(schluss: Rechenarbeit) {
  let weiter = () => {};
  const tor = new Promise<void>((auf) => {
    weiter = auf;
  });
  const fortschritt = vi.fn();
  const arbeit: Rechenarbeit = async (...alles) => {
    await tor;
    return schluss(...alles);
  };
  const dienst = auftragsdienst({ probe: async () => arbeit }, fortschritt);
  return { dienst, fortschritt, weiter };
}

it.each<[string, Rechenarbeit]>([
  ['at its next report', (_, { melde }) => melde({ text: 'Höre zu…', prozent: 30 })],
  ['though it came back with half a result', (_, { abbruch }) => (abbruch() ? ['halb'] : ['ganz'])],
])('a cancelled job ends as cancelled %s', async (_, schluss) => {
  const { dienst, fortschritt, weiter } = arbeiten(schluss);
  const antwort = dienst.annehmen(auftrag);
  dienst.abbrechen('andere');
  dienst.abbrechen('alle');
  weiter();
  expect(await antwort).toEqual(ABGEBROCHEN);
  expect(fortschritt).not.toHaveBeenCalled();
  // The cancel was for that run, not for its name.
  expect(await dienst.annehmen(auftrag)).toMatchObject({ ok: true });
});
