/*
 * Exports short films with a transition that plays a media file of its own, and checks its
 * visibility, the length of the film and the message for a lost file. `paar` and `eigener` belong
 * together: the clips `a` and `b` of the one are the ids that the other joins, both on track `v2`.
 */
import { execFileSync } from 'node:child_process';
import { rmSync } from 'node:fs';
import { afterAll, beforeAll, expect, test } from 'vitest';
import { neuesProjekt } from '../../src/lib/projekt/neu.ts';
import type { Medium, Uebergang } from '../../src/lib/projekt/typen.ts';
import { exportiert, filmclip, framezahl, medienAus } from '../exportprobe.ts';
import { medienordner } from '../testmedien.ts';

const medien = medienordner();
afterAll(() => medien.aufraeumen());

let assets: Record<string, Medium>;
beforeAll(async () => {
  const farbe = (name: string, farbe: string, dauer: number) =>
    medien.machen(
      name,
      '-f',
      'lavfi',
      '-i',
      `color=${farbe}:s=320x180:r=30:d=${dauer}`,
      '-pix_fmt',
      'yuv420p',
    );
  const dateien = {
    m: farbe('m.mp4', 'blue', 12),
    w: farbe('w.mp4', 'white', 2),
    weg: farbe('weg.mp4', 'white', 1),
  };
  assets = await medienAus(dateien);
  // Deleted only after `medienAus` has read it, so that the project knows a file that is no longer
  // there.
  rmSync(dateien.weg);
});

const eigener = (assetId: string, duration: number): Uebergang[] => [
  { id: 't', trackId: 'v2', aClipId: 'a', bClipId: 'b', type: 'custom', duration, assetId },
];
/**
 * `b` starts exactly where `a` ends, so that there is a cut for the transition.
 */
const paar = (trackId: string, a: number, b: number) => [
  filmclip('m', { id: 'a', trackId, out: a }),
  filmclip('m', { id: 'b', trackId, start: a, out: b }),
];
const output = () => ({ path: medien.pfad('aus.mp4') });

test('the own transitions of a hidden track stay hidden', async () => {
  const tracks = neuesProjekt().tracks.map((spur) => (spur.id === 'v2' ? { ...spur, hidden: true } : spur));
  const clips = [filmclip('m', { id: 'u', out: 2 }), ...paar('v2', 1, 1)];
  const film = await exportiert({ assets, tracks, clips, transitions: eigener('w', 0.5), output: output() });
  // Shrinks each frame to one grey pixel, so the output is one byte per frame.
  const grau = ['-vf', 'scale=1:1,format=gray', '-f', 'rawvideo', '-'];
  const bilder = [...execFileSync('ffmpeg', ['-v', 'error', '-i', film, ...grau])];
  // Blue is dark in grey and the file of the transition is white, so a single frame of it would
  // exceed the limit.
  expect(Math.max(...bilder)).toBeLessThan(100);
});

test('an own transition makes no film longer than its timeline', async () => {
  const film = await exportiert({
    assets,
    clips: paar('v2', 2, 0.3),
    transitions: eigener('w', 1),
    output: output(),
  });
  // 2.3 s at 30 frames a second. The transition lasts 1 s and `b` only 0.3 s, so it must not carry
  // on past the end of the clip.
  expect(framezahl(film)).toBe(69);
});

test('the missing file of an own transition is named before any work is done', async () => {
  const lauf = exportiert({
    assets,
    clips: paar('v2', 10, 2),
    transitions: eigener('weg', 0.5),
    output: output(),
  });
  await expect(lauf).rejects.toThrow('„weg" lässt sich nicht öffnen. Leg die Datei wieder an ihren Platz');
});
