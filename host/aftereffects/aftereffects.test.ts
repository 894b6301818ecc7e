/*
 * Takes the After Effects bridge from finding installations through the hand-over to starting and
 * rendering, with shell scripts in place of the programs. The tree of installations is built once
 * while the module loads, and all tests share it and the exchange folder below it. What one test
 * writes therefore stays for the next, until the whole place is removed at the end.
 */
import {
  chmodSync,
  existsSync,
  mkdirSync,
  mkdtempSync,
  readFileSync,
  realpathSync,
  rmSync,
  symlinkSync,
  writeFileSync,
} from 'node:fs';
import { tmpdir } from 'node:os';
import { dirname, join } from 'node:path';
import { afterAll, describe, expect, test, vi } from 'vitest';
import { Auftrag } from '../auftraege/auftrag.ts';
import { begleitLesen, ergebnisse, fruehereUebergabe, vorbereiten } from './austausch.ts';
import { rendern } from './rendern.ts';
import { starten } from './starten.ts';
import { type AeUmgebung, erkennen, suchOrte } from './suche.ts';

/**
 * The script check compares and reports resolved paths. Where the temporary folder itself lies
 * behind a link, the expected messages would not match without realpathSync.
 */
const platz = realpathSync(mkdtempSync(join(tmpdir(), 'velmo-ae-')));
afterAll(() => rmSync(platz, { recursive: true, force: true }));

/**
 * The first place doesn't exist, so the search has to get past it to reach the second.
 */
const umgebung: AeUmgebung = {
  platt: 'win32',
  orte: [join(platz, 'fehlt'), join(platz, 'Adobe')],
  austausch: join(platz, 'Austausch'),
};
const leer: AeUmgebung = { ...umgebung, orte: [] };

/** A stand-in: a program that does what the shell commands say. */
function programm(pfad: string, befehle: string): string {
  mkdirSync(dirname(pfad), { recursive: true });
  writeFileSync(pfad, `#!/bin/sh\n${befehle}\n`);
  chmodSync(pfad, 0o755);
  return pfad;
}
const support = (jahr: string) => join(platz, 'Adobe', `Adobe After Effects ${jahr}`, 'Support Files');
const alt = programm(join(support('2023'), 'AfterFX.exe'), '');
/**
 * The bar after each argument shows where one ends, so a path with spaces that was split would be
 * noticed.
 */
const neu = programm(join(support('2025'), 'AfterFX.exe'), `printf '%s|' "$@" > "${platz}/gestartet"`);
/** Writes its arguments and then what `-output` names; a composition "kaputt" fails, "leer" writes nothing. */
const aerender = programm(
  join(support('2025'), 'aerender.exe'),
  `echo "PROGRESS:  0:00:00:01 (2): 0 Seconds"; echo "$@"
case "$4" in kaputt) echo "Kein Platz" >&2; exit 3;; leer) exit 0;; esac
echo film > "$6"`,
);
// Two decoys: a folder with the right name but no program in it, and the right program name in the
// folder of another product.
mkdirSync(join(platz, 'Adobe', 'Adobe After Effects 2024'), { recursive: true });
programm(join(platz, 'Adobe', 'Photoshop', 'Support Files', 'AfterFX.exe'), '');

/**
 * The start of 2 s at 29.97 frames per second is 59.94 frames, hence startFrame 60.
 */
const wunsch = {
  name: 'Clip_abc123',
  ...{ quelle: '', kompName: 'Clip_abc123', hinweis: '' },
  ...{ breite: 1920, hoehe: 1080, fps: 29.97, dauer: 2, startFrame: 60 },
  begleit: { clipId: 'c', spurId: 'v1', start: 2, dauer: 2, fps: 29.97, breite: 1920, hoehe: 1080 },
} as Parameters<typeof vorbereiten>[0];

test('every installation is found, the newest first, and nothing else', async () => {
  expect(await erkennen(umgebung)).toEqual([
    { name: 'Adobe After Effects 2025', app: neu, aerender },
    { name: 'Adobe After Effects 2023', app: alt, aerender: null },
  ]);
  expect(await erkennen(leer)).toEqual([]);
  expect(suchOrte('linux', { ProgramFiles: 'x' })).toEqual([]);
  // On a Mac the app is itself a folder, so an empty one is enough to be found.
  const mac = join(platz, 'Programme');
  const app = join(mac, 'Adobe After Effects 2025', 'Adobe After Effects 2025.app');
  mkdirSync(app, { recursive: true });
  expect(await erkennen({ ...umgebung, platt: 'darwin', orte: [mac] })).toMatchObject([{ app }]);
});

test('a hand-over stays in its folder, whatever its name', async () => {
  const { ordner, projekt, begleit } = await vorbereiten({ ...wunsch, name: '../../etc' }, umgebung);
  expect(ordner).toBe(join(umgebung.austausch, '_.._etc'));
  expect(projekt).toBe(join(ordner, '_.._etc.aep'));
  expect(await begleitLesen(ordner)).toEqual(wunsch.begleit);
  // The same raw name is cleaned in the same way again, which is how the earlier folder is found
  // without any list.
  expect(await fruehereUebergabe('../../etc', umgebung)).toMatchObject({
    ordner,
    damals: { mitAlpha: false },
  });
  expect(await fruehereUebergabe('nie', umgebung)).toBeNull();
  writeFileSync(begleit, '{');
  expect(await begleitLesen(ordner)).toBeNull();
  // Nothing usable remains of this name, so the fixed fallback takes its place.
  expect((await vorbereiten({ ...wunsch, name: ' .. ' }, umgebung)).ordner).toMatch(/Uebergabe$/);
  // The ending counts in capitals too, while the folder named like a picture drops out because it
  // is no regular file.
  writeFileSync(join(ordner, 'Fertig.MOV'), 'film');
  mkdirSync(join(ordner, 'bilder.png'));
  expect(await ergebnisse(ordner)).toMatchObject([{ name: 'Fertig.MOV', groesse: 4 }]);
});

describe('starting', () => {
  test('a found program gets a script of the exchange folder', async () => {
    const { skript } = await vorbereiten(wunsch, umgebung);
    await starten(neu, skript, umgebung);
    // The started program writes its file in its own time; until then reading throws, and waitFor
    // tries again for up to two minutes.
    await vi.waitFor(
      () => expect(readFileSync(join(platz, 'gestartet'), 'utf8')).toBe(`-r|${skript}|`),
      120_000,
    );
  });

  test('nothing else is started, and no other script is handed over', async () => {
    const { skript, ordner } = await vorbereiten(wunsch, umgebung);
    const fremd = programm(join(platz, 'fremd.jsx'), '');
    const gelinkt = join(ordner, 'link.jsx');
    // The link lies inside the exchange folder and has an allowed ending, so only following it to
    // its target reveals that it leads out.
    symlinkSync(fremd, gelinkt);
    const falscherName = join(support('2025'), 'AfterFX2.exe');
    symlinkSync(fremd, falscherName);
    mkdirSync(join(ordner, 'ordner.jsx'));
    // Each case spoils one argument and keeps the other valid, so the expected sentence can come
    // from one check alone. The count of 2 stands for the installations of 2023 and 2025.
    const faelle: [string, string, AeUmgebung, string][] = [
      [falscherName, skript, umgebung, 'hat (2 gefunden).'],
      [neu, skript, leer, 'hat — es wurde keine gefunden.'],
      [neu, fremd, umgebung, 'liegt nicht im Austauschordner'],
      [neu, gelinkt, umgebung, `(zeigt auf ${fremd})`],
      [neu, join(ordner, 'ordner.jsx'), umgebung, 'keine gewöhnliche Datei'],
      [neu, join(ordner, 'fehlt.jsx'), umgebung, 'Das Übergabeskript fehlt: '],
      [neu, '-r.jsx', umgebung, 'darf nicht mit „-“ beginnen'],
      [neu, join(ordner, 'velmo-uebergabe.json'), umgebung, 'muss auf .jsx oder .js enden'],
    ];
    for (const [app, datei, wo, satz] of faelle)
      await expect(starten(app, datei, wo), satz).rejects.toThrow(satz);
  });
});

describe('rendering', () => {
  const zeilen: string[] = [];
  // The fields in mehr come last and replace the defaults. The project a.AEP passes because
  // endings are compared in lower case.
  const laufen = (mehr: object, mit = aerender) =>
    Auftrag.sofort<{ log: string }, string>((arbeit) =>
      rendern(mit, { projekt: 'a.AEP', komp: 'K', ziel: join(platz, 'aus.mov'), ...mehr }, arbeit, umgebung),
    ).ergebnis({ melden: (zeile) => zeilen.push(zeile) });

  test('a composition becomes a file, and its progress is told', async () => {
    // The start 1.6 arrives as frame 2, and the end that is no number yields no argument, so
    // -sound follows directly.
    const { log } = await laufen({ von: 1.6, bis: Number.NaN, omVorlage: 'Lossless' });
    expect(log).toContain('-OMtemplate Lossless -s 2 -sound OFF\n');
    expect(zeilen).toContain('0:00:00:01 (2): 0 Seconds');
    expect(existsSync(join(platz, 'aus.mov'))).toBe(true);
  });

  // An exit code of 0 is still a failure when no file was written. That case needs a target of its
  // own, since aus.mov is there from the test before.
  test.each<[object, string, string?]>([
    [{ komp: 'kaputt' }, 'aerender brach ab (Code 3).\n\n'],
    [{ komp: 'leer', ziel: join(platz, 'nie.mov') }, 'aerender brach ab (Code 0).'],
    [{ komp: 'a\nb' }, 'Der Kompositionsname enthält Steuerzeichen.'],
    [{ ziel: '-reuse' }, 'Die Zieldatei darf nicht mit „-“ beginnen'],
    [{ projekt: 'a.mov' }, 'Die Projektdatei muss auf .aep enden: a.mov'],
    [{}, 'Dieses Programm wird nicht gestartet: /bin/sh.', '/bin/sh'],
  ])('%j fails with a sentence', async (mehr, satz, mit) => {
    await expect(laufen(mehr, mit)).rejects.toThrow(satz);
  });
});
