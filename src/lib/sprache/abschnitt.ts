import type { Zeitraum } from '../projekt/plantypen.ts';
import type { Sekunden } from '../sekunden.ts';

/** What was found in a stretch of sound, at its times in the file; `anfang` is where the stretch begins there. */
export const inDateizeit = <T extends Zeitraum<'abschnitt'>>(
  { von, bis, ...rest }: T,
  anfang: Sekunden<'datei'>,
): Omit<T, 'von' | 'bis'> & Zeitraum<'datei'> => ({ ...rest, von: anfang + von, bis: anfang + bis });

/** Ranges parted after so many seconds of them. */
export function teilen<S extends Zeitraum<'datei'>>(stellen: readonly S[], sekunden: number): [S[], S[]] {
  const [davor, danach]: [S[], S[]] = [[], []];
  let frei = sekunden;
  for (const stelle of stellen) {
    const { von, bis } = stelle;
    const grenze = Math.min(bis, von + Math.max(0, frei));
    if (grenze - von > RUNDUNG) davor.push({ ...stelle, bis: grenze });
    if (bis - grenze > RUNDUNG) danach.push({ ...stelle, von: grenze });
    frei -= bis - von;
  }
  return [davor, danach];
}

/** Seconds that only rounding leaves of a range. */
const RUNDUNG = 0.001;

/**
 * Ranges in sections of at most so many seconds, to be heard at once: the short pieces of a cut recording fill one together,
 * and none that would fit into the next is cut in two.
 */
export function inAbschnitte<S extends Zeitraum<'datei'>>(stellen: readonly S[], laengster: number): S[][] {
  const abschnitte: S[][] = [];
  let frei = 0;
  for (const stelle of stellen)
    for (let { von } = stelle; stelle.bis - von > RUNDUNG; ) {
      const rest = stelle.bis - von;
      if (frei <= RUNDUNG || (rest > frei && rest <= laengster)) {
        abschnitte.push([]);
        frei = laengster;
      }
      const bis = rest > frei ? von + frei : stelle.bis;
      abschnitte.at(-1)!.push({ ...stelle, von, bis });
      frei -= bis - von;
      von = bis;
    }
  return abschnitte;
}
