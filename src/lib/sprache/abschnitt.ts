import type { Sekunden, Zeitbezug } from '../sekunden.ts';

interface Spanne<A extends Zeitbezug> {
  von: Sekunden<A>;
  bis: Sekunden<A>;
}

/** What was found in a stretch of sound, at its times in the file; `anfang` is where the stretch begins there. */
export const inDateizeit = <T extends Spanne<'abschnitt'>>(
  { von, bis, ...rest }: T,
  anfang: Sekunden<'datei'>,
): Omit<T, 'von' | 'bis'> & Spanne<'datei'> => ({ ...rest, von: anfang + von, bis: anfang + bis });
