/*
 * Exports single clips in the way they are handed to After Effects and checks the first frame of
 * the result. `uebergeben` lets `aeNutzlast` reduce the project to one clip and renders that with
 * `exportiert`; `pixel` has ffmpeg decode one frame into raw bytes, three for each pixel.
 */
import { execFileSync } from 'node:child_process';
import { copyFileSync } from 'node:fs';
import { join } from 'node:path';
import { afterAll, expect, test } from 'vitest';
import { beilagenAnlegen, beilagenOrdner } from '../../host/export/beilagen.ts';
import { aeNutzlast } from '../../src/lib/aftereffects/nutzlast.ts';
import { neuerClip } from '../../src/lib/clip/bauen.ts';
import { neuesProjekt } from '../../src/lib/projekt/neu.ts';
import type { Clip } from '../../src/lib/projekt/typen.ts';
import { exportiert, filmclip, medienAus } from '../exportprobe.ts';
import { medienordner } from '../testmedien.ts';

const medien = medienordner();
afterAll(() => medien.aufraeumen());

const projekt = neuesProjekt();
Object.assign(projekt.settings, { width: 320, height: 180, fps: 25 });

const uebergeben = (clip: Clip, mitAlpha: boolean, mehr: Partial<Parameters<typeof exportiert>[0]> = {}) => {
  const ziel = medien.pfad(`${clip.id}_quelle.mov`);
  const { projekt: allein, output } = aeNutzlast({ ...projekt, ...mehr }, clip, ziel, mitAlpha, false);
  // The order matters: `mehr` adds files and attachments, but the clips and tracks of the reduced
  // project come after it and win.
  return exportiert({ ...allein, ...mehr, clips: allein.clips, tracks: allein.tracks, output });
};
const pixel = (...argumente: string[]) =>
  execFileSync('ffmpeg', [
    ...['-v', 'error', ...argumente, '-frames:v', '1'],
    ...['-f', 'rawvideo', '-pix_fmt', 'rgb24', '-'],
  ]);

test('a title with a soft edge keeps it over any colour', async () => {
  // The opacity rises from 0 at column 60 to 255 at column 230, so the edge runs through every
  // degree of transparency.
  const rand = "format=rgba,geq=r=250:g=120:b=30:a='clip((X-60)*1.5,0,255)'";
  const bild = medien.machen('titel.png', '-f', 'lavfi', '-i', `color=s=320x180,${rand}`, '-frames:v', '1');
  const ordner = await beilagenAnlegen();
  copyFileSync(bild, join(beilagenOrdner(ordner), 'titel.png'));
  const titel = neuerClip({
    ...{ type: 'text', assetId: null, trackId: 'v2', label: '', color: '', start: 3, in: 0, out: 0.2 },
    text: { content: 'Titel' },
  });
  // Attachments are found by the id of the clip; this picture fills the whole frame.
  const beilagen = { [titel.id]: { bild: { datei: 'titel.png', kasten: { x: 0, y: 0, b: 320, h: 180 } } } };
  const film = await uebergeben(titel, true, { ordner, beilagen });
  // Blends in RGB with full resolution of colour, so that the comparison adds as little error of
  // its own as possible.
  const darauf = (datei: string) =>
    pixel(
      ...['-f', 'lavfi', '-i', 'color=0x20C060:s=320x180,format=gbrp', '-i', datei],
      ...[
        '-filter_complex',
        '[1]scale=flags=accurate_rnd+full_chroma_int,format=gbrap[o];[0][o]overlay=format=gbrp',
      ],
    );
  const [soll, ist] = [darauf(bild), darauf(film)];
  // The greatest difference in any channel of any pixel; an average would hide a fringe along the
  // edge.
  const abstand = soll.reduce((groesster, wert, i) => Math.max(groesster, Math.abs(wert - ist[i]!)), 0);
  expect(abstand).toBeLessThanOrEqual(8);
});

test('a clip that a result has replaced can be handed over again', async () => {
  const assets = await medienAus({
    m: medien.machen('rot.mp4', '-f', 'lavfi', '-i', 'color=red:s=320x180:r=25:d=1', '-pix_fmt', 'yuv420p'),
  });
  // Each of these would hide, darken or shrink the red if it were carried into the handed-over
  // film.
  const ersetzt = { disabled: true, mischen: 'multiply', spurmatte: 'alpha', opacity: 0.2, scale: 0.1 };
  const film = await uebergeben(filmclip('m', { start: 5, out: 0.4, ...ersetzt }), false, { assets });
  // The first three bytes are the upper left corner, which a clip scaled to a tenth would not
  // reach.
  const [r, g, b] = pixel('-i', film);
  expect(r).toBeGreaterThan(240);
  expect(Math.max(g!, b!)).toBeLessThan(15);
});
