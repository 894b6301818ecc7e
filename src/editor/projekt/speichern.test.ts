/*
 * Checks what saves by hand and automatic saves leave in the store when time passes between
 * request and reply. The fake host queues each call of saveProject in `offen`, where a test
 * answers it, and the fake clock drives the automatic saves. While projektNachtragen gives null,
 * its default, changes go out through saveProject as a whole file; a string is the mark of the
 * version that a supplement has led to. The module keeps its queue of saves from test to test, so
 * a save left without an answer would hold up the ones after it.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { editorStore } from '../store/store.ts';
import {
  allesInDatei,
  allesSichern,
  automatischSpeichern,
  blickNotieren,
  projektSpeichern,
  speicherfehler,
  speicherfehlerStore,
} from './speichern.ts';

/**
 * The code under test tells the two apart by the key `fehler`, so a reply of success must not
 * carry it.
 */
type Antwort =
  | { canceled: false; path: string; fassung: string; herkunft: string; vermisst: boolean }
  | { canceled: false; fehler: string };

/** A host whose replies to saves wait until the test lets them go. */
const host = vi.hoisted(() => {
  // Saves in the order they reached the host. An entry stays after its answer unless the test
  // shifts it out, so the length also counts the writes.
  const offen: { name: string; pfad: string | null; antworten: (antwort: Antwort) => void }[] = [];
  return {
    offen,
    velmo: {
      autoPath: vi.fn(async (name: string) => `/projekte/${name}.velmoproj`),
      saveProject: vi.fn(
        (projekt: { name: string }, pfad: string | null) =>
          new Promise<Antwort>((antworten) => offen.push({ name: projekt.name, pfad, antworten })),
      ),
      projektNachtragen: vi.fn(async (): Promise<string | null> => null),
      recentsAdd: vi.fn(async () => []),
      recentsThumb: vi.fn(async () => []),
    },
  };
});
// The factory is moved above the imports, so it can only use what vi.hoisted has made by then.
vi.mock('../../bruecke/zugang.ts', () => ({ velmo: host.velmo }));
// The host gets the record itself; how it is written is tested with the file's form.
vi.mock('../../lib/projektdatei/gzip.ts', () => ({ projektGezippt: async (projekt: unknown) => projekt }));

const stand = () => editorStore.getState();
/**
 * Moves the clock by nothing but lets waiting promises go on, so that a save gets as far as the
 * host or its reply as far as the store.
 */
const ruhe = () => vi.advanceTimersByTimeAsync(0);
/**
 * The version is '1' after each whole write; tests of supplements count on from there.
 */
const geschrieben = (path: string, vermisst = false): Antwort => ({
  canceled: false,
  path,
  fassung: '1',
  herkunft: 'a',
  vermisst,
});

// The new project brings a mark of its own, so what the module remembers by mark from earlier
// tests doesn't apply to it. Renaming it leaves a change that automatic saving will pick up.
beforeEach(() => {
  vi.useFakeTimers();
  vi.stubGlobal('window', {});
  host.offen.length = 0;
  vi.clearAllMocks();
  stand().newProject();
  stand().renameProject('A');
});
afterEach(() => vi.useRealTimers());

test('a save that ends after another project was opened changes nothing there', async () => {
  void projektSpeichern();
  await ruhe();
  stand().newProject();
  stand().renameProject('B');
  // The reply belongs to the mark of A. B keeps its empty path and its unsaved changes, and A
  // isn't entered among the recent projects either.
  host.offen[0]?.antworten(geschrieben('/a.velmoproj'));
  await ruhe();
  expect(stand().project).toMatchObject({ name: 'B', filePath: null });
  expect(stand().dirty).toBe(true);
  expect(host.velmo.recentsAdd).not.toHaveBeenCalled();
});

test('changes made while the file is written stay unsaved, and the user reads so', async () => {
  void projektSpeichern();
  await ruhe();
  // Raises the revision above the one that the running save has noted, so the reply sets the path
  // but can't clear `dirty`.
  stand().addMarker(1);
  host.offen[0]?.antworten(geschrieben('/a.velmoproj'));
  await ruhe();
  expect(stand()).toMatchObject({ dirty: true, project: { filePath: '/a.velmoproj' } });
  expect(stand().statusMessage).toBe('Gespeichert: /a.velmoproj (neuere Änderungen folgen)');
});

test('a project that is saved under another name is called that, also in its file', async () => {
  void projektSpeichern(true);
  await ruhe();
  host.offen[0]?.antworten(geschrieben('/Übersee 2.velmoproj'));
  await ruhe();
  // The chosen name differs from 'A', so the same file is written a second time with the new name
  // inside. The save is only finished when that write has its answer too.
  expect(host.offen[1]).toMatchObject({ name: 'Übersee 2', pfad: '/Übersee 2.velmoproj' });
  host.offen[1]?.antworten(geschrieben('/Übersee 2.velmoproj'));
  await ruhe();
  expect(stand()).toMatchObject({ dirty: false, project: { name: 'Übersee 2' } });
});

test('a project without a file gets one by itself and keeps it', async () => {
  const beenden = automatischSpeichern(1);
  await ruhe();
  host.offen[0]?.antworten(geschrieben('/projekte/A.velmoproj'));
  await ruhe();
  stand().addMarker(1);
  // One second was asked for, but the pause is never shorter than two, so the next save comes
  // after 2000 ms.
  await vi.advanceTimersByTimeAsync(2000);
  expect(host.offen.map(({ pfad }) => pfad)).toEqual(['/projekte/A.velmoproj', '/projekte/A.velmoproj']);
  // The second save takes the path from the project, which the first reply has put there.
  expect(host.velmo.autoPath).toHaveBeenCalledOnce();
  host.offen[1]?.antworten(geschrieben('/projekte/A.velmoproj'));
  beenden();
});

test('while the user is at work only his changes are sent; whoever needs the file waits until it is whole', async () => {
  const beenden = automatischSpeichern(4);
  await ruhe();
  host.offen[0]?.antworten(geschrieben('/projekte/A.velmoproj'));
  await ruhe();
  for (const [i, sekunde] of [1, 2].entries()) {
    // Each supplement builds on the version before it: the first is sent with '1' and gets '2',
    // the second is sent with '2' and gets '3'.
    host.velmo.projektNachtragen.mockResolvedValueOnce(`${i + 2}`);
    stand().addMarker(sekunde);
    await vi.advanceTimersByTimeAsync(4000);
    expect(stand().dirty).toBe(false);
    const [pfad, fassung, anders] = host.velmo.projektNachtragen.mock.lastCall as unknown as unknown[];
    expect([pfad, fassung]).toEqual(['/projekte/A.velmoproj', `${i + 1}`]);
    expect(JSON.stringify(anders)).toContain('markers');
    expect(JSON.stringify(anders)).not.toContain('tracks');
  }
  expect(host.offen).toHaveLength(1);

  // The file lacks the two supplements although nothing is dirty, so a whole write is due. It
  // fails with the revision unchanged, which ends the loop in allesSichern with false instead of
  // trying forever.
  const gesichert = allesSichern();
  await ruhe();
  host.offen[1]?.antworten({ canceled: false, fehler: 'Kein Platz.' });
  expect(await gesichert).toBe(false);
  // Leaving the window asks for the whole file at once, without waiting for the next tick.
  blickNotieren(false);
  await ruhe();
  host.offen[2]?.antworten(geschrieben('/projekte/A.velmoproj'));
  await ruhe();
  expect(allesInDatei()).toBe(true);

  blickNotieren(true);
  host.velmo.projektNachtragen.mockResolvedValueOnce('2');
  stand().addMarker(3);
  // The supplement goes out at the first tick, so after 20 seconds the rest is still shorter than
  // the 30 that bring a whole write.
  await vi.advanceTimersByTimeAsync(20_000);
  // Turning back the wall clock must not disturb the count of the rest, which goes by
  // performance.now.
  vi.setSystemTime(0);
  expect([allesInDatei(), host.offen.length]).toEqual([false, 3]);
  await vi.advanceTimersByTimeAsync(20_000);
  expect(host.offen).toHaveLength(4);
  host.offen[3]?.antworten(geschrieben('/projekte/A.velmoproj'));
  await ruhe();
  // The file is whole by now, so ending automatic saving writes nothing more.
  beenden();
  await ruhe();
  expect(host.offen).toHaveLength(4);
});

test('whoever never rests has a file that is at most ten minutes old', async () => {
  const beenden = automatischSpeichern(4);
  await ruhe();
  host.offen[0]?.antworten(geschrieben('/projekte/A.velmoproj'));
  await ruhe();
  host.velmo.projektNachtragen.mockClear();
  host.velmo.projektNachtragen.mockImplementation(async () => '2');
  // 44 rounds of 15 seconds make 11 minutes. A change in each round keeps the user from ever
  // resting for 30 seconds, so only the limit of ten minutes can bring a whole save, and it fits
  // in once.
  for (let minute = 0; minute < 11 * 4; minute++) {
    stand().addMarker(minute);
    await vi.advanceTimersByTimeAsync(15_000);
  }
  // The fourth argument is true where the file itself is to get the changes, and false where they
  // are only kept beside it.
  const ganz = host.velmo.projektNachtragen.mock.calls.filter((wie: unknown[]) => wie[3]);
  expect(ganz).toHaveLength(1);
  // Clearing mocks before each test forgets their calls but not this implementation, so the
  // default has to be put back by hand. The save at the end then goes through saveProject and
  // needs its answer.
  host.velmo.projektNachtragen.mockImplementation(async () => null);
  beenden();
  await ruhe();
  host.offen[1]?.antworten(geschrieben('/projekte/A.velmoproj'));
  await ruhe();
});

test('after a failure the changes are kept beside the file, and only a whole save takes the word about it back', async () => {
  const beenden = automatischSpeichern(4);
  await ruhe();
  host.offen[0]?.antworten(geschrieben('/projekte/A.velmoproj'));
  await ruhe();
  stand().addMarker(1);
  await vi.advanceTimersByTimeAsync(4000);
  host.offen[1]?.antworten({ canceled: false, fehler: 'Der Ordner ist weg.' });
  await ruhe();
  expect(stand()).toMatchObject({
    dirty: true,
    statusFehler: expect.stringContaining('Der Ordner ist weg.'),
  });

  host.velmo.projektNachtragen.mockClear();
  host.velmo.projektNachtragen.mockResolvedValueOnce('2').mockResolvedValueOnce('3');
  await vi.advanceTimersByTimeAsync(4000);
  const ganz = host.velmo.projektNachtragen.mock.calls.map((wie: unknown[]) => wie[3]);
  // With a failure on record even an automatic save is a whole one: first beside the file, then
  // into it. That second step clears the failure and replaces its message.
  expect(ganz).toEqual([false, true]);
  expect(stand()).toMatchObject({ dirty: false, statusMessage: 'Gespeichert: /projekte/A.velmoproj' });
  beenden();
});

test('a failure of automatic saves is told once while it lasts, and to whoever saves by hand', async () => {
  const beenden = automatischSpeichern(4);
  const scheitern = async () => {
    await ruhe();
    // Takes the entry out, so index 0 is the next save that waits.
    host.offen.shift()?.antworten({ canceled: false, fehler: 'Kein Platz.' });
    await ruhe();
  };
  await scheitern();
  expect(stand().statusFehler).toBe('Automatisches Speichern fehlgeschlagen: Kein Platz.');
  stand().setStatus('Kopiert.');
  await vi.advanceTimersByTimeAsync(4000);
  await scheitern();
  // The same reason again leaves the newer message alone, while speicherfehler still gives the
  // failure.
  expect(stand().statusMessage).toBe('Kopiert.');
  expect(speicherfehler()).toContain('Kein Platz.');

  void projektSpeichern();
  await scheitern();
  expect(stand().statusMessage).toBe('Speichern fehlgeschlagen: Kein Platz.');
  await vi.advanceTimersByTimeAsync(4000);
  host.offen[0]?.antworten(geschrieben('/projekte/A.velmoproj'));
  await ruhe();
  expect([speicherfehler(), stand().statusMessage]).toEqual([null, 'Gespeichert: /projekte/A.velmoproj']);
  beenden();
});

test('changes are safe beside the file before its drive has to take them', async () => {
  for (const zeit of [1, 2]) {
    stand().addMarker(zeit);
    host.velmo.projektNachtragen.mockClear();
    void projektSpeichern();
    await ruhe();
    host.offen.shift()?.antworten(geschrieben('/a/A.velmoproj'));
    await ruhe();
  }
  // Only the second round counts, as the calls are cleared in each; by then the project has a file
  // that a supplement can belong to.
  const ganz = host.velmo.projektNachtragen.mock.calls.map((wie: unknown[]) => wie[3]);
  expect(ganz).toEqual([false, true]);
});

test('leaving the editor saves once more, after the running save, with the project that was left', async () => {
  const beenden = automatischSpeichern(4);
  await ruhe();
  stand().addMarker(1);
  // Notes the project at this moment and queues its save behind the running one. B is opened
  // before that save starts, so its place comes from the last save of A.
  beenden();
  stand().newProject();
  stand().renameProject('B');
  host.offen[0]?.antworten(geschrieben('/projekte/A.velmoproj'));
  await ruhe();
  expect(host.offen.map(({ name, pfad }) => [name, pfad])).toEqual([
    ['A', '/projekte/A.velmoproj'],
    ['A', '/projekte/A.velmoproj'],
  ]);
  host.offen[1]?.antworten({ canceled: false, fehler: 'Kein Platz.' });
  await ruhe();
  expect(stand().statusMessage).toBe('Automatisches Speichern fehlgeschlagen: Kein Platz.');
  // The user reads of the failure in B, but it stays tied to the mark of A, so B doesn't count as
  // failing.
  expect(speicherfehlerStore.getState()?.marke).not.toBe(stand().projektMarke);
});

test('a project whose file somebody else has changed goes on under a name of its own, and the user reads why', async () => {
  stand().markSaved('/a/Film.velmoproj', stand().projektMarke);
  void projektSpeichern();
  await ruhe();
  // Two writes need an answer: the one that the host put elsewhere, and the one that gives the
  // project the name of that file.
  for (const nr of [0, 1]) {
    host.offen[nr]?.antworten(geschrieben('/a/Film 2.velmoproj'));
    await ruhe();
  }
  expect(stand()).toMatchObject({
    dirty: false,
    project: { filePath: '/a/Film 2.velmoproj', name: 'Film 2' },
  });
  expect(stand().statusFehler).toContain('„Film.velmoproj" wurde außerhalb von Velmo geändert');
});

test('a user who has renamed the open file reads that his project goes on in a new one', async () => {
  stand().markSaved('/a/A.velmoproj', stand().projektMarke);
  void projektSpeichern();
  await ruhe();
  // The path is the one asked for, so the name stays and one write is enough; `vermisst` alone
  // brings the warning.
  host.offen[0]?.antworten(geschrieben('/a/A.velmoproj', true));
  await ruhe();
  expect(stand()).toMatchObject({ dirty: false, project: { filePath: '/a/A.velmoproj' } });
  expect(stand().statusFehler).toContain('„A.velmoproj" lag nicht mehr im Ordner');
});
