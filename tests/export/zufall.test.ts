import { execFileSync } from 'node:child_process';
import { mkdirSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import fc from 'fast-check';
import { afterAll, beforeAll, expect, test } from 'vitest';
import { Auftrag } from '../../host/auftraege/auftrag.ts';
import { beilagenAnlegen, beilagenOrdner } from '../../host/export/beilagen.ts';
import { exportieren } from '../../host/export/exportieren.ts';
import { probe } from '../../host/medien/probe.ts';
import { bildrate } from '../../src/lib/export/bildrate.ts';
import { filmlaenge } from '../../src/lib/export/filmplan.ts';
import type { ExportErgebnis, ExportFortschritt } from '../../src/lib/export/nutzlast.ts';
import { nutzlastPruefen } from '../../src/lib/export/pruefen.ts';
import { vorgabeEinstellungen } from '../../src/lib/projekt/neu.ts';
import type { Medium } from '../../src/lib/projekt/typen.ts';
import { medienordner, testbild, testton } from '../testmedien.ts';
import { zufallsfilm } from './zufallsfilm.ts';

/** Any timeline becomes a film of exactly its length. */
const ANZAHL = 30;

const medien = medienordner();
afterAll(() => medien.aufraeumen());

const assets: Record<string, Medium> = {};
let ordner = '';
beforeAll(async () => {
  const dateien = {
    film: medien.machen('film.mp4', ...testbild('320x180', 3, 30), ...testton(3), '-g', '15'),
    hochkant: medien.machen('hochkant.mp4', ...testbild('180x320', 2, 50)),
    kamera: medien.machen('kamera.ts', ...testbild('360x288', 3, 25), ...testton(3), '-vf', 'setsar=16/15'),
    foto: medien.machen('foto.jpg', ...testbild('400x300', 1)),
    logo: medien.machen(
      'logo.png',
      '-f',
      'lavfi',
      '-i',
      'testsrc2=s=200x100,format=rgba,colorchannelmixer=aa=0.5',
    ),
  };
  for (const [id, path] of Object.entries(dateien)) {
    const { farbRoh: _, mtimeMs: __, vcodec: ___, acodec: ____, ...gelesen } = await probe(path);
    assets[id] = { id, path, name: id, thumb: null, proxy: null, cacheV: 0, folderId: null, ...gelesen };
  }
  ordner = await beilagenAnlegen();
  mkdirSync(beilagenOrdner(ordner), { recursive: true });
  writeFileSync(
    join(beilagenOrdner(ordner), 'titel.png'),
    execFileSync('ffmpeg', [
      '-v',
      'error',
      '-f',
      'lavfi',
      '-i',
      'color=red:s=60x20,format=rgba',
      '-frames:v',
      '1',
      '-f',
      'image2pipe',
      '-c:v',
      'png',
      '-',
    ]),
  );
});

const filme = fc.sample(zufallsfilm(['film', 'hochkant', 'kamera', 'foto', 'logo']), {
  numRuns: ANZAHL,
  seed: 1,
});

test.each(filme.map((film, i) => [i, film] as const))('film %i', async (i, film) => {
  const fps = [30, 25, 29.97, 50][i % 4]!;
  const path = medien.pfad(`${i}.mp4`);
  const beilage = { bild: { datei: 'titel.png', kasten: { x: 130, y: 80, b: 60, h: 20 } } };
  const nutzlast = nutzlastPruefen({
    settings: { ...vorgabeEinstellungen(), fps },
    assets,
    ...film,
    ordner,
    beilagen: Object.fromEntries(
      film.clips.filter(({ type }) => type === 'text').map(({ id }) => [id, beilage]),
    ),
    output: { path, codec: 'h264', preset: 'veryfast', width: 320, height: 180, fps },
  });
  await Auftrag.sofort<ExportErgebnis, ExportFortschritt>((arbeit) =>
    exportieren(nutzlast, arbeit),
  ).ergebnis();
  const gezaehlt = [
    '-select_streams',
    'v',
    '-count_frames',
    '-show_entries',
    'stream=nb_read_frames',
    '-of',
    'csv=p=0',
  ];
  const frames = Number(execFileSync('ffprobe', ['-v', 'error', ...gezaehlt, path]));
  expect(frames).toBe(filmlaenge(film, bildrate(fps).wert));
});
