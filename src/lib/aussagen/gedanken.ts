import { SATZ_PAUSE, type Satz } from './saetze.ts';
import { beginntMitBindewort } from './wortarten.ts';

/** A passage: the shortest stretch of speech that can be cut out as one statement. */
export interface Gedanke {
  saetze: Satz[];
  von: number;
  bis: number;
  text: string;
  /** Why it ended, for the user. */
  grund: string;
}

/** From this likeness on, two sentences stay in one passage. */
export const GEDANKEN_AEHNLICH = 0.62;

/** What sentences say, as one text. */
export const textVon = (saetze: readonly Pick<Satz, 'text'>[]): string =>
  saetze.map(({ text }) => text).join(' ');

/**
 * Groups sentences into passages. `naehe` tells how alike a sentence and the next one are in meaning, from 0 to 1;
 * without it only silences count. None ends before a conjunction.
 */
export function gedankenBilden(
  saetze: readonly Satz[],
  naehe?: ((i: number) => number) | null,
  schwelle = GEDANKEN_AEHNLICH,
): Gedanke[] {
  const endgrund = ({ pauseDanach }: Satz, i: number): string => {
    const danach = saetze[i + 1];
    if (!danach) return 'Ende der Aufnahme';
    if (pauseDanach < SATZ_PAUSE || beginntMitBindewort(danach.text)) return '';
    const pause = `Pause ${pauseDanach.toFixed(2)} s`;
    if (!naehe) return pause;
    const gleich = naehe(i);
    return gleich >= schwelle ? '' : `${pause} · Ähnlichkeit ${gleich.toFixed(2)} unter ${schwelle}`;
  };
  const gedanken: Gedanke[] = [];
  let anfang = 0;
  saetze.forEach((satz, i) => {
    const grund = endgrund(satz, i);
    if (!grund) return;
    const eigene = saetze.slice(anfang, i + 1);
    gedanken.push({ saetze: eigene, von: eigene[0]!.von, bis: satz.bis, text: textVon(eigene), grund });
    anfang = i + 1;
  });
  return gedanken;
}
