import { istDatensatz } from '../datensatz.ts';
import type { TextStil } from '../projekt/stile.ts';

/** The groups of the text templates in display order; the last one holds the user's own. */
export const VORLAGEN_GRUPPEN = [
  'Untertitel',
  'Überschriften',
  'Effekte',
  'Hooks',
  'Bauchbinden',
  'Angebote',
  'Eigene',
] as const;

export type Vorlagengruppe = (typeof VORLAGEN_GRUPPEN)[number];

/** The look of a title, independent of the frame size. */
export interface Textvorlage {
  id: string;
  name: string;
  gruppe: Vorlagengruppe;
  /** Text shown while the user has given none. */
  platzhalter: string;
  /** Font size as a share of the frame's shorter edge. */
  groesse: number;
  wofuer: string;
  /** Shorter edge of the frame that the lengths in `stil` are meant for; without it they stay as they are. */
  kante?: number;
  stil: Omit<TextStil, 'content' | 'size'>;
}

/** Fields of a title's look that are pixels of its frame. */
const LAENGEN = ['outlineWidth', 'boxRadius', 'tracking'] as const;

/** The lengths of a title's look for a frame that is larger by a factor. */
export function laengenMal(stil: Partial<TextStil>, faktor: number): Partial<TextStil> {
  const felder = LAENGEN.filter((feld) => stil[feld] !== undefined);
  return Object.fromEntries(felder.map((feld) => [feld, Math.round(10 * stil[feld]! * faktor) / 10]));
}

/** Length of a frame's shorter edge in pixels. */
export function kurzeKante(breite: number, hoehe: number): number {
  return Math.max(1, Math.min(breite, hoehe));
}

/** The text style that a template has in a frame. */
export function vorlageStil(
  { stil, groesse, kante, platzhalter }: Textvorlage,
  breite: number,
  hoehe: number,
  text?: string,
): TextStil {
  const kurz = kurzeKante(breite, hoehe);
  return {
    ...stil,
    ...laengenMal(stil, kante ? kurz / kante : 1),
    size: Math.round(groesse * kurz),
    content: text ?? platzhalter,
  };
}

/** A template of the user made from the look of a title; its text and word times stay behind. */
export function vorlageAusStil(
  id: string,
  name: string,
  stil: TextStil,
  breite: number,
  hoehe: number,
  gruppe: Vorlagengruppe = 'Eigene',
): Textvorlage {
  const { content: _text, size, worte: _worte, ...aussehen } = stil;
  return {
    id,
    name,
    gruppe,
    platzhalter: 'Dein Text',
    groesse: Math.round(((size || 64) / kurzeKante(breite, hoehe)) * 10_000) / 10_000,
    wofuer: 'Eigene Vorlage',
    kante: kurzeKante(breite, hoehe),
    stil: { autoUmbruch: true, ...aussehen },
  };
}

/** The templates of a list that someone else keeps; what is none of ours stays out. */
export function textvorlagenAus(liste: readonly unknown[]): Textvorlage[] {
  return liste
    .filter(
      (wert): wert is Textvorlage =>
        istDatensatz(wert) &&
        [wert.id, wert.name, wert.platzhalter].every((feld) => typeof feld === 'string') &&
        typeof wert.groesse === 'number' &&
        istDatensatz(wert.stil),
    )
    .map((vorlage) => ({ ...vorlage, gruppe: 'Eigene' }));
}
