import type { Linkart, Linkfortschritt, Linkgrund } from './typen.ts';

/** An import as the user sees it in the list. */
export interface Linkzeile {
  auftrag: string;
  /** Empty for an import whose beginning nobody saw. */
  url: string;
  art: Linkart;
  stand: Linkfortschritt['stand'];
  titel: string;
  text: string;
  /** Percent; null when nobody can tell. */
  anteil: number | null;
  tempo: string;
  rest: string;
  ziel: string;
  grundArt: Linkgrund | null;
}

const HOECHSTENS = 12;

const ANFANG: Omit<Linkzeile, 'auftrag'> = {
  url: '',
  art: 'video',
  stand: 'pruefen',
  titel: '',
  text: '',
  anteil: null,
  tempo: '',
  rest: '',
  ziel: '',
  grundArt: null,
};

/** Changes the row of an import; a new one comes first, and the oldest goes when there are many. */
export function zeileSetzen(
  zeilen: readonly Linkzeile[],
  auftrag: string,
  aendern: (alte: Linkzeile) => Partial<Linkzeile>,
): Linkzeile[] {
  const da = zeilen.some((zeile) => zeile.auftrag === auftrag);
  return (da ? zeilen : [{ ...ANFANG, auftrag }, ...zeilen])
    .slice(0, HOECHSTENS)
    .map((zeile) => (zeile.auftrag === auftrag ? { ...zeile, ...aendern(zeile) } : zeile));
}

/** What an event changes in its row. */
export function nachEreignis(ereignis: Linkfortschritt): (alte: Linkzeile) => Partial<Linkzeile> {
  const felder: Partial<Linkzeile> = ereignis;
  return (alte) => ({
    stand: ereignis.stand,
    titel: felder.titel || alte.titel,
    text: felder.text ?? '',
    anteil: felder.anteil ?? (ereignis.stand === 'laden' ? alte.anteil : null),
    tempo: felder.tempo ?? '',
    rest: felder.rest ?? '',
    ziel: felder.ziel || alte.ziel,
    grundArt: felder.grundArt ?? null,
  });
}

const LAUFEND: ReadonlySet<string> = new Set(['pruefen', 'kopfdaten', 'laden', 'fuegen']);

/** Whether an import still goes on. */
export const laeuftNoch = ({ stand }: Linkzeile): boolean => LAUFEND.has(stand);
