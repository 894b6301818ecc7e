/*
 * Checks that clips of an upright short keep their look when they are moved into a film of another
 * size. Pictures are laid out by `bildlage` in both frames, and the old boxes, scaled and shifted,
 * must equal the new ones; a title is compared by its point, offset and size.
 */
import { expect, test } from 'vitest';
import { bildlage } from '../bild/lage.ts';
import { titelLage } from '../bild/titel.ts';
import { textClip } from '../clip/bauen.ts';
import type { Clip, Rechteck } from '../projekt/typen.ts';
import { inAnderemRahmen } from './imfilm.ts';

const SHORT = { width: 1080, height: 1920 };
const QUELLE = { b: 1920, h: 1080 };
const clip = (felder: Partial<Clip>): Clip => ({ ...textClip({ trackId: 'v1', start: 0 }), ...felder });
const bild = (felder: Partial<Clip>) => clip({ type: 'media', text: undefined, scale: 1, ...felder });

// The factor is the smaller ratio of the sides: 1080 / 1920 = 0.5625 for the first film. The short
// is then 607.5 wide, which leaves (1920 - 607.5) / 2 = 656.25 on its left.
test.each([
  [{ width: 1920, height: 1080 }, 0.5625, 656.25],
  [{ width: 1080, height: 1080 }, 0.5625, 236.25],
  [{ width: 2160, height: 3840 }, 2, 0],
])('a short looks in %j as in its own frame, in the middle of it', (film, faktor, links) => {
  const oben = { x: 0, y: 0, b: 1, h: 0.5, fuellen: true };
  const anker = { ankerX: 0.2, rotation: 30, scale: 1.5, posX: 0.1 };
  const bilder = [bild({ platz: oben, zuschnitt: { x: 0.1, y: 0, b: 0.5, h: 0.8 } }), bild({}), bild(anker)];
  const mal = ({ x, y, b, h }: Rechteck) =>
    [links + x * faktor, y * faktor, b * faktor, h * faktor].map((wert) => expect.closeTo(wert, 3));
  inAnderemRahmen(bilder, SHORT, film).forEach((neuer, i) => {
    const vorher = bildlage(bilder[i]!, 1, { b: SHORT.width, h: SHORT.height }, QUELLE);
    const { kasten, zelle } = bildlage(neuer, 1, { b: film.width, h: film.height }, QUELLE);
    expect([kasten, zelle].map(({ x, y, b, h }) => [x, y, b, h])).toEqual([
      mal(vorher.kasten),
      mal(vorher.zelle),
    ]);
  });

  // In the short the title stands at 0.4 * 1080 = 432 and 0.8 * 1920 = 1536, moved down by 0.1 *
  // 1920 = 192.
  const titel = clip({ posY: 0.1, text: { content: 'Hallo', size: 60, x: 0.4, y: 0.8 } });
  const [neuer] = inAnderemRahmen([titel], SHORT, film);
  const { punkt, dy } = titelLage(neuer!, 1, film.width, film.height);
  expect([punkt.x, punkt.y, dy, neuer!.text!.size]).toEqual(
    [links + 432 * faktor, 1536 * faktor, 192 * faktor, Math.round(60 * faktor)].map((wert) =>
      expect.closeTo(wert, 3),
    ),
  );
});
