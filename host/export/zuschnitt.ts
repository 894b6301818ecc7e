import type { Bildlage } from '../../src/lib/bild/lage.ts';
import type { Pixelmass } from '../../src/lib/bild/zelle.ts';
import type { Rechteck } from '../../src/lib/projekt/typen.ts';
import { eckenFilter } from './bewegung.ts';
import { gerade } from './bild.ts';

/** Whether the part of its source that a clip shows moves. */
export const wandert = (lagen: readonly Bildlage[]) =>
  lagen.some(({ ausschnitt: { x, y } }) => x !== lagen[0]!.ausschnitt.x || y !== lagen[0]!.ausschnitt.y);

/** The filter that cuts out what a clip shows of its source; it may move, but it never changes its size. */
export function zuschneiden(lagen: readonly Bildlage[], quelle: Pixelmass): string[] {
  const { b, h, x, y } = lagen[0]!.ausschnitt;
  if (b === 1 && h === 1) return [];
  if (!wandert(lagen)) return [`crop=w=iw*${b}:h=ih*${h}:x=iw*${x}:y=ih*${y}:exact=1`];
  // By whole pixels a slow pan would tremble. The cut-out gets the size of the source; it is scaled anyway.
  const ecken = lagen.map(({ ausschnitt }) => {
    const [links, oben] = [ausschnitt.x * quelle.b, ausschnitt.y * quelle.h];
    const [rechts, unten] = [links + b * quelle.b, oben + h * quelle.h];
    return [
      [links, oben],
      [rechts, oben],
      [links, unten],
      [rechts, unten],
    ] as const;
  });
  return [eckenFilter(quelle, ecken, 'source')];
}

/** The whole pixels of a picture that hold all of some parts of it, on even places: colours have half as many. */
export function umschliessend(teile: readonly Rechteck[], { b, h }: Pixelmass): Rechteck {
  const anfang = (achse: 'x' | 'y', laenge: number) =>
    2 * Math.floor((Math.min(...teile.map((teil) => teil[achse])) * laenge) / 2);
  const [x, y] = [anfang('x', b), anfang('y', h)];
  const [rechts, unten] = [
    Math.max(...teile.map((teil) => teil.x + teil.b)) * b,
    Math.max(...teile.map((teil) => teil.y + teil.h)) * h,
  ];
  return { x, y, b: Math.min(b - x, gerade(rechts - x)), h: Math.min(h - y, gerade(unten - y)) };
}
