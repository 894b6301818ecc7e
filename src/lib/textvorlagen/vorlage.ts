import type { TextStil } from '../projekt/stile.ts';

/** The look of a title, independent of the frame size. */
export interface Textvorlage {
  id: string;
  name: string;
  gruppe: string;
  /** Text shown while the user has given none. */
  platzhalter: string;
  /** Font size as a share of the frame's shorter edge. */
  groesse: number;
  wofuer: string;
  stil: Omit<TextStil, 'content' | 'size'>;
}

/** Length of a frame's shorter edge in pixels. */
export function kurzeKante(breite: number, hoehe: number): number {
  return Math.max(1, Math.min(breite, hoehe));
}

/** The text style that a template has in a frame. */
export function vorlageStil(vorlage: Textvorlage, breite: number, hoehe: number, text?: string): TextStil {
  return {
    ...vorlage.stil,
    size: Math.round(vorlage.groesse * kurzeKante(breite, hoehe)),
    content: text ?? vorlage.platzhalter,
  };
}

/** A template of the user made from the look of a title; its text and word times stay behind. */
export function vorlageAusStil(
  id: string,
  name: string,
  stil: TextStil,
  breite: number,
  hoehe: number,
  gruppe = 'Eigene',
): Textvorlage {
  const { content: _text, size, worte: _worte, ...aussehen } = stil;
  return {
    id,
    name,
    gruppe,
    platzhalter: 'Dein Text',
    groesse: Math.round(((size || 64) / kurzeKante(breite, hoehe)) * 10_000) / 10_000,
    wofuer: 'Eigene Vorlage',
    stil: { autoUmbruch: true, ...aussehen },
  };
}
