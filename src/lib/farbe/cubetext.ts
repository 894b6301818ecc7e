import type { GradeWerte } from '../projekt/farbtypen.ts';
import type { Filterwerte } from '../projekt/typen.ts';
import { gradeVoll } from './gradewerte.ts';
import { gradeKette } from './kette.ts';
import { istUnscharf } from './unschaerfe.ts';
import { baueWuerfel, punkteJeAchse, WUERFEL_N } from './wuerfel.ts';

/** Digits after the point. */
const STELLEN = 6;

/** A value as the file has it: correctly rounded, and never "-0.000000". */
function zahl(wert: number): string {
  const text = wert.toFixed(STELLEN);
  return text === '-0.000000' ? '0.000000' : text;
}

/** A colour cube as the text of a `.cube` file. */
export function wuerfelTextAus(wuerfel: Float32Array, n = punkteJeAchse(wuerfel)): string {
  const zeilen = ['TITLE "Velmo"', `LUT_3D_SIZE ${n}`, 'DOMAIN_MIN 0 0 0', 'DOMAIN_MAX 1 1 1'];
  for (let i = 0; i < wuerfel.length; i += 3)
    zeilen.push(`${zahl(wuerfel[i]!)} ${zahl(wuerfel[i + 1]!)} ${zahl(wuerfel[i + 2]!)}`);
  return `${zeilen.join('\n')}\n`;
}

/** One or several correction steps as the text of a `.cube` file. */
export function wuerfelText(kette: GradeWerte | readonly GradeWerte[], n = WUERFEL_N): string {
  return wuerfelTextAus(baueWuerfel(kette, n), n);
}

/** What a filter does that such a file can't hold: it only knows colours, not where they are. */
export function wuerfelOhne(filter: Filterwerte): string[] {
  const kette = gradeKette(filter).map(gradeVoll);
  return [
    filter.farbe && 'Grundkorrektur',
    kette.some(({ fenster }) => fenster?.an) && 'Fenster',
    kette.some(istUnscharf) && 'Schärfe und Unschärfe',
  ].filter((teil) => typeof teil === 'string');
}
