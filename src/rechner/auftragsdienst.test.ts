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
  const rechnen = () => new Promise((fertig) => void dienst.annehmen(auftrag, fertig));
  return { dienst, fortschritt, weiter, rechnen };
}

it.each<[string, Rechenarbeit]>([
  ['at its next report', (_, { melde }) => melde({ text: 'Höre zu…', prozent: 30 })],
  ['though it came back with half a result', (_, { abbruch }) => (abbruch() ? ['halb'] : ['ganz'])],
])('a cancelled job ends as cancelled %s', async (_, schluss) => {
  const { dienst, fortschritt, weiter, rechnen } = arbeiten(schluss);
  const antwort = rechnen();
  dienst.abbrechen('andere');
  dienst.abbrechen('alle');
  weiter();
  expect(await antwort).toEqual(ABGEBROCHEN);
  expect(fortschritt).not.toHaveBeenCalled();
  // The cancel was for that run, not for its name.
  expect(await rechnen()).toMatchObject({ ok: true });
});

it('a result that is too large to travel is answered with the reason', async () => {
  const antworten = vi.fn(({ ok }) => {
    if (ok) throw new Error('zu groß');
  });
  await auftragsdienst({ probe: async () => () => 1 }, () => {}).annehmen(auftrag, antworten);
  expect(antworten).toHaveBeenLastCalledWith({ ok: false, abgebrochen: false, fehler: 'zu groß' });
});
