/*
 * Runs real exports through the list of `plan.ts` into a temporary folder and checks their states,
 * messages and the files left on disk. A shell script that comes first in `PATH` takes the place
 * of FFmpeg: it answers some command lines itself and hands the others on. Each test builds its
 * requests with `auftrag` and gives them to `einreihen` or `sofort`. They share one list, from
 * which only ended exports are cleared between tests, so a test has to wait for its own to end.
 */
import {
  chmodSync,
  copyFileSync,
  existsSync,
  mkdirSync,
  readdirSync,
  readFileSync,
  writeFileSync,
} from 'node:fs';
import { basename, delimiter } from 'node:path';
import { afterAll, beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { neuerClip } from '../../src/lib/clip/bauen.ts';
import type { ExportNutzlast } from '../../src/lib/export/nutzlast.ts';
import { neuesProjekt } from '../../src/lib/projekt/neu.ts';
import { medium } from '../../tests/schnittplatz.ts';
import { medienordner, testbild, testton } from '../../tests/testmedien.ts';

const medien = medienordner();
afterAll(() => medien.aufraeumen());

/**
 * Stands in for a graphics card that passes the trial and then fails, for a full disk, and for a network folder that
 * doesn't let FFmpeg read what it writes, in both ways.
 */
const FFMPEG = `#!/bin/sh
case "$*" in
  *h264_nvenc*"-f null"*) exit 0 ;;
  *-encoders*) echo " V....D h264_nvenc x"; exit 0 ;;
  *h264_nvenc*/voll/*) echo "No space left on device" >&2; exit 1 ;;
  *+faststart*/netz/*.m4a) echo "Unable to re-open x output file for shifting data" >&2; exit 1 ;;
  *+faststart*/netz/*) echo "Error writing trailer of x: Operation not supported" >&2; exit 0 ;;
  *h264_nvenc*) echo "No capable devices found" >&2; exit 1 ;;
esac
PATH="\${PATH#*${delimiter}}" exec ffmpeg "$@"
`;
// The first pattern that matches wins, so the order in the script counts: the trial with `-f null`
// has to pass before the last pattern fails other uses of the encoder, and sounds in `netz` must
// come before films there.
writeFileSync(medien.pfad('ffmpeg'), FFMPEG);
chmodSync(medien.pfad('ffmpeg'), 0o755);
// The script cuts this first entry off `PATH` before it calls `ffmpeg`; otherwise it would find
// itself again.
process.env.PATH = `${medien.pfad('')}${delimiter}${process.env.PATH}`;
// The host looks for its programs when it is loaded.
const plan = await import('./plan.ts');
/**
 * Static imports would be evaluated before the lines above, and so before `PATH` has changed.
 */
const { erkennen } = await import('./beschleuniger.ts');
const { beilagenAnlegen, beilagenUebernehmen, exportSteht } = await import('./beilagen.ts');

let film = '';
beforeAll(() => {
  film = medien.machen('quelle.mp4', ...testbild('160x90', 30, 30), ...testton(30), '-g', '15');
});
// Tests pick entries by their place, such as `exportliste()[1]`, which holds only if the list
// starts empty.
beforeEach(() => plan.aufraeumen());

/**
 * Builds a request with one clip from second 0 to `dauer` and a folder of its own, by which
 * `abbrechenMitOrdner` tells exports apart. Length and size set how long it runs: 1 second at
 * 160x90 ends soon, 30 seconds at 1920x1080 leave time to cancel.
 */
async function auftrag(name: string, dauer: number, output: Partial<ExportNutzlast['output']> = {}) {
  const { settings, tracks, transitions } = neuesProjekt();
  const clip = { type: 'media', assetId: 'm', trackId: 'v1', label: '', color: '', start: 0, in: 0 } as const;
  const ordner = await beilagenAnlegen();
  beilagenUebernehmen(ordner);
  const nutzlast: ExportNutzlast = {
    ...{ settings, tracks, transitions, ordner, beilagen: {} },
    assets: { m: medium('m', 'video', { path: film, duration: 30 }) },
    clips: [neuerClip({ ...clip, out: dauer })],
    output: { path: medien.pfad(name), codec: 'h264', width: 160, height: 90, fps: 30, ...output },
  };
  return nutzlast;
}

const staende = () => plan.exportliste().map(({ name, stand }) => `${name} ${stand}`);
const bis = (fertig: () => boolean) => vi.waitFor(() => expect(fertig()).toBe(true), { timeout: 240_000 });
/**
 * Searches the whole text, name included, so no export in these tests may have "wartet" or
 * "laeuft" in its name.
 */
const vorbei = () => bis(() => !staende().some((stand) => /wartet|laeuft/.test(stand)));

test('exports run one after another; one that fails or is cancelled stops none of the others', async () => {
  writeFileSync(medien.pfad('b.mp4'), 'alt');
  plan.einreihen(await auftrag('a.mp4', 1), '');
  const b = plan.einreihen(await auftrag('b.mp4', 30, { width: 1920, height: 1080 }), 'Der lange');
  const c = plan.einreihen(await auftrag('c.mp4', 1), '');
  plan.einreihen(await auftrag('gibtesnicht/d.mp4', 1), '');
  plan.einreihen(await auftrag('e.mp4', 1), '');
  // The list is still busy with the first export, so this one is cancelled while it waits and
  // never begins.
  expect(plan.abbrechen(c)).toBe(true);
  expect(staende()[0]).toBe('a.mp4 laeuft');
  expect(staende()[1]).toBe('Der lange wartet');
  // In full swing: its folder lies beside the target.
  await bis(() => plan.exportliste()[1]!.prozent > 0);
  expect(plan.abbrechen(b)).toBe(true);
  await vorbei();
  expect(staende()).toEqual([
    'a.mp4 fertig',
    'Der lange abgebrochen',
    'c.mp4 abgebrochen',
    'd.mp4 fehler',
    'e.mp4 fertig',
  ]);
  expect(plan.exportliste()[3]!.fehler).toBe(
    'Den Ordner „gibtesnicht" gibt es nicht mehr. Wähle einen anderen Speicherort.',
  );
  expect(readFileSync(medien.pfad('b.mp4'), 'utf8')).toBe('alt');
  expect(existsSync(medien.pfad('c.mp4'))).toBe(false);
  expect(plan.abbrechen(b)).toBe(false);
  await bis(() => !exportSteht());
  // Working folders beside the target have names that begin with a dot; neither the cancelled nor
  // the failed export may leave one.
  expect(readdirSync(medien.pfad('')).filter((name) => name.startsWith('.'))).toEqual([]);
  // An export counts as over while its folder is still being cleared away.
  const ordner = () => readdirSync(medien.pfad('velmo-cache')).filter((name) => name.startsWith('export-'));
  await expect.poll(ordner).toEqual([]);
});

test('exports that a killed program never got to stand in the list of its next start, once', async () => {
  const { exporteNotieren } = await import('./notiz.ts');
  const notiz = medien.pfad('offene.json');
  await exporteNotieren(notiz);
  plan.einreihen(await auftrag('a.mp4', 30, { width: 1920, height: 1080 }), 'Der lange');
  const b = plan.einreihen(await auftrag('b.mp4', 1), '');
  // Gives false until the file exists, which the poll simply tries again. The pattern counts on a
  // space after the colon in the JSON.
  const notierte = () => existsSync(notiz) && readFileSync(notiz, 'utf8').match(/(?<="name": ").*(?=")/g);
  await expect.poll(notierte).toEqual(['Der lange', 'b.mp4']);
  // The first program goes on writing to `notiz`, so the next start gets a copy with the state
  // before the cancel.
  const danach = medien.pfad('danach.json');
  copyFileSync(notiz, danach);
  plan.abbrechen(b);
  await expect.poll(notierte).toEqual(['Der lange']);

  // Makes the next imports evaluate the modules anew, with an empty list like that of a fresh
  // process. `plan` still means the first instance.
  vi.resetModules();
  const neuesProgramm = await import('./plan.ts');
  await (await import('./notiz.ts')).exporteNotieren(danach);
  await expect
    .poll(() => neuesProgramm.exportliste())
    .toMatchObject(
      ['Der lange', 'b.mp4'].map((name) => ({
        name,
        stand: 'fehler',
        fehler: expect.stringContaining('beendet'),
      })),
    );
  // The lost exports have failed by now and are no longer outstanding, so a further start would
  // not report them again.
  await expect.poll(() => readFileSync(danach, 'utf8')).toBe('[]');
  for (const { id } of plan.exportliste()) plan.abbrechen(id);
  await vorbei();
});

test('a film replaces what lay there when it was ordered, and nothing that has come since', async () => {
  for (const name of ['x.mp4', 'y.mp4']) writeFileSync(medien.pfad(name), 'alt');
  // The last one is to replace the film of the first.
  for (const name of ['x.mp4', 'y.mp4', 'z.mp4', 'x.mp4']) plan.einreihen(await auftrag(name, 30), '');
  // All four are ordered and only the first runs, so the files written next come after the orders
  // but before the turn of `y.mp4` and `z.mp4`. `y.mp4` existed when it was ordered and `z.mp4`
  // did not; both films have to step aside to "(2)".
  await bis(() => plan.exportliste()[0]!.prozent > 0);
  for (const name of ['y.mp4', 'z.mp4']) writeFileSync(medien.pfad(name), 'vom Kollegen');
  await vorbei();
  expect(plan.exportliste().map(({ pfad }) => basename(pfad))).toEqual([
    'x.mp4',
    'y (2).mp4',
    'z (2).mp4',
    'x.mp4',
  ]);
  for (const name of ['y.mp4', 'z.mp4']) expect(readFileSync(medien.pfad(name), 'utf8')).toBe('vom Kollegen');
  expect(existsSync(medien.pfad('x (2).mp4'))).toBe(false);
});

test('a cancel ends the export that it means, in whatever phase, and no other', async () => {
  // No export has this folder yet, as when a page is still preparing one. The cancel then finds no
  // entry, removes the folder and still gives true.
  const ordner = await beilagenAnlegen();
  const lang = await auftrag('lang.mp4', 30, { width: 1920, height: 1080 });
  const laeuft = plan.sofort(lang, () => {});
  expect(await plan.abbrechenMitOrdner(ordner)).toBe(true);
  // What comes in after its cancel doesn't begin any more.
  expect(() => beilagenUebernehmen(ordner)).toThrow('abgebrochen');
  expect(staende()).toEqual(['lang.mp4 laeuft']);
  expect(await plan.abbrechenMitOrdner(lang.ordner)).toBe(true);
  await expect(laeuft).rejects.toThrow('abgebrochen');
});

test('a graphics card that fails in the middle leaves the film to the processor', async () => {
  const { nutzbar } = await erkennen();
  expect(nutzbar.map(({ name }) => name)).toEqual(['h264_nvenc']);
  const mitKarte = { beschleunigung: 'h264_nvenc' };
  const texte: (string | undefined)[] = [];
  // The first attempt ends in the script's last pattern with code 1. The second has an empty
  // `beschleunigung`, and its reason in the note is the first line of the error without the full
  // stop.
  const { hinweis } = await plan.sofort(await auftrag('karte.mp4', 1, mitKarte), ({ text }) =>
    texte.push(text),
  );
  expect(hinweis).toBe(
    'Die Grafikkarte hat abgebrochen (Export fehlgeschlagen (Code 1)). Der Export lief auf dem Prozessor.',
  );
  expect(texte).toContain('Die Grafikkarte hat abgebrochen - es läuft noch einmal auf dem Prozessor.');
  expect(existsSync(medien.pfad('karte.mp4'))).toBe(true);
});

test('a full disk is named at once, and no film is computed twice for it', async () => {
  mkdirSync(medien.pfad('voll'));
  const texte: (string | undefined)[] = [];
  const voll = await auftrag('voll/film.mp4', 1, { beschleunigung: 'h264_nvenc' });
  await expect(plan.sofort(voll, ({ text }) => texte.push(text))).rejects.toThrow('kein Platz mehr');
  // Each attempt would report its media again, so a single such message shows that there was no
  // second one.
  expect(texte.filter((text) => text?.startsWith('Medien'))).toHaveLength(1);
});

test('films and sounds come into a network folder that only takes what is written once', async () => {
  mkdirSync(medien.pfad('netz'));
  await plan.sofort(await auftrag('netz/film.mp4', 1), () => {});
  await plan.sofort(await auftrag('netz/ton.m4a', 1, { codec: 'audio' }), () => {});
  // The list is exact and includes hidden names, so no working folder or half-written file may
  // remain either.
  expect(readdirSync(medien.pfad('netz'))).toEqual(['film.mp4', 'ton.m4a']);
});

test('a film never replaces a file that it is made of', async () => {
  // The target is the very file that the clip's asset reads.
  const eigene = await auftrag('quelle.mp4', 1);
  await expect(plan.sofort(eigene, () => {})).rejects.toThrow('kommt in deinem Projekt selbst vor');
});
