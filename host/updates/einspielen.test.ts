/*
 * Applies update files of different kinds with a program and a shell made of mocks, on files in a
 * trial folder. Most tests go through `spieleEin` with an installation that `auf` describes, so
 * every system can be tried on any machine. Those for macOS call `appEinspielen` directly and put
 * small shell scripts in place of the system's tools. Refusals and failures are checked as closely
 * as success, because the old program has to outlive them.
 */
import { execFileSync } from 'node:child_process';
import { chmodSync, existsSync, readdirSync } from 'node:fs';
import { rename } from 'node:fs/promises';
import { delimiter } from 'node:path';
import { beforeEach, describe, expect, onTestFinished, test, vi } from 'vitest';
import { probeordner } from '../../tests/probeordner.ts';
import { appEinspielen } from './app.ts';
import { type Einspielprogramm, spieleEin } from './einspielen.ts';
import type { Installation } from './installation.ts';

const { hier, anlegen, lesen } = probeordner();

/**
 * `darf` is the answer to the question whether the update may run; `anders` replaces single
 * functions of the shell, such as an `oeffnen` that fails.
 */
const programm = (anders: Partial<Einspielprogramm['schale']> = {}, darf = true) => ({
  darfEinspielen: vi.fn(async () => darf),
  weichen: vi.fn(async () => {}),
  schale: {
    oeffnen: vi.fn(async () => {}),
    inPapierkorb: vi.fn(async () => {}),
    ordner: { dokumente: '', videos: null, downloads: null, temp: hier(), daten: '' },
    ...anders,
  },
});
const auf = (system: NodeJS.Platform, installiert = true): Installation => ({
  ...{ system, installiert, ordner: hier(), app: null },
});
const stumm = () => {};

describe('a setup', () => {
  test('starts once everything is saved, and then the program makes room for it', async () => {
    // Only `setTimeout` is faked, so that the work on files goes on as usual while the delay
    // before `weichen` stands still.
    vi.useFakeTimers({ toFake: ['setTimeout'] });
    onTestFinished(() => void vi.useRealTimers());
    const velmo = programm();
    const setup = anlegen('velmo-setup-2.4.0.exe');
    expect(await spieleEin(velmo, setup, stumm, auf('win32'))).toEqual({ art: 'setup', neustart: true });
    expect(velmo.darfEinspielen).toHaveBeenCalledBefore(vi.mocked(velmo.schale.oeffnen));
    // The result is there, but the timer hasn't fired: the window gets its answer before the
    // program goes.
    expect(velmo.weichen).not.toHaveBeenCalled();
    vi.runAllTimers();
    expect(velmo.weichen).toHaveBeenCalledExactlyOnceWith(false);
  });

  test('that doesn’t start, or that the user puts off, leaves the program running', async () => {
    const setup = anlegen('velmo-setup-2.4.0.exe');
    const kaputt = programm({ oeffnen: () => Promise.reject(new Error('Keine Win32-Anwendung.')) });
    await expect(spieleEin(kaputt, setup, stumm, auf('win32'))).rejects.toThrow(
      'Das Installationsprogramm lässt sich nicht öffnen: Keine Win32-Anwendung.',
    );
    const spaeter = programm({}, false);
    await expect(spieleEin(spaeter, setup, stumm, auf('win32'))).rejects.toThrow('nichts geändert');
    expect(spaeter.schale.oeffnen).not.toHaveBeenCalled();
  });
});

// The kind of file is judged together with system and installation. An EXE on macOS gets the
// general sentence, on Linux its own. The last row is a kind that fits, as a ZIP suits a program
// that isn't installed, and fails only because the file can't be unpacked.
test.each<[string, NodeJS.Platform, boolean, string]>([
  ['velmo.appimage', 'linux', true, 'Erwartet wird eine Setup-EXE oder eine velmo-vX.Y.zip.'],
  ['velmo-setup-2.4.0.exe', 'linux', false, 'ist für Windows'],
  ['velmo-setup-2.4.0.exe', 'darwin', true, 'Erwartet wird eine ZIP mit Velmo.app oder eine DMG.'],
  ['velmo-v2.4.zip', 'win32', true, 'hier passt nur eine Setup-Datei'],
  ['velmo-v2.4.zip', 'linux', false, 'Entpacken fehlgeschlagen.'],
])('%s on %s, installed %s, is refused: %s', async (name, system, installiert, satz) => {
  const velmo = programm();
  await expect(spieleEin(velmo, anlegen(name), stumm, auf(system, installiert))).rejects.toThrow(satz);
  expect(velmo.schale.oeffnen).not.toHaveBeenCalled();
});

test('parts stay until their update has been applied', async () => {
  anlegen('velmo-1.teil', 'setup');
  // `groesse` has to agree with the parts put together: `setup` has 5 bytes.
  const beschreibung = anlegen(
    'velmo-2.4.teile.json',
    JSON.stringify({ ziel: 'velmo-setup-2.4.exe', teile: ['velmo-1.teil'], groesse: 5 }),
  );
  // The refusal comes after the parts have been joined. If they were removed by then, the second
  // try below would have nothing to work with.
  await expect(spieleEin(programm({}, false), beschreibung, stumm, auf('win32'))).rejects.toThrow();
  const velmo = programm();
  expect(await spieleEin(velmo, beschreibung, stumm, auf('win32'))).toMatchObject({ art: 'setup' });
  expect(velmo.schale.oeffnen).toHaveBeenCalledExactlyOnceWith(hier('velmo-setup-2.4.exe'));
  // Parts and description are gone, but the joined setup stays, since it has only just been
  // opened.
  expect(readdirSync(hier())).toEqual(['velmo-setup-2.4.exe']);
});

test('only one update runs at a time', async () => {
  // `map` starts both without waiting. The first call takes the lock before its first `await`, so
  // the second finds it taken, whatever becomes of the first.
  const zwei = [1, 2].map(() => spieleEin(programm(), hier('velmo.dmg'), stumm, auf('darwin')));
  const gruende = (await Promise.allSettled(zwei)).map(
    (ende) => ende.status === 'rejected' && ende.reason.message,
  );
  // The first one fails at the missing file, which shows that it got past the lock.
  expect(gruende).toEqual([
    `Die Datei gibt es nicht: ${hier('velmo.dmg')}`,
    expect.stringContaining('schon ein Update'),
  ]);
});

describe('an application on macOS', () => {
  const app = () => hier('Programme', 'Velmo.app');
  const fassung = () => lesen('Programme/Velmo.app/Contents/fassung');

  /** The tools of macOS as they work on the files. */
  function werkzeuge(ditto = 'cp -R "$1" "$2"', codesign = 'exit 1'): void {
    for (const [name, befehl] of Object.entries({ ditto, xattr: 'true', codesign }))
      chmodSync(anlegen(`bin/${name}`, `#!/bin/sh\n${befehl}\n`), 0o755);
    // The own folder stands first in `PATH`, so the scripts are found before any real tools of the
    // same name.
    vi.stubEnv('PATH', hier('bin') + delimiter + process.env.PATH);
    onTestFinished(() => void vi.unstubAllEnvs());
  }

  beforeEach(() => {
    anlegen('Programme/Velmo.app/Contents/fassung', 'alt');
    // The application lies one folder down in the ZIP, so it has to be searched for and isn't
    // simply at the top.
    anlegen('neu/Ordner/Velmo.app/Contents/fassung', 'neu');
    anlegen('neu/Ordner/Velmo.app/Contents/Resources/ffmpeg');
    execFileSync('zip', ['-qr', hier('Velmo-6.zip'), '.'], { cwd: hier('neu') });
  });

  // The signal never aborts here, and `umbenennen` can be replaced to let a single move fail.
  const einspielen = (umbenennen = rename, { schale } = programm()) =>
    appEinspielen(
      hier('Velmo-6.zip'),
      app(),
      schale,
      { melde: stumm, signal: new AbortController().signal },
      umbenennen,
    );

  test('gives its place to the new one and goes to the trash', async () => {
    werkzeuge();
    const velmo = programm();
    await einspielen(rename, velmo);
    expect(fassung()).toBe('neu');
    // The old application was moved aside under the ending `.alt`, and that is what goes to the
    // trash, not the path where the new one now lies.
    expect(velmo.schale.inPapierkorb).toHaveBeenCalledExactlyOnceWith(`${app()}.alt`);
  });

  /** Shows a demand for the present application; the new one fulfils it or not. */
  const signiert = (forderung: string, erfuellt: boolean) =>
    `[ "$1" = -d ] && { echo 'designated => ${forderung}'; exit 0; }
     [ "$4" = '=${forderung}' ] && exit ${erfuellt ? 0 : 3}`;
  // What the old application demands decides: if the new one doesn't fulfil it, the old one stays.
  // A demand that names a `cdhash` is the exception, and the update goes through although
  // `codesign` answers 3.
  test.each([
    ['identifier "velmo" and anchor apple generic', true, 'neu'],
    ['identifier "velmo" and anchor apple generic', false, 'alt'],
    // Nobody vouches for such a signature, and each version has another one.
    ['cdhash H"0a1b"', false, 'neu'],
  ])('signed with %s, fulfilled %s, leaves the %s one', async (forderung, erfuellt, erwartet) => {
    werkzeuge(undefined, signiert(forderung, erfuellt));
    // A failure becomes its sentence, so that all rows can go on to the check of which version is
    // there.
    const satz = await einspielen().catch((fehler) => fehler.message);
    if (erwartet === 'alt') expect(satz).toContain('nicht dieselbe Signatur');
    expect(fassung()).toBe(erwartet);
  });

  // Counts the renames of one run, so each row needs a counter of its own; all but number `nr`
  // really happen.
  const scheitertBei = (nr: number) => {
    let schritt = 0;
    return ((von, nach) =>
      ++schritt === nr ? Promise.reject(new Error('gesperrt')) : rename(von, nach)) as typeof rename;
  };
  // The first row leaves a folder begun at the target before it reports a full disk, so there is
  // something to clear away.
  test.each<[string, string | undefined, typeof rename, string]>([
    ['the copy', 'mkdir "$2"; echo "No space left on device" >&2; exit 1', rename, 'kein Platz'],
    ['the old one’s move', undefined, scheitertBei(1), 'ließ sich nicht ersetzen: gesperrt'],
    ['the new one’s move', undefined, scheitertBei(2), 'ließ sich nicht ersetzen: gesperrt'],
  ])('stays when %s fails', async (_was, ditto, umbenennen, satz) => {
    werkzeuge(ditto);
    await expect(einspielen(umbenennen)).rejects.toThrow(satz);
    expect(fassung()).toBe('alt');
    // Neither a half copy nor an `.alt` may be left beside the application.
    expect(readdirSync(hier('Programme'))).toEqual(['Velmo.app']);
    expect(existsSync(hier('Velmo-6.zip'))).toBe(true);
  });
});
