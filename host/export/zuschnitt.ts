import type { Bildlage } from '../../src/lib/bild/lage.ts';
import type { Pixelmass } from '../../src/lib/bild/zelle.ts';
import { eckenFilter } from './bewegung.ts';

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
