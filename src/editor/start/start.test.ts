/*
 * Tests the actions of the start page against a fake host, with the real editor store and the real
 * list of recent projects. Before each test a project at `/p/alpen` is loaded and the start view
 * is shown. Questions are answered through `antworten` instead of a dialog, and the tests then
 * look at the state and at the calls the host received.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import type { RecentsEintrag } from '../../lib/einstellungen/typen.ts';
import { neuesProjekt } from '../../lib/projekt/neu.ts';
import { projektVorlagen } from '../../lib/start/tabelle.ts';
import { zuletztSetzen, zuletztStore } from '../projekt/zuletzt.ts';
import { frageBeantworten, fragenAbonnieren } from '../store/fragen.ts';
import { editorStore } from '../store/store.ts';
import { bereichOeffnen, vorlageOeffnen } from './beginnen.ts';
import { karteLoeschen, karteOeffnen, karteUmbenennen } from './karten.ts';
import { kartenbilderErneuern } from './kartenbilder.ts';

/** A host with two projects; a path with "kaputt" can't be opened. */
const velmo = vi.hoisted(() => ({
  openProjectPath: vi.fn(
    async (
      path: string,
    ): Promise<{
      canceled: boolean;
      error?: string;
      path?: string;
      data?: unknown;
      neuVerknuepft?: number;
    }> => ({
      canceled: path.includes('kaputt'),
      error: 'Projekt nicht gefunden.',
      path,
      data: {},
      neuVerknuepft: 0,
    }),
  ),
  projektUmbenennen: vi.fn(async (_pfad: string, name: string) => ({ ok: true, path: `/p/${name}`, name })),
  projektLoeschen: vi.fn(async () => ({ ok: true })),
  recentsList: vi.fn(async (): Promise<unknown[]> => []),
  recentsRemove: vi.fn(async (_pfad: string): Promise<unknown[]> => []),
  recentsAdd: vi.fn(async (eintrag: unknown) => [eintrag]),
  recentsThumb: vi.fn(async (pfad: string): Promise<string[]> => [`neu von ${pfad}`]),
  recentsSetThumb: vi.fn(async () => true),
}));
// Vitest moves `vi.mock` above the imports, so `velmo` has to come from `vi.hoisted` to exist by
// then.
vi.mock('../../bruecke/zugang.ts', () => ({ velmo }));
// Takes the last picture for the brightest one. The card's old `thumb` stands first in the list,
// so a picture from the host wins.
vi.mock('../projekt/bildhelligkeit.ts', () => ({
  hellstesBild: async (bilder: (string | null)[]) => {
    const bild = bilder.filter(Boolean).at(-1);
    return bild ? { bild, wert: 99 } : null;
  },
}));

const stand = () => editorStore.getState();
const karte = (path: string, rest: Partial<RecentsEintrag> = {}) =>
  ({ path, name: 'Alpen', thumb: null, ...rest }) as RecentsEintrag;

beforeEach(() => {
  // Forgets the recorded calls, so that counts such as the 15 below start at zero.
  vi.clearAllMocks();
  stand().loadProject({ ...neuesProjekt('Alpen') }, '/p/alpen');
  stand().setView('start');
});

/** Answers the next question of the program. */
function antworten(antwort: string | boolean) {
  // Stays subscribed until `ende` is called, so one call can serve several questions. The check
  // for null matters: closing a question reports null, and answering that would report null again
  // without end.
  const ende = fragenAbonnieren((frage) => {
    if (frage) queueMicrotask(() => frageBeantworten(antwort));
  });
  return ende;
}

test('a project that is renamed while it is loaded saves to its new file', async () => {
  const ende = antworten('Berge');
  // `dauer` stands for the fields that a rename doesn't touch; the new entry must still have it.
  await karteUmbenennen(karte('/p/alpen', { dauer: 39 }));
  ende();
  expect(stand().project).toMatchObject({ filePath: '/p/Berge', name: 'Berge' });
  expect(stand()).toMatchObject({ dirty: false, past: [] });
  expect(velmo.recentsAdd).toHaveBeenCalledWith(expect.objectContaining({ path: '/p/Berge', dauer: 39 }));
});

test('a project in the trash is not written there again', async () => {
  const ende = antworten(true);
  // Deleting another project leaves the loaded one tied to its file; only its own path clears
  // `filePath`.
  await karteLoeschen(karte('/p/andere'));
  expect(stand().project.filePath).toBe('/p/alpen');
  await karteLoeschen(karte('/p/alpen'));
  ende();
  expect(stand().project.filePath).toBeNull();
});

test('a project that can’t be opened says why, and only the user takes it off the list', async () => {
  velmo.recentsList.mockResolvedValue([karte('/p/kaputt'), karte('/p/leer')]);
  expect(await karteOeffnen(karte('/p/kaputt'))).toBe('Projekt nicht gefunden.');
  // The host does open this path, but its data is an empty object.
  expect(await karteOeffnen(karte('/p/leer'))).toMatch(/kein vollständiges Velmo-Projekt/);
  expect(velmo.recentsRemove).not.toHaveBeenCalled();
  expect(stand()).toMatchObject({ view: 'start', project: { filePath: '/p/alpen' } });
  // The list is without those whose file is gone.
  velmo.recentsList.mockResolvedValue([]);
  // The same path and the same host error as before; only the list has changed, and with it the
  // sentence.
  expect(await karteOeffnen(karte('/p/kaputt'))).toMatch(/^„Alpen" liegt nicht mehr .* zieh sie von dort/);
});

test('a project that opens late doesn’t replace the one begun meanwhile', async () => {
  velmo.openProjectPath.mockImplementationOnce(async (path) => {
    // Runs while the host is still answering, so the file arrives after a newer project has begun.
    // That counts as no failure.
    stand().newProject();
    return { canceled: false, path, data: neuesProjekt('Spät'), neuVerknuepft: 0 };
  });
  expect(await karteOeffnen(karte('/p/spaet'))).toBeUndefined();
  expect(stand().project.name).toBe('Unbenanntes Projekt');
});

test('sixteen cards get a new picture at a time, and never in place of a newer one', async () => {
  const alte = Array.from({ length: 20 }, (_, i) => karte(`/p/${i}`, { thumb: 'alt', thumbV: 2 }));
  zuletztSetzen([karte('/p/gut', { thumb: 'gut', thumbV: 3 }), ...alte]);
  // While the picture of `/p/0` is being fetched, its card gets a newer one, which must stay.
  velmo.recentsThumb.mockImplementationOnce(async () => {
    zuletztSetzen(
      zuletztStore.getState()!.map((e) => (e.path === '/p/0' ? { ...e, thumb: 'frisch', thumbV: 3 } : e)),
    );
    return ['neu von /p/0'];
  });
  await kartenbilderErneuern();
  const bilder = zuletztStore.getState()!.map(({ thumb }) => thumb);
  expect(bilder.slice(0, 3)).toEqual(['gut', 'frisch', 'neu von /p/1']);
  // Twenty old cards less the sixteen of one go leave four.
  expect(bilder.filter((bild) => bild === 'alt')).toHaveLength(4);
  // Sixteen cards were taken, but `/p/0` is passed over, so fifteen pictures are set.
  expect(velmo.recentsSetThumb).toHaveBeenCalledTimes(15);
});

test('a template opens with its title selected on the upper track', async () => {
  // The stub never runs its callback, so work put off to the next frame doesn't happen here.
  vi.stubGlobal('requestAnimationFrame', () => 0);
  await vorlageOeffnen(projektVorlagen.find(({ name }) => name === 'Produktclip')!);
  const { project, selectedClipIds, statusMessage } = stand();
  expect(project.settings).toMatchObject({ width: 1080, height: 1080 });
  expect(project.clips).toMatchObject([
    { id: selectedClipIds[0], trackId: 'v2', start: 0, text: { content: 'Jetzt sparen', y: 0.5 } },
  ]);
  expect(statusMessage).toBe('Vorlage „Produktclip" geöffnet.');

  // This template adds no clip, and its size shows that the project was set up all the same.
  stand().newProject();
  await vorlageOeffnen(projektVorlagen.find(({ name }) => name === 'YouTube-Video')!);
  expect(stand().project).toMatchObject({ clips: [], settings: { width: 1920, height: 1080 } });
});

test('a studio goes on with the loaded project, and begins one only when there is nothing in it', async () => {
  // One clip is enough for the project to count as begun, so the square format passed below has no
  // effect.
  stand().addTextClip(null, 0);
  const { project } = stand();
  await bereichOeffnen('shorts', 'Quadrat 1080x1080');
  expect(stand()).toMatchObject({ view: 'editor', bereich: 'shorts' });
  // `toBe` asks for the very same array, which a newly begun project couldn't have.
  expect(stand().project.clips).toBe(project.clips);

  stand().newProject();
  await bereichOeffnen('regie', 'Quadrat 1080x1080');
  expect(stand()).toMatchObject({ bereich: 'regie', project: { settings: { width: 1080, height: 1080 } } });
});
