import type { TextStil } from '../projekt/stile.ts';
import { zahlOder } from './stil.ts';

/** Id that stands for "no animator". */
export const KEIN_ANIMATOR = 'aus';

/** How a title builds itself up when its clip begins, one character, word or line after another. */
export interface TextAnimator {
  id: string;
  name: string;
  hinweis: string;
  einheit: 'zeichen' | 'wort' | 'zeile';
  /** How a unit enters. */
  art: 'blende' | 'zoom' | 'auf' | 'ab' | 'links' | 'rechts' | 'kippen' | 'tippen';
  /** Seconds from the start of one unit to that of the next. */
  staffel: number;
  /** Seconds that a unit takes to arrive. */
  dauer: number;
  /** Curve of the movement, as in CSS `cubic-bezier`. */
  kurve?: [x1: number, y1: number, x2: number, y2: number];
  /** Which units come first; from the front where it is missing. */
  reihe?: 'vorne' | 'hinten' | 'mitte' | 'zufall';
}

export const TEXT_ANIMATOREN: readonly TextAnimator[] = [
  {
    id: 'aus',
    name: 'Keiner',
    hinweis: 'Der Text erscheint als Ganzes.',
    einheit: 'zeichen',
    art: 'blende',
    staffel: 0,
    dauer: 0,
  },
  {
    id: 'wortPopp',
    name: 'Wort für Wort poppen',
    hinweis: 'Jedes Wort springt einzeln herein. Der Standardgriff für Hooks in Shorts.',
    einheit: 'wort',
    art: 'zoom',
    staffel: 0.09,
    dauer: 0.34,
    kurve: [0.2, 1.7, 0.4, 1],
  },
  {
    id: 'wortAuf',
    name: 'Wort für Wort von unten',
    hinweis: 'Wörter steigen nacheinander auf. Ruhiger als Poppen.',
    einheit: 'wort',
    art: 'auf',
    staffel: 0.07,
    dauer: 0.38,
    kurve: [0.2, 0.9, 0.25, 1],
  },
  {
    id: 'zeichenAuf',
    name: 'Zeichen für Zeichen von unten',
    hinweis: 'Feiner als wortweise – gut für kurze Titel.',
    einheit: 'zeichen',
    art: 'auf',
    staffel: 0.022,
    dauer: 0.3,
    kurve: [0.2, 0.9, 0.25, 1],
  },
  {
    id: 'zeichenBlende',
    name: 'Zeichen für Zeichen einblenden',
    hinweis: 'Nur die Deckkraft. Die unauffälligste Variante.',
    einheit: 'zeichen',
    art: 'blende',
    staffel: 0.018,
    dauer: 0.35,
  },
  {
    id: 'tippen',
    name: 'Tippen',
    hinweis: 'Zeichen erscheinen hart nacheinander, wie auf einer Tastatur.',
    einheit: 'zeichen',
    art: 'tippen',
    staffel: 0.045,
    dauer: 0.001,
  },
  {
    id: 'zeichenKippen',
    name: 'Zeichen kippen herein',
    hinweis: 'Buchstaben kippen aus der Waagerechten hoch.',
    einheit: 'zeichen',
    art: 'kippen',
    staffel: 0.025,
    dauer: 0.42,
    kurve: [0.2, 1.4, 0.4, 1],
  },
  {
    id: 'zeichenVonRechts',
    name: 'Zeichen von rechts',
    hinweis: 'Buchstaben schieben sich von rechts ein.',
    einheit: 'zeichen',
    art: 'rechts',
    staffel: 0.02,
    dauer: 0.34,
    kurve: [0.25, 1, 0.3, 1],
  },
  {
    id: 'zeileAuf',
    name: 'Zeile für Zeile',
    hinweis: 'Mehrzeilige Titel bauen sich Zeile um Zeile auf.',
    einheit: 'zeile',
    art: 'auf',
    staffel: 0.14,
    dauer: 0.44,
    kurve: [0.2, 0.9, 0.25, 1],
  },
  {
    id: 'wortZufall',
    name: 'Wörter in zufälliger Reihenfolge',
    hinweis: 'Wie „Wort für Wort poppen", nur nicht der Reihe nach.',
    einheit: 'wort',
    art: 'zoom',
    staffel: 0.08,
    dauer: 0.36,
    kurve: [0.2, 1.6, 0.4, 1],
    reihe: 'zufall',
  },
  {
    id: 'wortMitte',
    name: 'Von der Mitte nach außen',
    hinweis: 'Baut den Satz von innen nach außen auf.',
    einheit: 'wort',
    art: 'zoom',
    staffel: 0.08,
    dauer: 0.36,
    kurve: [0.2, 1.6, 0.4, 1],
    reihe: 'mitte',
  },
];

/** The row of an id; null for none, for "aus" and for an id that no row has. */
export const animatorNach = (id: string | undefined): TextAnimator | null =>
  id === KEIN_ANIMATOR ? null : (TEXT_ANIMATOREN.find((zeile) => zeile.id === id) ?? null);

/** The animator of a title with the times that its style sets. */
export function animatorVon(stil: Partial<TextStil>): TextAnimator | null {
  const zeile = animatorNach(stil.animator);
  return (
    zeile && {
      ...zeile,
      staffel: zahlOder(stil.animatorStaffel, zeile.staffel),
      dauer: zahlOder(stil.animatorDauer, zeile.dauer),
    }
  );
}

/** Whether a title looks different from frame to frame by itself: it builds up or follows spoken words. */
export function textAnimiert(stil: Partial<TextStil> | undefined): boolean {
  if (!stil) return false;
  return Boolean((stil.animator && stil.animator !== KEIN_ANIMATOR) || stil.worte?.length);
}
