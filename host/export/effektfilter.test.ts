/*
 * Runs each effect's filters through the installed FFmpeg with all sliders at their minimum, then
 * at their maximum, and checks only the amount of output. A rejected option or a changed picture
 * size fails; wrong colours don't.
 */
import { execFileSync } from 'node:child_process';
import { expect, test } from 'vitest';
import { VFX } from '../../src/lib/effekte/vfx.ts';
import { Filtergraph } from './filtergraph.ts';

test.each(VFX)(
  'FFmpeg computes $name at both ends of its sliders',
  ({ regler, ffmpeg, ffmpegNurDeckend }) => {
    const graph = new Filtergraph();
    const bilder = (['min', 'max'] as const).flatMap((ende) =>
      [true, false]
        .filter((deckend) => deckend || !ffmpegNurDeckend)
        .map((deckend) => {
          const werte = Object.fromEntries(regler.map((einer) => [einer.key, einer[ende]]));
          const bild = {
            ...{ mass: { b: 65, h: 37 }, ort: { x: 10, y: 20 }, hoehe: 37, pixel: 1, deckend },
            ...{ zeit: 't', frames: 3, marke: graph.marke },
          };
          const quelle = `color=0x4080c0@${deckend ? 1 : 0.5}:s=65x37:r=10:d=0.3,format=gbrap`;
          return graph.kette([], quelle, ...ffmpeg(werte, bild));
        }),
    );
    // Stacking needs equal widths and at least two pictures, which the two slider ends provide.
    const alle = graph.kette(bilder, `vstack=${bilder.length}`);
    const ausgabe = ['-map', `[${alle}]`, '-f', 'rawvideo', '-pix_fmt', 'rgba', '-'];
    const bytes = execFileSync('ffmpeg', ['-v', 'error', '-filter_complex', String(graph), ...ausgabe]);
    // Three frames of 65 by 37 pixels at four bytes are 28860 bytes for each picture.
    expect(bytes.length).toBe(3 * 4 * 65 * 37 * bilder.length);
  },
);
