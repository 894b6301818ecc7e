/*
 * Runs importing, removing, finding again and preparing of files against the real editor store;
 * what is replaced is the bridge to the host. A test drops paths or loads a project with ready
 * assets, waits with `ruhe` for the work that goes on behind an import, and then looks at the
 * project, the status line and the calls that the host got. The store is one for all tests, so
 * each begins with a new project. Clearing the mocks empties their call lists but keeps
 * implementations, so what a test sets for good reaches the tests after it.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { adsErgebnis, adsPlan } from '../../../tests/adsplan.ts';
import { medium } from '../../../tests/schnittplatz.ts';
import { CACHE_FASSUNG } from '../../lib/medien/neu.ts';
import type { Ordnerinhalt } from '../../lib/medien/ordnerinhalt.ts';
import { mitgezogen } from '../../lib/medien/pfad.ts';
import type { Medium } from '../../lib/projekt/typen.ts';
import { alleSequenzen } from '../../lib/zeitachse/sequenzen.ts';
import { istBenutzt } from '../../lib/zeitachse/verwendung.ts';
import { frageBeantworten, fragenAbonnieren } from '../store/fragen.ts';
import { editorStore } from '../store/store.ts';
import { offenerFehler } from '../store/zustand.ts';
import { type Ablageziel, dateienAblegen } from './ablegen.ts';
import { arbeitStore } from './arbeit.ts';
import { kopielosStore, kopienErneuern } from './aufbereiten.ts';
import { medienBesuch } from './besuch.ts';
import { dateienEinfuegen } from './einfuegen.ts';
import { medienEntfernen } from './entfernen.ts';
import { fehlendeBeobachten, fehlendesSuchen } from './fehlende.ts';
import { fehlendeStore } from './fehlendestore.ts';
import { hochformatZoomKorrigieren } from './hochformat.ts';
import { veraenderteBeobachten } from './veraenderte.ts';

/** A host that reads everything whose name doesn't say otherwise. */
const velmo = vi.hoisted(() => ({
  gibtEs: vi.fn(async (pfad: string) => !pfad.includes('weg')),
  // Answers through `gibtEs`, so a test that changes that one function decides both about single
  // paths and about the whole list.
  fehlende: async (pfade: string[]): Promise<string[]> => {
    const da = await Promise.all(pfade.map((pfad) => velmo.gibtEs(pfad)));
    return pfade.filter((_, i) => !da[i]);
  },
  veraenderte: vi.fn(async (): Promise<string[]> => []),
  ordnerInhalte: vi.fn(
    async (pfade: string[]): Promise<(Ordnerinhalt | null)[]> =>
      pfade.map((pfad) =>
        pfad.includes('.')
          ? null
          : { name: pfad.split('/').at(-1)!, dateien: [`${pfad}/a.mp4`, `${pfad}/tief/b.mp4`] },
      ),
  ),
  probe: vi.fn(async (path: string) => {
    const name = path.split('/').at(-1);
    if (path.includes('kaputt')) throw new Error('Das ist kein Film.');
    // The path alone decides what a file is. Everything that can be read lasts 3 seconds, from
    // which the starts 0, 3 and 6 of clips in a row follow.
    const kind = path.endsWith('.jpg') ? 'image' : path.endsWith('.mp3') ? 'audio' : 'video';
    // There is no `tonspuren` in the answer, so the comparison with 1 in `einlesen` fails and the
    // hint about several sound tracks stays out of the status lines tested here.
    return {
      ...{ path, name, kind, duration: 3, farbRoh: null },
      ...{ hasVideo: kind !== 'audio', hasAudio: kind !== 'image' },
    };
  }),
  importMedia: vi.fn(async () => ['/neu/a.mp4']),
  kachelbild: vi.fn(async (pfad: string) => `${pfad}.bild`),
  waveform: vi.fn(async () => [0.5]),
  filmstrip: vi.fn(async () => ['bild']),
  makeProxy: vi.fn(async (pfad: string) => `${pfad}.kopie`),
  untertiteldatei: vi.fn(async () => ({
    text: '1\n00:00:01,000 --> 00:00:02,000\nHallo\n',
    geraten: true,
  })),
}));
// Vitest moves this call above the imports, so the object has to come from `vi.hoisted` to exist
// by then.
vi.mock('../../bruecke/zugang.ts', () => ({ velmo }));

/**
 * Asks the store anew at each call, because a change puts a new project in the place of the old
 * one. A project kept in a variable is therefore a picture of the time before, which the undo
 * tests compare with.
 */
const stand = () => editorStore.getState();
const medien = () => Object.values(stand().project.assets);
const ordnerVon = ({ folderId }: Medium) =>
  stand().project.folders.find(({ id }) => id === folderId)?.name ?? null;
/** Lets everything come in that the host has answered, also what is only asked for then. */
async function ruhe() {
  // One wait isn't enough: an answer can start the next request, and `medienBesuch` puts its visit
  // into a timeout of its own. A longer chain of requests would need more rounds.
  for (let runde = 0; runde < 5; runde++) await new Promise((weiter) => setTimeout(weiter, 2));
}

beforeEach(() => {
  stand().newProject();
  // Comes after the new project, so that calls counted in a test are its own.
  vi.clearAllMocks();
});

// Each row gives the paths, the target and the folder expected for each file. A target left
// undefined lets the files choose by their path, while null puts them into no folder. A path
// without a dot is a folder to the mocked host, with two films in it.
test.each<[string, string[], Ablageziel | undefined, (string | null)[]]>([
  ['from its folder', ['/c/Hook/1.mp4', '/c/2.mp4', '/c/Hook/3.mp4'], undefined, ['Hook', 'c', 'Hook']],
  ['with a whole folder', ['/c/Hook'], undefined, ['Hook', 'Hook']],
  ['from a drive itself', ['/c/Hook/1.mp4', 'D:\\2.mp4'], undefined, ['Hook', 'Offen']],
  ['on a folder that is named', ['/c/1.mp4', '/d/2.mp4'], { name: 'offen ' }, ['Offen', 'Offen']],
  ['on “Alle”', ['/c/1.mp4', '/c/Hook'], null, [null, null, null]],
])('a file dropped %s finds its media folder', async (_wie, pfade, ziel, ordner) => {
  // Two rows need this folder: the file that lies directly on D: has no folder name of its own and
  // lands here, and the target “offen ” has to find it in spite of its small letter and the blank
  // at its end.
  stand().addFolder('Offen');
  await dateienAblegen(pfade, ziel);
  expect(medien().map(ordnerVon)).toEqual(ordner);
});

test.each<[string[], Ablageziel | undefined, string]>([
  [['/c/Hook/1.jpg', '/c/2.jpg', '/c/Hook/3.jpg'], undefined, '3 Dateien in 2 Ordnern: Hook, c.'],
  [['/c/1.jpg'], undefined, '1 Datei im Ordner „c".'],
  [['/c/1.jpg', '/c/2.jpg'], null, '2 Dateien importiert.'],
])('after %j the status line says where the files are', async (pfade, ziel, status) => {
  await dateienAblegen(pfade, ziel);
  expect(stand().statusMessage).toBe(status);
  // One new folder opens; of several, none would show what has come.
  expect(stand().activeFolder === null).toBe(stand().project.folders.length !== 1);
});

test('a folder on the way to a file names its role in an ad', async () => {
  // The ids come back in the order of the paths, so they can be taken apart by position. “Hook”
  // counts although another folder lies between it and the file, “B_Rolls” is understood as
  // `broll`, and the third file gets no role.
  const [hook, szene] = await dateienAblegen(['/c/Hook/neu/1.mp4', '/c/B_Rolls/2.mp4', '/c/3.mp4']);
  expect(stand().project.bausteine).toEqual({ hook: [hook], broll: [szene], mainpart: [], cta: [] });
});

test('one undo takes back an import with its folders and roles, also one onto the timeline', async () => {
  // Compared as a whole later, so a folder, a role or a project name left behind by the import
  // would show.
  const leer = stand().project;
  await dateienAblegen(['/c/Hook/1.mp4', '/c/2.jpg', '/d/3.mp4']);
  stand().undo();
  expect(stand().project).toEqual(leer);
  const [take] = await dateienAblegen(['/c/1.mp4'], { name: 'Hook' }, undefined, { rolle: 'hook' });
  expect(stand().project.bausteine?.hook).toEqual([take]);
  // Unlike the plain drop above that makes one folder, this import into a named folder with a role
  // leaves none open.
  expect(stand().activeFolder).toBeNull();
  stand().undo();
  expect(stand().project).toEqual(leer);
  await dateienEinfuegen(['/c/1.mp4', '/c/Hook'], 'v1', 4);
  // One single file and the two that the mocked host finds in the folder “Hook”.
  expect(stand().project.clips).toHaveLength(3);
  stand().undo();
  expect(stand().project).toEqual(leer);
});

test.each(['v1', 'a1'])(
  'a folder dropped on %s becomes a film from 0 on with its music under it',
  async (spur) => {
    const orte = () =>
      stand().project.clips.map(({ trackId, start }) => [
        trackId,
        start,
        stand().project.tracks.find(({ id }) => id === trackId)!.kind,
      ]);
    const dateien = ['/c/1.mp4', '/c/2.jpg', '/c/lied.mp3', '/c/kaputt.heic', '/c/3.mp4', '/c/kaputt.mov'];
    // The 7 is where the hand lets go, but the timeline is empty, so the film begins at 0. Picture
    // and sound are counted separately: the films and the still start at 0, 3 and 6, the song at
    // 0. Files that can't be read leave no gap.
    await dateienEinfuegen(dateien, spur, 7);
    const film = [
      ['v1', 0, 'video'],
      ['v1', 3, 'video'],
      ['a1', 0, 'audio'],
      ['v1', 6, 'video'],
    ];
    // The same for both tracks: with several files, one whose kind doesn't fit the track under the
    // hand is laid on a track of its own kind.
    expect(orte()).toEqual(film);
    // Both broken files fail for the same reason, so they stand together in front of it and the
    // reason is given once.
    expect(offenerFehler(stand())).toMatch(
      /^4 von 6 gelesen .*: kaputt\.heic, kaputt\.mov \(Das ist kein Film/,
    );

    // The files are there already; their clips come where the hand lets go now.
    await dateienEinfuegen(dateien.slice(0, 2), 'v1', 20);
    // Still the four from before, since a file with a known path and the same content gives back
    // its old id. That id is enough to lay another clip.
    expect(medien()).toHaveLength(4);
    // The timeline has clips by now, so the time of the drop counts: 20 for the first and 20 + 3
    // for the second.
    expect(orte().slice(4)).toEqual([
      ['v1', 20, 'video'],
      ['v1', 23, 'video'],
    ]);

    // At 21 the clip from 20 to 23 is in the way on V1. A single file asks for the track under the
    // hand, and the status line has to tell that it went elsewhere.
    await dateienEinfuegen(dateien.slice(0, 1), 'v1', 21);
    expect(stand().statusMessage).toBe('1 Datei(en) eingefügt. Platz belegt - auf „V2" ausgewichen.');
  },
);

test('a tile of the library lies where it has shown that it would, also on an empty timeline', async () => {
  // The last argument is `genau`; without it the clip would begin at 0, as nothing else lies on
  // the timeline.
  await dateienEinfuegen(['/c/1.mp4'], 'v1', 7, true);
  expect(stand().project.clips).toMatchObject([{ trackId: 'v1', start: 7 }]);
});

test('a subtitle file that comes with others puts its lines onto the timeline and is no medium', async () => {
  await dateienAblegen(['/c/1.mp4', '/c/film.srt']);
  expect(medien().map(({ name }) => name)).toEqual(['1.mp4']);
  // The start of 1 comes from the time 00:00:01,000 in the mocked file. The film itself gets no
  // clip, because files dropped this way only go to the media.
  expect(stand().project.clips).toMatchObject([
    { istUntertitel: true, start: 1, text: { content: 'Hallo' } },
  ]);
  expect(stand().statusMessage).toContain('nicht in UTF-8 gespeichert');
  // Film and subtitle lines go back together, although the lines are read after the film is in the
  // project.
  stand().undo();
  expect(stand().project).toMatchObject({ assets: {}, clips: [] });
});

test('a subtitle file that arrives while the user edits leaves undo and redo their clips', async () => {
  const texte = () =>
    stand().project.clips.map(({ istUntertitel }) => (istUntertitel ? 'Untertitel' : 'Titel'));
  // Plays a user who edits while the host is still reading: he adds two titles and takes the
  // second back. When the lines arrive, there is one step to undo and one to redo.
  velmo.untertiteldatei.mockImplementationOnce(async () => {
    for (const start of [0, 20]) stand().addTextClip(null, start);
    stand().undo();
    return { text: '00:01,0 --> 00:02,0\nHallo', geraten: false };
  });
  await dateienAblegen(['/c/1.mp4', '/c/film.srt']);
  expect(texte()).toEqual(['Titel', 'Untertitel']);
  // Takes back the user's own step, the title at 0, and leaves the lines of the import. Had their
  // arrival counted as a new edit, the title at 20 could not be had again by the two redos below.
  stand().undo();
  expect(texte()).toEqual(['Untertitel']);
  stand().redo();
  stand().redo();
  expect(texte()).toEqual(['Titel', 'Titel', 'Untertitel']);
});

test('files that were dropped on a timeline never land in the one that was opened meanwhile', async () => {
  const { settings, tracks } = stand().project;
  const oeffnen = () => void stand().formatVariante('Hochkant', settings, tracks, [], []);
  for (const pfad of ['/c/1.mp4', '/c/film.srt']) {
    // Not awaited yet: the import is bound to the timeline that is open at this moment, and the
    // other one opens before any file has been read.
    const einfuegen = dateienEinfuegen([pfad], 'v1', 4);
    oeffnen();
    await einfuegen;
    expect(stand().statusMessage).toContain('Inzwischen ist eine andere Zeitachse offen.');
  }
  // The film stays in the project, since media belong to all its timelines; what the switch
  // prevents is the clip. The subtitle file has nothing to leave behind.
  expect(medien().map(({ name }) => name)).toEqual(['1.mp4']);
  expect(alleSequenzen(stand().project).flatMap(({ clips }) => clips)).toEqual([]);
});

test('what could not be read stays in the status line while copies of the rest get ready', async () => {
  const fortschritt = vi.fn();
  // The broken file comes first on purpose: the project must take its name from the first film
  // that can be read, and the progress must count a failure as a file that is done, with null for
  // its id.
  const ids = await dateienAblegen(['/c/kaputt.mp4', '/c/gut.mp4'], undefined, fortschritt);
  await ruhe();
  expect(stand().statusMessage).toBe('1 von 2 gelesen — nicht lesbar: kaputt.mp4 (Das ist kein Film.)');
  expect(stand().project).toMatchObject({
    name: 'gut',
    assets: { [ids[0]!]: { proxy: '/c/gut.mp4.kopie' } },
  });
  expect(fortschritt.mock.calls).toEqual([
    [1, 2, 'kaputt.mp4', null],
    [2, 2, 'gut.mp4', ids[0]],
  ]);
});

test('news of working copies never replaces the answer to what the user has just done', async () => {
  velmo.makeProxy.mockImplementationOnce(async (pfad) => {
    // Stands for something the user does while the copy is being made; the end of the copy must
    // not write over it.
    stand().setStatus('Nichts ausgewählt.');
    return `${pfad}.kopie`;
  });
  await dateienAblegen(['/c/1.mp4']);
  await ruhe();
  expect(stand().statusMessage).toBe('Nichts ausgewählt.');
  // Once all is done the counters are as at the start, so no progress stays on show.
  expect(arbeitStore.getState()).toEqual(arbeitStore.getInitialState());
});

test('a working copy that fails is always reported, also in the middle of other news', async () => {
  velmo.makeProxy.mockImplementationOnce(async () => {
    stand().setStatus('Nichts ausgewählt.');
    throw new Error();
  });
  const [id] = await dateienAblegen(['/c/1.mp4']);
  await ruhe();
  // The error was thrown without a message, so no reason follows. A failure may replace other
  // news, which the good news of a finished copy may not.
  expect(stand().statusMessage).toBe('Arbeitskopie für 1.mp4 fehlgeschlagen — Vorschau nutzt das Original.');
  expect([...kopielosStore.getState().ids.keys()]).toEqual([id]);
});

test('a disk without room for working copies is told of once, not for each file', async () => {
  const voll = async () => {
    throw new Error('Kein Platz.');
  };
  // Two failures, one for the file dropped first and one for the asset that the visit finds later.
  velmo.makeProxy.mockImplementationOnce(voll).mockImplementationOnce(voll);
  await dateienAblegen(['/c/1.mp4']);
  await ruhe();
  expect(stand().statusFehler).toMatch(/1\.mp4 fehlgeschlagen .* Kein Platz\.$/);
  // Replaces the first report, so that a second one would be noticed in the status line.
  stand().setStatus('Geschnitten.');
  stand().addAsset(medium('2', 'video'));
  const ende = medienBesuch();
  await ruhe();
  expect(stand().statusMessage).toBe('Geschnitten.');
  // Silence about the second failure concerns the status line; both files are still noted as
  // having no copy.
  expect(kopielosStore.getState().ids.size).toBe(2);
  ende();
});

test('an import ends when another project is opened', async () => {
  const lesen = velmo.probe.getMockImplementation()!;
  // The second request opens a new project before it answers. `einlesen` asks for up to three
  // files ahead, so this happens before even the first answer has been written.
  velmo.probe.mockImplementationOnce(lesen).mockImplementationOnce((pfad) => {
    stand().newProject();
    return lesen(pfad);
  });
  await dateienAblegen(Array.from({ length: 9 }, (_, i) => `/c/${i}.mp4`));
  await ruhe();
  expect(stand().project).toMatchObject({ name: 'Unbenanntes Projekt', assets: {}, folders: [] });
  // The files asked for ahead are still read, but the loop ends at the first write that the run
  // refuses.
  expect(velmo.probe.mock.calls.length).toBeLessThan(9);
  // The files that were never reached have to be ticked off too, or the display would wait for
  // them for good.
  expect(arbeitStore.getState().lesen.von).toBe(0);
});

test('working copies of the project before never hold up those of the open one', async () => {
  const alte: (() => void)[] = [];
  // These three copies stay unfinished until the test lets them go, and so take up all the places
  // there are for copying.
  for (let i = 0; i < 3; i++)
    velmo.makeProxy.mockImplementationOnce((pfad) => new Promise((da) => alte.push(() => da(pfad))));
  await dateienAblegen(Array.from({ length: 9 }, (_, i) => `/c/${i}.mp4`));
  stand().newProject();
  await dateienAblegen(['/c/neu.mp4']);
  await ruhe();
  // The new file has to wait for a free place, as the host is still busy with the old ones.
  expect(velmo.makeProxy).toHaveBeenCalledTimes(3);
  // Copies of the project before no longer count, though three of them are still being made.
  expect(arbeitStore.getState().kopieren).toEqual({ fertig: 0, von: 1 });
  for (const fertig of alte) fertig();
  await ruhe();
  // The first free place goes to the open project. The six old files that were still waiting are
  // never asked for.
  expect(velmo.makeProxy).toHaveBeenCalledTimes(4);
  expect(medien()).toMatchObject([{ name: 'neu.mp4', proxy: '/c/neu.mp4.kopie' }]);
});

test('files that were taken out again get no working copies, until they are back', async () => {
  const ende = medienBesuch();
  const offene: (() => void)[] = [];
  for (let i = 0; i < 3; i++)
    velmo.makeProxy.mockImplementationOnce((pfad) => new Promise((da) => offene.push(() => da(pfad))));
  await dateienAblegen(Array.from({ length: 9 }, (_, i) => `/falsch/${i}.mp4`));
  // Takes all nine files out while three copies are being made and six wait.
  stand().undo();
  for (const fertig of offene) fertig();
  await ruhe();
  expect(velmo.makeProxy).toHaveBeenCalledTimes(3);
  expect(arbeitStore.getState().kopieren.von).toBe(0);

  stand().redo();
  await ruhe();
  // The three that were finished while their files were out count: 3 and the 6 that had waited
  // make 9, and none is made twice.
  expect(velmo.makeProxy).toHaveBeenCalledTimes(9);
  expect(medien().every(({ proxy }) => proxy)).toBe(true);
  ende();
});

test('every asset gets what it lacks once, in each project anew, and keeps it through an undo', async () => {
  const ende = medienBesuch();
  // Has its waveform and its strip from the current cache version, but no picture for its tile.
  // The old copy doesn't count: the result expected below has a new one.
  const film = medium('film', 'video', { cacheV: CACHE_FASSUNG, peaks: [1], strip: ['alt'], proxy: '/alt' });
  const ton = medium('ton', 'audio', { cacheV: CACHE_FASSUNG });
  stand().addAsset(film);
  stand().addAsset(ton);
  stand().renameProject('Film');
  await ruhe();
  const neu = { thumb: `${film.path}.bild`, proxy: `${film.path}.kopie` };
  const fertig = { film: { ...film, ...neu }, ton: { peaks: [0.5] } };
  expect(stand().project.assets).toMatchObject(fertig);

  // Takes back the new name. The previews arrived after that step and must not go with it.
  stand().undo();
  await ruhe();
  expect(stand().project.assets).toMatchObject(fertig);
  // The film has its waveform already, so only the sound file is asked about.
  expect(velmo.waveform.mock.calls).toEqual([[ton.path, 10]]);
  expect(velmo.makeProxy).toHaveBeenCalledTimes(2);

  // Goes through JSON as a saved project would. Opening it makes both copies due again, which
  // gives 2 + 2 = 4 calls.
  stand().loadProject(JSON.parse(JSON.stringify(stand().project)), null);
  await ruhe();
  expect(velmo.makeProxy).toHaveBeenCalledTimes(4);
  ende();
});

test('a project names the files that it can’t find, until they are back with their previews', async () => {
  // All that `fehlendeBeobachten` needs of a window is to listen for the focus, and the test can
  // send that itself.
  const fenster = new EventTarget();
  vi.stubGlobal('window', fenster);
  const [ende, besuchEnde] = [fehlendeBeobachten(), medienBesuch()];
  const fort = (id: string) => medium(id, 'video', { name: `${id}.mp4`, path: `/weg/${id}.mp4` });
  const assets = { a: medium('a', 'video'), b: fort('b') };
  // Those of a whole drive would fill the window.
  const viele = Array.from({ length: 2500 }, (_, i) => [`f${i}`, fort(`f${i}`)] as const);
  stand().loadProject({ ...stand().project, assets: Object.fromEntries(viele) }, null);
  await ruhe();
  // Five names are written out and the rest is counted: 5 + 2495 = 2500.
  expect(stand().statusMessage).toMatch(
    / – 2500 Dateien nicht gefunden: f0\.mp4, f1\.mp4, f2\.mp4, f3\.mp4, f4\.mp4 und 2495 weitere$/,
  );
  velmo.filmstrip.mockResolvedValue([]);
  stand().loadProject({ ...stand().project, assets }, null);
  await ruhe();
  expect(stand().statusMessage).toMatch(/ – 1 Datei nicht gefunden: b\.mp4$/);
  expect([...fehlendeStore.getState().ids]).toEqual(['b']);

  velmo.gibtEs.mockResolvedValue(true);
  velmo.filmstrip.mockResolvedValue(['bild']);
  // Coming back to the window starts the search. File b was noted as missing and is there now, so
  // its previews are made again; a never was, so it is left alone.
  fenster.dispatchEvent(new Event('focus'));
  await ruhe();
  expect(fehlendeStore.getState().ids.size).toBe(0);
  expect(stand().project.assets.b).toMatchObject({ strip: ['bild'] });
  expect(stand().statusMessage).toBe('Alle Dateien sind wieder da.');
  ende();
  besuchEnde();
  vi.unstubAllGlobals();
});

test('a folder with subtitles says that they are not there, and how they come', async () => {
  velmo.ordnerInhalte.mockResolvedValueOnce([
    { name: 'Dreh', dateien: ['/d/1.mp4', '/d/2.mp4'], untertitel: ['/d/1.srt'] },
  ]);
  await dateienAblegen(['/d']);
  expect(stand().project.clips).toEqual([]);
  expect(stand().statusMessage).toMatch(/^Nicht dabei: 1\.srt\. /);
});

test('a folder with more files than are taken says so', async () => {
  velmo.ordnerInhalte.mockResolvedValueOnce([{ name: 'Hochzeit', dateien: ['/h/1.jpg'], mehr: true }]);
  await dateienAblegen(['/h']);
  expect(stand().statusMessage).toMatch(/^Nicht alles aus „Hochzeit" ist da: /);
  // It has to be an error, which stays open, and not plain news like the hint about subtitles.
  expect(offenerFehler(stand())).toBeTruthy();
});

test('a drive that goes while its files are read in is missed, and what was left out is made when it is back', async () => {
  const fenster = new EventTarget();
  vi.stubGlobal('window', fenster);
  const [ende, besuchEnde] = [fehlendeBeobachten(), medienBesuch()];
  velmo.gibtEs.mockResolvedValue(false);
  velmo.filmstrip.mockResolvedValueOnce([]);
  velmo.makeProxy.mockRejectedValueOnce(new Error('Die Datei ist nicht da.'));
  stand().addAsset(medium('film', 'video', { cacheV: CACHE_FASSUNG }));
  await ruhe();
  // No project was opened and no focus came since the observer began, so this entry doesn't stem
  // from a search but from the preparation that failed.
  expect([...fehlendeStore.getState().ids]).toEqual(['film']);

  velmo.gibtEs.mockResolvedValue(true);
  fenster.dispatchEvent(new Event('focus'));
  await ruhe();
  expect(stand().project.assets.film).toMatchObject({ strip: ['bild'], proxy: expect.any(String) });
  expect(fehlendeStore.getState().ids.size).toBe(0);
  ende();
  besuchEnde();
  vi.unstubAllGlobals();
});

test('a project names the files that have changed since it was saved, and shows them as they are now', async () => {
  const ende = veraenderteBeobachten();
  const assets = Object.fromEntries(
    ['a', 'karte'].map((id) => [
      id,
      medium(id, 'video', { name: `${id}.mp4`, sizeBytes: 9, inhaltAbdruck: 'alt' }),
    ]),
  );
  velmo.veraenderte.mockResolvedValueOnce([assets.karte!.path]);
  // What the host reads now: another size, another print of the content and a new picture. Only
  // the file named as changed is read again, so the other keeps its 9.
  velmo.probe.mockResolvedValueOnce({
    ...{ ...assets.karte!, sizeBytes: 7, inhaltAbdruck: 'neu', thumb: 'neues Bild', farbRoh: null },
  });
  stand().loadProject({ ...stand().project, assets }, null);
  await ruhe();
  expect(stand().statusMessage).toMatch(/ – 1 Datei hat sich seit dem letzten Mal geändert: karte\.mp4$/);
  expect(medien()).toMatchObject([{ sizeBytes: 9 }, { thumb: 'neues Bild', sizeBytes: 7 }]);
  ende();
});

test('missing files are found again where the user shows one of them, but no other file takes their place', async () => {
  vi.stubGlobal('window', new EventTarget());
  // Needed because the test before leaves the host saying that every file is there.
  velmo.gibtEs.mockImplementation(async (pfad) => !pfad.includes('weg'));
  const ende = fehlendeBeobachten();
  const fort = (id: string, duration: number, inhaltAbdruck = '') =>
    medium(id, 'video', { name: `${id}.mp4`, path: `/weg/${id}.mp4`, duration, inhaltAbdruck });
  const assets = {
    a: fort('a', 3),
    b: fort('b', 3),
    lang: fort('lang', 60),
    c: fort('c', 3, 'andere Kamera'),
  };
  stand().loadProject({ ...stand().project, assets }, null);
  await ruhe();
  // The host's dialog gives a film of 3 seconds, and the clips of a file of 60 could show parts
  // that it doesn't have. It is refused without a question.
  await fehlendesSuchen(assets.lang);
  expect(stand().statusMessage).toMatch(/^„a\.mp4" ist eine andere Datei als „lang\.mp4"/);
  expect(stand().project.assets.lang?.path).toBe('/weg/lang.mp4');

  // Now the long film isn't beside the others either, so it has to be named as still missing.
  velmo.gibtEs.mockImplementation(async (pfad) => !pfad.includes('weg') && !pfad.includes('lang'));
  await fehlendesSuchen(assets.a);
  // File b is found beside a in the new folder. A c.mp4 is there too, but its content isn't the
  // one noted, so c keeps its old path.
  expect(medien().map(({ path }) => path)).toEqual([
    '/neu/a.mp4',
    '/neu/b.mp4',
    '/weg/lang.mp4',
    '/weg/c.mp4',
  ]);
  expect(stand().statusMessage).toBe('2 Dateien wiedergefunden. Es fehlen noch: lang.mp4, c.mp4.');
  expect(stand().dirty).toBe(true);
  ende();
  vi.unstubAllGlobals();
});

test('one search finds all files of a drive that has another name, and asks before it takes another recording', async () => {
  const fort = (id: string, path: string) =>
    medium(id, 'video', { name: 'C1.mp4', path, duration: 3, inhaltAbdruck: id });
  const assets = {
    eins: fort('eins', '/weg/Tag 1/C1.mp4'),
    zwei: fort('zwei', '/weg/Tag 2/C1.mp4'),
    drei: fort('drei', '/weg/Tag 3/tief/C1.mp4'),
  };
  stand().loadProject({ ...stand().project, assets }, null);
  // Set by hand, as no observer runs here; without it, the search wouldn't look for the other two.
  fehlendeStore.setState({ ids: new Set(Object.keys(assets)) });
  const inhalt: Record<string, string> = { 'Tag 1': 'eins', 'Tag 2': 'zwei', 'Tag 3': 'drei' };
  const einfach = velmo.probe.getMockImplementation()!;
  // The content hangs on the fourth part of the path: “/m/Neu/Tag 1/C1.mp4” split at the slashes
  // has “Tag 1” at index 3, which gives “eins”.
  velmo.probe.mockImplementation(async (pfad) => ({
    ...(await einfach(pfad)),
    inhaltAbdruck: inhalt[pfad.split('/')[3]!],
  }));
  const pfade = () => medien().map(({ path }) => path);

  velmo.importMedia.mockResolvedValueOnce(['/m/Neu/Tag 3/C1.mp4']);
  // Shows the file of the third day for that of the first. Name and length fit but the content
  // doesn't, so a question comes, and after the no every path is as before.
  const falsche = fehlendesSuchen(assets.eins);
  await ruhe();
  frageBeantworten(false);
  await falsche;
  expect(pfade()).toEqual(Object.values(assets).map(({ path }) => path));

  velmo.importMedia.mockResolvedValueOnce(['/m/Neu/Tag 1/C1.mp4']);
  await fehlendesSuchen(assets.eins);
  // What changed from “/weg/Tag 1” to “/m/Neu/Tag 1” is carried over to the other paths, so even
  // the file one folder deeper is found. All share one name, so only the content tells them apart.
  expect(pfade()).toEqual(['/m/Neu/Tag 1/C1.mp4', '/m/Neu/Tag 2/C1.mp4', '/m/Neu/Tag 3/tief/C1.mp4']);
  velmo.probe.mockImplementation(einfach);
});

// Each row gives a missing file, then the old and the new place of the one that was shown. The
// second row takes over the slashes of the new place; in the third the two files never lay under
// the same root, so nothing can be concluded.
test.each([
  ['D:\\Tag 2\\b.mp4', 'D:\\Tag 1\\a.mp4', 'E:\\Tag 1\\a.mp4', 'E:\\Tag 2\\b.mp4'],
  ['D:/Tag 2/b.mp4', 'D:/Tag 1/a.mp4', 'E:\\Film\\Tag 1\\a.mp4', 'E:\\Film\\Tag 2\\b.mp4'],
  ['/home/ich/b.mp4', '/media/alt/a.mp4', '/media/neu/a.mp4', null],
])('%s goes with a file from %s to %s', (pfad, alt, neu, wo) => {
  expect(mitgezogen(pfad, alt, neu)).toBe(wo);
});

test('a working copy that is gone from the cache is made anew, and no other', async () => {
  const ende = medienBesuch();
  for (const id of ['da', 'fort'])
    stand().addAsset(medium(id, 'video', { cacheV: CACHE_FASSUNG, strip: ['alt'] }));
  await ruhe();
  // Forgets the first copies, so that only those made anew are counted.
  velmo.makeProxy.mockClear();
  velmo.gibtEs.mockImplementation(async (pfad) => !pfad.includes('fort'));
  await kopienErneuern(medien());
  await ruhe();
  expect(velmo.makeProxy.mock.calls).toEqual([['/medien/fort', 'video']]);
  expect(medien().map(({ proxy }) => proxy)).toEqual(['/medien/da.kopie', '/medien/fort.kopie']);
  ende();
});

test('removing a file asks with the clips of all timelines and leaves everything after a no', async () => {
  const texte: (string | undefined)[] = [];
  const abmelden = fragenAbonnieren((frage) => texte.push(frage?.text));
  stand().addAsset(medium('film', 'video'));
  stand().appendToTimeline('film');
  const { settings, tracks, clips } = stand().project;
  // The second timeline gets the same clip, which makes two clips that use the file although one
  // timeline shows just one.
  stand().formatVariante('Hochkant', settings, tracks, clips, []);

  // Not awaited, since it waits for the answer. The question is there at once, because nothing
  // before it is waited for. The unknown id is passed over.
  const entfernen = medienEntfernen(['film', 'unbekannt']);
  expect(texte.at(-1)).toMatch(/^Wird in 2 Clips der Timeline benutzt/);
  frageBeantworten(false);
  await entfernen;
  expect(stand().project.assets).toHaveProperty('film');
  abmelden();
});

test('a file that is a transition, the original of a stabilised clip or part of an ad is no unused one', async () => {
  const texte: (string | undefined)[] = [];
  const abmelden = fragenAbonnieren((frage) => texte.push(frage?.text));
  for (const id of ['film', 'ruhig', 'wischer', 'a_stift']) stand().addAsset(medium(id, 'video'));
  stand().regieAdsSichern([adsPlan()], adsErgebnis(adsPlan()), { auftrag: 'Stifte' });
  const [a, b] = [stand().appendToTimeline('ruhig')!, stand().appendToTimeline('ruhig')!];
  stand().patchClip(a, { stabilOriginal: 'film' });
  stand().addTransition('v1', a, b, 'custom', 1, 'wischer');
  // A mention in an ad is not counted by `istBenutzt`, hence the false for the last; removing that
  // file still asks, as the loop below shows.
  expect(['film', 'ruhig', 'wischer', 'a_stift'].map((id) => istBenutzt(stand().project, id))).toEqual([
    true,
    true,
    true,
    false,
  ]);

  for (const [id, text] of [
    ['film', /^Ist das Original von 1 stabilisierten Clip /],
    ['wischer', /^Liegt als Übergang über 1 Schnitt /],
    ['a_stift', /^Kommt in 1 Ad der Regie vor – die lässt sich dann nicht mehr übernehmen\./],
  ] as const) {
    const entfernen = medienEntfernen([id]);
    expect(texte.at(-1)).toMatch(text);
    frageBeantworten(true);
    await entfernen;
  }
  // With the yes to all three, the transition goes with its file, while both clips stay, as they
  // play “ruhig”.
  expect(stand().project).toMatchObject({ assets: { ruhig: {} }, clips: [{}, {}], transitions: [] });
  abmelden();
});

test('one undo brings back all files that went together', async () => {
  for (const id of ['a', 'b']) stand().addAsset(medium(id, 'video'));
  // Nothing uses these files, so no question comes that would have to be answered.
  await medienEntfernen(['a', 'b']);
  expect(medien()).toEqual([]);
  stand().undo();
  expect(medien().map(({ id }) => id)).toEqual(['a', 'b']);
});

test('one undo takes back the zoom of all clips of a file that turned out to be upright', () => {
  stand().newProject('Reels / TikTok 1080x1920');
  const film = medium('film', 'video');
  stand().addAsset(film);
  const ids = [stand().addClip('film', null, 0)!, stand().addClip('film', null, 20)!];
  // The zoom with which a picture of 16:9 fills this frame: at full width it is 1080 · 9 / 16 =
  // 607.5 high, and 1920 / 607.5 is 3.16. An upright picture of 1080 × 1920 fills it at 1.
  stand().patchClips(ids.map((id) => ({ id, patch: { scale: 3.16 } })));
  const groessen = () => stand().project.clips.map(({ scale }) => scale);

  hochformatZoomKorrigieren(film, 1080, 1920);
  expect(groessen()).toEqual([1, 1]);
  stand().undo();
  expect(groessen()).toEqual([3.16, 3.16]);

  // Read anew, a file that was upright all the time says nothing new.
  hochformatZoomKorrigieren({ ...film, width: 1080, height: 1920 }, 1080, 1920);
  expect(groessen()).toEqual([3.16, 3.16]);
});
