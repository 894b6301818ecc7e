import { execFileSync } from 'node:child_process';
import { readdirSync, writeFileSync } from 'node:fs';
import { dirname } from 'node:path';
import { afterAll, beforeAll, expect, test } from 'vitest';
import { neuerClip } from '../../src/lib/clip/bauen.ts';
import type { ExportErgebnis, ExportFortschritt, ExportNutzlast } from '../../src/lib/export/nutzlast.ts';
import { nutzlastPruefen } from '../../src/lib/export/pruefen.ts';
import { neuesProjekt } from '../../src/lib/projekt/neu.ts';
import type { Clip, Medium } from '../../src/lib/projekt/typen.ts';
import { medienordner, testbild, testton } from '../../tests/testmedien.ts';
import { Auftrag } from '../auftraege/auftrag.ts';
import { probe } from '../medien/probe.ts';
import { exportieren } from './exportieren.ts';

const medien = medienordner();
afterAll(() => medien.aufraeumen());

let film: Medium;
beforeAll(async () => {
  const path = medien.machen('film.mp4', ...testbild('320x180', 4, 30), ...testton(4), '-g', '15');
  const { farbRoh: _, mtimeMs: __, vcodec, acodec, ...gelesen } = await probe(path);
  film = { id: 'm', path, name: 'film', thumb: null, proxy: null, cacheV: 0, folderId: null, ...gelesen };
});

const schnitt = (start: number, von: number, bis: number, mehr: Partial<Clip> = {}) =>
  neuerClip({
    type: 'media',
    assetId: 'm',
    trackId: 'v1',
    label: '',
    color: '',
    start,
    in: von,
    out: bis,
    ...mehr,
  });

function auftrag(clips: Clip[]): ExportNutzlast {
  const { settings, tracks } = neuesProjekt();
  const output = { path: medien.pfad('aus.mp4'), codec: 'h264', width: 320, height: 180, fps: 30 } as const;
  const grund = { settings, tracks, transitions: [], ordner: '', beilagen: {} };
  return nutzlastPruefen({ ...grund, assets: { m: film }, clips, output });
}

const laufen = (nutzlast: ExportNutzlast) =>
  Auftrag.sofort<ExportErgebnis, ExportFortschritt>((arbeit) => exportieren(nutzlast, arbeit)).ergebnis();
const frames = (datei: string) =>
  Number(
    execFileSync('ffprobe', [
      '-v',
      'error',
      '-select_streams',
      'v',
      '-count_frames',
      '-show_entries',
      'stream=nb_read_frames',
      '-of',
      'csv=p=0',
      datei,
    ]),
  );

test('cuts and gaps become a film of exactly their length', async () => {
  const nutzlast = auftrag([schnitt(0, 1, 2), schnitt(1, 0.2, 0.7), schnitt(2.013, 3, 3.5)]);
  writeFileSync(nutzlast.output.path, 'alt');
  const { path } = await laufen(nutzlast);
  expect(frames(path)).toBe(75);
  expect(readdirSync(dirname(path)).filter((name) => name.startsWith('.'))).toEqual([]);
});

test('a clip loses its noise, and a transparent one keeps its shape', async () => {
  const korn = ['-f', 'lavfi', '-i', 'color=gray:s=320x180:r=30:d=1,noise=alls=10:allf=t'];
  const loch = "format=rgba,geq=r='r(X,Y)':g='g(X,Y)':b='b(X,Y)':a='255*lt(X,160)'";
  const quellen = {
    deckend: medien.machen('korn.mp4', ...korn, '-crf', '1'),
    durchsichtig: medien.machen('korn.mov', ...korn, '-vf', loch, '-c:v', 'qtrle'),
  };
  /** How much the left half flickers, and how bright the right one is. */
  const messen = async (path: string, bildRauschen: Clip['bildRauschen']) => {
    const nutzlast = auftrag([schnitt(0, 0, 1, { bildRauschen })]);
    nutzlast.assets.m = { ...film, path, hasAudio: false };
    const { path: aus } = await laufen(nutzlast);
    const grau = ['-vf', 'format=gray', '-frames:v', '1', '-f', 'rawvideo', '-'];
    const bild = execFileSync('ffmpeg', ['-v', 'error', '-ss', '0.5', '-i', aus, ...grau]);
    const links = Array.from({ length: 150 }, (_, x) => bild[90 * 320 + x]!);
    const mittel = links.reduce((summe, wert) => summe + wert, 0) / links.length;
    const streuung = Math.sqrt(links.reduce((summe, wert) => summe + (wert - mittel) ** 2, 0) / links.length);
    return { streuung, rechts: bild[90 * 320 + 250]! };
  };
  for (const [art, path] of Object.entries(quellen)) {
    const vorher = await messen(path, undefined);
    const nachher = await messen(path, { raum: 1, zeit: 1 });
    expect(nachher.streuung).toBeLessThan(vorher.streuung / 2);
    expect(nachher.rechts < 20).toBe(art === 'durchsichtig');
  }
});
