/*
 * Exports a fixed sample of random timelines and checks that each film has as many decoded frames
 * as its plan says. The setup makes the source files, probes them into `assets` under the ids that
 * the generator draws from, and puts one title picture into a folder that the concurrent tests
 * share. Each test writes to an output path of its own.
 */
import { copyFileSync } from 'node:fs';
import { join } from 'node:path';
import fc from 'fast-check';
import { afterAll, beforeAll, expect, test } from 'vitest';
import { beilagenAnlegen, beilagenOrdner } from '../../host/export/beilagen.ts';
import { bildrate } from '../../src/lib/export/bildrate.ts';
import { filmlaenge } from '../../src/lib/export/filmplan.ts';
import { brauchtMaler } from '../../src/lib/export/malauftrag.ts';
import { vorgabeEinstellungen } from '../../src/lib/projekt/neu.ts';
import type { Medium } from '../../src/lib/projekt/typen.ts';
import { exportiert, framezahl, medienAus } from '../exportprobe.ts';
import { medienordner, testbild, testton } from '../testmedien.ts';
import { zufallsfilm } from './zufallsfilm.ts';

/** Any timeline becomes a film of exactly its length. */
const ANZAHL = 30;

const medien = medienordner();
afterAll(() => medien.aufraeumen());

let assets: Record<string, Medium> = {};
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
  assets = await medienAus(dateien);
  ordner = await beilagenAnlegen();
  const bild = medien.machen('titel.png', '-f', 'lavfi', '-i', 'color=red:s=60x20,format=rgba');
  copyFileSync(bild, join(beilagenOrdner(ordner), 'titel.png'));
});

/**
 * Drawn while the tests are being collected, since `each` needs its list then. `beforeAll` has not
 * run yet, so the films name their media by id alone. The fixed seed keeps film 7 the same film in
 * every run.
 */
const filme = fc.sample(zufallsfilm(['film', 'hochkant', 'kamera', 'foto', 'logo']), {
  numRuns: ANZAHL,
  seed: 1,
});

// One after another they would take longer than all other tests beside them.
test.concurrent.each(filme.map((film, i) => [i, film] as const))('film %i', async (i, film) => {
  const fps = [30, 25, 29.97, 50][i % 4]!;
  const path = medien.pfad(`${i}.mp4`);
  // One picture serves every title. Its box has the picture's own 60x20 and sits in the middle of
  // the 320x180 frame: 130 + 60 / 2 = 160 and 80 + 20 / 2 = 90.
  const beilage = { bild: { datei: 'titel.png', kasten: { x: 130, y: 80, b: 60, h: 20 } } };
  const titel = film.clips.filter(({ type }) => type === 'text');
  // There is no page here that could finish their pictures.
  for (const clip of film.clips) if (brauchtMaler(clip, assets[clip.assetId ?? ''])) delete clip.vfx;
  await exportiert({
    ...{ ...film, assets, ordner },
    settings: { ...vorgabeEinstellungen(), fps },
    beilagen: Object.fromEntries(titel.map(({ id }) => [id, beilage])),
    output: { path, fps },
  });
  expect(framezahl(path)).toBe(filmlaenge({ ...film, assets }, bildrate(fps).wert));
});
