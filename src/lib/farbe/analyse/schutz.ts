import type { GradeWerte } from '../../projekt/farbtypen.ts';
import type { Farbe } from '../farbe.ts';
import { gradeFunktion, staerkeAnwenden } from '../kette.ts';

/** How far a protected colour may move: the root of the mean square over its channels. */
const SCHUTZ_GRENZE = 0.02;
/** Halvings by which the strength is found. */
const SCHRITTE = 24;

/** What protected colours have done to a correction. */
export interface Schutzbericht {
  gedrosselt: boolean;
  /** Share of the correction that remains. */
  anteil: number;
  text: string;
}

function verschiebung(werte: GradeWerte, farben: readonly Farbe[]): number {
  const korrigiert = gradeFunktion(werte);
  const weiten = farben.map((farbe) => {
    const neu = korrigiert(...farbe);
    return Math.sqrt(farbe.reduce((summe, wert, k) => summe + (neu[k]! - wert) ** 2, 0) / 3);
  });
  return Math.max(...weiten);
}

/** Weakens a correction until it leaves the protected colours as they are. */
export function farbenSchuetzen<T extends GradeWerte>(
  werte: T,
  farben: readonly Farbe[],
): { werte: T; bericht: Schutzbericht } {
  if (!farben.length)
    return { werte, bericht: { gedrosselt: false, anteil: 1, text: 'Keine Farbe geschützt.' } };
  const geschuetzt = `${farben.length} Farbe(n) geschützt`;
  if (verschiebung(werte, farben) <= SCHUTZ_GRENZE) {
    const text = `${geschuetzt} — die Korrektur verschiebt sie ohnehin nicht merklich (unter ${100 * SCHUTZ_GRENZE} %).`;
    return { werte, bericht: { gedrosselt: false, anteil: 1, text } };
  }
  let [anteil, zuViel] = [0, 1];
  for (let i = 0; i < SCHRITTE; i++) {
    const mitte = (anteil + zuViel) / 2;
    if (verschiebung(staerkeAnwenden(werte, mitte), farben) <= SCHUTZ_GRENZE) anteil = mitte;
    else zuViel = mitte;
  }
  const text = `${geschuetzt}: die Korrektur würde sie zu stark verschieben und wirkt deshalb nur zu ${(100 * anteil).toFixed(0)} %.`;
  return { werte: staerkeAnwenden(werte, anteil) as T, bericht: { gedrosselt: true, anteil, text } };
}
