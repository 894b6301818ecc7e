import { expect, test } from 'vitest';
import { wertAus } from '../keyframes/liste.ts';
import { mgClips } from './clips.ts';
import { mgVorlage } from './tabelle.ts';

test.each([
  ['landscape', 1920, 1080],
  ['portrait', 1080, 1920],
  ['square', 1080, 1080],
  ['4K', 3840, 2160],
])(
  'the bar of a lower third lies in a %s frame behind its text, and leaves it wholly',
  (_, width, height) => {
    const rahmen = { width, height };
    const einsatz = { start: 0, texte: {}, farbe: '#fff', rahmen };
    const [balken, name] = mgClips(mgVorlage('bb-klassisch')!, einsatz).map(({ clip }) => clip);
    const { x, laenge = 0 } = balken!.sticker!;
    const rand = (zeit: number, seite: 1 | -1) =>
      (x + wertAus(balken!.kf!.posX!, zeit)) * width + (seite * laenge * height) / 2;
    expect(rand(2, -1)).toBeGreaterThan(0);
    expect(rand(2, 1)).toBeLessThan(width);
    expect(rand(2, -1)).toBeLessThan(name!.text!.x! * width);
    expect(rand(4.9, 1)).toBeLessThan(0);
    expect(name!.text!.size).toBe((54 * Math.min(width, height)) / 1080);
  },
);
