/*
 * Checks when the open project or the window may be left while imports, other runs or failed saves
 * stand in the way. The fake host holds back its reads in `gelesen` until a test releases them,
 * and `platte` takes the saved projects or refuses them. Automatic saving is on throughout, and
 * `frage` follows the question that the user would see. A test starts work, asks to leave, lets a
 * second pass, and then either answers the question or ends the work.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import type { Frage } from '../../lib/fragen/frage.ts';
import { laufBeginnen } from '../lauf/lauf.ts';
import { dateienAblegen, ordnerImportieren } from '../medien/ablegen.ts';
import { importPfade } from '../medien/einlesen.ts';
import { frageBeantworten, fragenAbonnieren } from '../store/fragen.ts';
import { editorStore } from '../store/store.ts';
import { automatischSpeichern } from './speichern.ts';
import { abschied, platzMachen } from './verlassen.ts';

/** A host that reads a file when the test lets it, and whose disk can be full. */
const host = vi.hoisted(() => {
  // Folder searches and file probes share this queue, in the order they were asked for; calling an
  // entry lets that one finish.
  const gelesen: (() => void)[] = [];
  // While `voll` is set each save is refused; otherwise the records gather here, the latest last.
  const platte = { voll: false, projekte: [] as { assets: object }[] };
  return {
    gelesen,
    platte,
    velmo: {
      ordnerInhalte: async (pfade: string[]) => pfade.map(() => null),
      importOrdner: (pfad: string) =>
        new Promise((fertig) => gelesen.push(() => fertig({ name: 'Urlaub', dateien: [`${pfad}/a.jpg`] }))),
      gibtEs: () => Promise.resolve(true),
      probe: (path: string) =>
        new Promise((fertig) => gelesen.push(() => fertig({ path, name: path.slice(1), kind: 'image' }))),
      autoPath: async (name: string) => `/projekte/${name}.velmoproj`,
      saveProject: async (projekt: { assets: object }, path: string) => {
        if (platte.voll) return { canceled: false, fehler: 'Kein Platz.' };
        platte.projekte.push(projekt);
        return { canceled: false, path, fassung: '1' };
      },
      projektNachtragen: async () => null,
      recentsAdd: async () => [],
      recentsThumb: async () => [],
    },
  };
});
vi.mock('../../bruecke/zugang.ts', () => ({ velmo: host.velmo }));
// The host gets the record itself; how it is written is tested with the file's form.
vi.mock('../../lib/projektdatei/gzip.ts', () => ({ projektGezippt: async (projekt: unknown) => projekt }));

const stand = () => editorStore.getState();
const ruhe = (ms = 0) => vi.advanceTimersByTimeAsync(ms);
/**
 * Holds what the subscription handed over last, so null means that no question is open.
 */
let frage: Frage | null = null;
let ende = () => {};

beforeEach(() => {
  vi.useFakeTimers();
  vi.stubGlobal('window', {});
  host.platte.voll = false;
  host.platte.projekte.length = 0;
  stand().newProject();
  const abmelden = fragenAbonnieren((neue) => {
    frage = neue;
  });
  const halten = automatischSpeichern(4);
  ende = () => {
    halten();
    abmelden();
  };
});
// Ends saving while the fake clock is still in place, since the interval to be cleared belongs to
// it.
afterEach(() => {
  ende();
  vi.useRealTimers();
});

test('another project waits for the files that are still being read, and for their save', async () => {
  void importPfade(['/a.jpg', '/b.jpg']);
  await ruhe();
  // Frees the first file only; the second keeps the import running and so holds back the answer of
  // platzMachen.
  host.gelesen.shift()!();
  stand().setView('start');
  const frei = platzMachen();
  await ruhe(1000);
  expect(frage?.titel).toBe('Der Import läuft noch.');

  host.gelesen.shift()!();
  expect(await frei).toBe(true);
  // Nobody has answered: the question went away by itself once the import was through.
  expect(frage).toBeNull();
  expect(Object.keys(host.platte.projekte.at(-1)!.assets)).toHaveLength(2);
  expect(stand().dirty).toBe(false);
});

test('changes that can’t be saved are only given up by a clear yes', async () => {
  host.platte.voll = true;
  stand().addMarker(1);
  // After the no the project is as unsaved as before, so the second round meets the same question
  // and gets past it with a yes.
  for (const ja of [false, true]) {
    const frei = platzMachen('Anderes Projekt öffnen?', 'Trotzdem öffnen');
    await ruhe();
    expect(frage).toMatchObject({
      titel: 'Anderes Projekt öffnen?',
      text: expect.stringContaining('Kein Platz.'),
    });
    frageBeantworten(ja);
    expect(await frei).toBe(ja);
  }
});

// Both ways in have two waits, first for the paths and then for the probe of the file. The
// question has to come during the first, when no file is known yet.
test.each([
  ['a folder that is still being searched', () => ordnerImportieren('/urlaub')],
  [
    'dropped files whose paths are still to come',
    () => dateienAblegen(new Promise((fertig) => host.gelesen.push(() => fertig(['/urlaub/a.jpg'])))),
  ],
])('another project waits for %s', async (_was, importieren) => {
  void importieren();
  await ruhe();
  const frei = platzMachen();
  await ruhe(1000);
  expect(frage?.titel).toBe('Der Import läuft noch.');
  host.gelesen.shift()!();
  // Lets the import go on to its probe, which only then enters the queue; without this the next
  // shift would find nothing.
  await ruhe();
  host.gelesen.shift()!();
  expect(await frei).toBe(true);
  expect(Object.values(stand().project.assets)).toMatchObject([{ path: '/urlaub/a.jpg' }]);
});

test('the window waits for whatever would be lost with it, another project only for what belongs to the open one', async () => {
  vi.stubGlobal('document', {});
  vi.stubGlobal('HTMLElement', class {});
  const enden: (() => void)[] = [];
  const lang = () => new Promise<null>((fertig) => enden.push(() => fertig(null)));
  void laufBeginnen({ was: 'Der Download', ueberdauert: true }).tun(lang);
  void laufBeginnen({ was: 'Der Export', ueberdauert: true, hostFragt: true }).tun(lang);
  // Neither run belongs to the open project, so it can be left without a question.
  const frei = platzMachen();
  await ruhe(1000);
  expect(await frei).toBe(true);

  const bleiben = abschied(false);
  await ruhe(1000);
  // Only the download is named: the export has `hostFragt` set and is left out here, as it is in
  // the longer list below.
  expect(frage).toMatchObject({ titel: 'Der Download läuft noch.', jaWort: 'Abbrechen und schließen' });
  frageBeantworten(false);
  expect(await bleiben).toBe('bleiben');

  // A run marked `still` is named as well when the window is to close.
  void laufBeginnen({ was: 'Die Spracherkennung', still: true }).tun(lang);
  const gehen = abschied(false);
  await ruhe(1000);
  expect(frage?.text).toMatch(/^Der Download, Die Spracherkennung\./);
  // With the runs at an end the window is free without an answer, and the question is withdrawn.
  for (const fertig of enden) fertig();
  expect(await gehen).toBe('frei');
  expect(frage).toBeNull();
});
