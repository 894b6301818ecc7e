/*
 * Runs random sequences of user actions against real project files, kills the program at chosen
 * disk steps and checks what opens afterwards. A mock of `node:fs/promises` finds the run behind
 * each call through async context and lets its calls hang once it is dead. `sitzung` remembers the
 * state last known as saved and those after it, and a reopened project has to match one of them.
 * Work of a run therefore has to start within its `tun`, or its disk steps are not counted. A
 * separate test covers a file that changes outside the program.
 */
import { mkdirSync, readdirSync, readFileSync, renameSync, writeFileSync } from 'node:fs';
import type * as echte from 'node:fs/promises';
import { basename } from 'node:path';
import fc from 'fast-check';
import { afterEach, expect, test, vi } from 'vitest';
import { json, ohneFenster } from './ohnefenster.ts';
import { probeordner } from './probeordner.ts';
import { medium } from './schnittplatz.ts';

/** A run of the program. Once it is killed, nothing that it has begun gets any further. */
interface Lauf {
  /**
   * Set by the step that kills the run, or by a restart; from then on its wrapped calls neither
   * succeed nor fail.
   */
  tot: boolean;
  /** Steps on the disk that it still gets to do. */
  schritte: number;
}

/**
 * Hoisted because `vi.mock` is moved above the imports and its factory needs this storage. The
 * async context stays with a run across its awaits, so the mock can tell an old run from a new
 * one.
 */
const laeufe = await vi.hoisted(async () => {
  const { AsyncLocalStorage } = await import('node:async_hooks');
  return new AsyncLocalStorage<Lauf>();
});

vi.mock('node:fs/promises', async (original) => {
  const fs = await original<typeof echte>();
  const sterblich =
    <A extends unknown[], T>(arbeit: (...wie: A) => Promise<T>, halb = async (..._wie: A) => {}) =>
    async (...wie: A): Promise<T> => {
      const lauf = laeufe.getStore();
      // Calls outside a run pass through. With `schritte` at 3 the count goes to 2 and 1 for two
      // calls that work, and the third reaches 0 and kills the run.
      if (!lauf || (!lauf.tot && --lauf.schritte > 0)) return arbeit(...wie);
      if (!lauf.tot) {
        lauf.tot = true;
        await halb(...wie);
      }
      return new Promise(() => {});
    };
  const open = async (...wie: Parameters<typeof fs.open>) => {
    const datei = await fs.open(...wie);
    const schreiben = datei.writeFile.bind(datei);
    // Dying while writing leaves the first half of the text on the disk, as "abc" of "abcdef". The
    // handle is closed here because the code that would close it never gets to go on.
    datei.writeFile = sterblich(schreiben, async (text) => {
      await schreiben(String(text).slice(0, String(text).length / 2));
      await datei.close();
    });
    return datei;
  };
  // These have no half-done state: the step that kills the run leaves the disk as it was.
  const weitere = ['rename', 'rm', 'link', 'mkdir', 'truncate', 'readFile', 'readdir'] as const;
  return {
    ...fs,
    open: sterblich(open),
    ...Object.fromEntries(weitere.map((name) => [name, sterblich(fs[name] as () => Promise<unknown>)])),
  };
});

const { hier } = probeordner();
afterEach(() => {
  vi.useRealTimers();
  vi.unstubAllGlobals();
});

/** A run that can be killed. */
async function starten(ort: (...teile: string[]) => string) {
  const programm = await ohneFenster({ nachtraege: ort('nachtraege'), projekte: ort('a') });
  const lauf: Lauf = { tot: false, schritte: Infinity };
  const { zumSpeichern } = await import('../src/lib/projektdatei/speichern.ts');
  const { projektLaden } = await import('../src/lib/projektdatei/laden.ts');
  // Also what is begun in here and goes on later counts as a step of this run.
  const tun = <T>(was: () => T): T => laeufe.run(lauf, was);
  return {
    ...programm,
    lauf,
    tun,
    // Bound to its own run, since a restart is called from within the context of the dead one.
    oeffnen: (pfad: string) => tun(() => programm.oeffnen(pfad)),
    /** What the user has made; where its files lie is another matter. */
    inhalt: () =>
      JSON.stringify(projektLaden(json(zumSpeichern(programm.stand().project)), null), (feld, wert) => {
        // Paths and derived fields are left out and `path` is cut to its file name, so that a
        // moved folder does not count as a changed project.
        if (['filePath', 'relPfad', 'proxy', 'thumb', 'cacheV', 'ergaenzt'].includes(feld)) return undefined;
        return feld === 'path' ? basename(wert) : wert;
      }),
  };
}

/** A user at work, who knows what he was told about his project. */
async function sitzung(ort: (...teile: string[]) => string) {
  mkdirSync(ort('a'), { recursive: true });
  let v = await starten(ort);
  v.tun(() => v.stand().newProject());
  let halten = v.tun(() => v.automatischSpeichern(4));
  let ordner = 'a';
  /** The project as it was last said to be saved, and every state since. */
  let staende = [v.inhalt()];
  // Names that project files in the folder may have; a file with another name fails the check in
  // `tun`.
  const projekte = new Set(['Unbenanntes Projekt.velmoproj']);

  // The earlier states are dropped only once the store is no longer dirty. After a save that
  // failed or was overtaken by a change they all stay valid.
  const fertig = async () => {
    await v.tun(() => v.nachDemSpeichern(async () => {}));
    if (!v.stand().dirty) staende = [v.inhalt()];
  };
  const takt = async () => {
    // The callback of a fake timer runs in the context of whoever moves the clock, hence the `tun`
    // around it.
    v.tun(() => vi.advanceTimersByTime(4000));
    await fertig();
  };
  const neuStarten = async (pfad: string) => {
    // The old run must be dead and its timers gone before the new one starts, or both would write
    // to the same files.
    v.lauf.tot = true;
    vi.clearAllTimers();
    v = await starten(ort);
    expect(await v.oeffnen(pfad)).toBeUndefined();
    expect(v.stand().statusFehler ?? '').not.toContain('außerhalb');
    const da = v.inhalt();
    // The strings are compared first. If none is equal, the state last known as saved may still
    // match with its keys in another order, and a mismatch shows up as a readable difference.
    if (!staende.includes(da)) expect(JSON.parse(da)).toEqual(JSON.parse(staende[0]!));
    staende = [da];
    halten = v.tun(() => v.automatischSpeichern(4));
  };

  const taten = {
    marke: (n: number) => v.stand().addMarker(n),
    ordner: (n: number) => v.stand().addFolder(`Ordner ${n}`),
    medium(n: number) {
      mkdirSync(ort(ordner, 'Ton'), { recursive: true });
      const path = ort(ordner, 'Ton', `${n}.mp3`);
      writeFileSync(path, 'ID3');
      v.stand().addAsset(medium(`m${n}`, 'audio', { path }));
    },
    variante: (n: number) =>
      v.stand().formatVariante(`V${n}`, { width: 1080 }, v.stand().project.tracks, [], []),
    zeitachse(n: number) {
      const alle = v.stand().project.sequenzen ?? [];
      v.stand().sequenzOeffnen(alle[n % alle.length]!.id);
    },
    zurueck: () => v.stand().undo(),
    vor: () => v.stand().redo(),
    takt,
    // Does not wait for the save that this sets off, so the next action can fall into the middle
    // of it.
    unterwegs: () => void vi.advanceTimersByTime(4000),
    async ruhe() {
      for (let i = 0; i < 9; i++) await takt();
    },
    // The old timer is stopped first, or two would run side by side. The interval lies between 2
    // and 5; n = 7 gives 5.
    abstand(n: number) {
      halten();
      halten = v.automatischSpeichern(2 + (n % 4));
    },
    vonHand: () => void (v.stand().project.filePath && v.projektSpeichern()),
    // With only four names, later saves often hit a file that is already there.
    async unter(n: number) {
      v.dialog.ziel = ort(ordner, `Film ${n % 4}.velmoproj`);
      projekte.add(basename(v.dialog.ziel));
      await v.projektSpeichern(true);
      await fertig();
    },
    blick() {
      v.blickNotieren(false);
      v.blickNotieren(true);
    },
    async umbenennen(n: number) {
      const pfad = v.stand().project.filePath;
      if (!pfad) return;
      // Renaming and telling the store happen in one job behind the saves, so that none of them
      // comes between with the old path.
      const neu = await v.nachDemSpeichern(async () => {
        const umbenannt = await v.umbenennen(pfad, `Neu ${n % 4}`);
        v.stand().projektVerlegt(pfad, umbenannt);
        return umbenannt;
      });
      projekte.delete(basename(pfad));
      projekte.add(basename(neu.path));
      // The file now carries the new name, so the remembered states get it too; otherwise a crash
      // right after this would bring back a project that matches none of them.
      staende = staende.map((stand) => {
        const geladen = JSON.parse(stand);
        geladen.projekt.name = neu.name;
        return JSON.stringify(geladen);
      });
      await fertig();
    },
    async nochmal() {
      await fertig();
      const pfad = v.stand().project.filePath;
      if (pfad) expect(await v.oeffnen(pfad)).toBeUndefined();
    },
    async absturz(n: number) {
      const pfad = v.stand().project.filePath;
      if (!pfad) return;
      // In the middle of an automatic save, of one by hand, or of nothing.
      v.lauf.schritte = n % 25;
      // For n = 7 the run has 7 steps left, gets a marker and dies in an automatic save, and the
      // folder moves. For n = 8 it is a save by hand and the folder stays; for n = 6 nothing is
      // changed or saved.
      if (n % 3) v.stand().addMarker(n);
      // Noted before the save begins, since the file may come back with or without this change.
      staende.push(v.inhalt());
      if (n % 3 === 1) vi.advanceTimersByTime(4000);
      if (n % 3 === 2) void v.projektSpeichern();
      // `setTimeout` is not faked, so the disk work gets 40 real milliseconds to reach its last
      // step.
      await new Promise((weiter) => setTimeout(weiter, 40));
      const alter = ordner;
      if (n % 2) {
        ordner = alter === 'a' ? 'b' : 'a';
        renameSync(ort(alter), ort(ordner));
      }
      await neuStarten(ort(ordner, basename(pfad)));
    },
  };

  return {
    taten,
    async tun(name: keyof typeof taten, n: number) {
      await v.tun(() => taten[name](n));
      staende.push(v.inhalt());
      const da = readdirSync(ort(ordner)).filter((datei) => datei.endsWith('.velmoproj'));
      expect([...projekte]).toEqual(expect.arrayContaining(da));
    },
    async ende() {
      v.tun(halten);
      await fertig();
    },
  };
}

test('another computer’s version outlives a user who opens the file again and goes on while it is read', async () => {
  const v = await starten(hier);
  v.dialog.ziel = hier('Film.velmoproj');
  await v.projektSpeichern();
  const vomLaptop = readFileSync(v.dialog.ziel, 'utf8').replace('"name": "Film"', '"name": "Vom Laptop"');
  writeFileSync(v.dialog.ziel, vomLaptop);

  // Puts the user's change between the reading of the file and the page taking it in. The
  // condition lets this happen only while the old project is open and has no marker.
  const { openProjectPath } = window.velmo!;
  window.velmo!.openProjectPath = async (pfad) => {
    const antwort = await openProjectPath(pfad);
    if (v.stand().project.name === 'Film' && !v.stand().project.markers.length) v.stand().addMarker(7);
    return antwort;
  };
  const halten = v.automatischSpeichern(4);
  expect(await v.oeffnen(v.dialog.ziel)).toBeUndefined();
  halten();
  // The changed file stays byte for byte, the user's marker goes into a second file, and the page
  // ends up with the version that was read.
  expect(readFileSync(v.dialog.ziel, 'utf8')).toBe(vomLaptop);
  expect(JSON.parse(readFileSync(hier('Film 2.velmoproj'), 'utf8')).markers).toMatchObject([{ time: 7 }]);
  expect(v.stand().project.name).toBe('Vom Laptop');
  expect(v.stand().statusFehler).toContain('„Film 2.velmoproj"');
});

type Tat = keyof Awaited<ReturnType<typeof sitzung>>['taten'];
/**
 * A name that stands here twice is drawn twice as often: 2 of 21 draws are a crash.
 */
const NAMEN: Tat[] = [
  ...(['marke', 'marke', 'ordner', 'medium', 'variante', 'zeitachse', 'zurueck', 'zurueck', 'vor'] as const),
  ...(['takt', 'takt', 'unterwegs', 'ruhe', 'abstand', 'vonHand', 'unter', 'blick'] as const),
  ...(['umbenennen', 'nochmal', 'absturz', 'absturz'] as const),
];

test('whatever is done in whichever order, a project comes back as it was last said to be saved, or newer', async () => {
  // Faked before a session starts its automatic saving. Only these three are, because the disk
  // work and the wait in `absturz` need real time.
  vi.useFakeTimers({ toFake: ['setInterval', 'clearInterval', 'Date'] });
  let nr = 0;
  const folge = fc.array(fc.tuple(fc.constantFrom(...NAMEN), fc.nat(999)), {
    minLength: 20,
    maxLength: 60,
    size: 'max',
  });
  await fc.assert(
    fc.asyncProperty(folge, async (schritte) => {
      // Each sequence gets a folder of its own, as the test's folder is emptied only after all of
      // them.
      const lauf = `${++nr}`;
      const nutzer = await sitzung((...teile) => hier(lauf, ...teile));
      for (const schritt of schritte) await nutzer.tun(...schritt);
      await nutzer.ende();
    }),
    { numRuns: 15, endOnFailure: true },
  );
}, 600_000);
