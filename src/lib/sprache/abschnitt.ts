import type { Zeitraum } from '../projekt/plantypen.ts';
import type { Sekunden } from '../sekunden.ts';

/** What was found in a stretch of sound, at its times in the file; `anfang` is where the stretch begins there. */
export const inDateizeit = <T extends Zeitraum<'abschnitt'>>(
  { von, bis, ...rest }: T,
  anfang: Sekunden<'datei'>,
): Omit<T, 'von' | 'bis'> & Zeitraum<'datei'> => ({ ...rest, von: anfang + von, bis: anfang + bis });
