/*
 * Offers a few sliders that each read and write one number of a full grade, and tells when a grade
 * holds more than they can show. A slider gets the complete values and returns just the top-level
 * field it changes, which the caller has to merge into the step. The check goes through the finer
 * tools one after another and names the first that is in use.
 */
import type { GradeWerte } from '../projekt/farbtypen.ts';
import type { Clip } from '../projekt/typen.ts';
import { hdrLeer, hslNeutral, mischerWirkt } from './aktiv.ts';
import { gradeVoll, type VolleGradeWerte } from './gradewerte.ts';

/** The colour sliders for everybody: each changes one value of a clip's first correction step. */

export interface Einfachregler {
  id: string;
  name: string;
  hilfe: string;
  /**
   * Where the slider changes nothing: 0 for what is added, 1 for what multiplies.
   */
  neutral: number;
  min: number;
  max: number;
  schritt: number;
  lesen(werte: VolleGradeWerte): number;
  /** The fields to write for a value. */
  schreiben(werte: VolleGradeWerte, wert: number): Partial<VolleGradeWerte>;
}

export const EINFACH_REGLER: readonly Einfachregler[] = [
  {
    id: 'helligkeit',
    name: 'Helligkeit',
    hilfe: 'Hebt oder senkt das ganze Bild. Für „zu dunkel" oder „zu hell".',
    neutral: 0,
    min: -0.5,
    max: 0.5,
    schritt: 0.005,
    lesen: ({ offset }) => offset.m,
    // Replaces the master value alone; a shift of single channels in the same wheel survives.
    schreiben: ({ offset }, m) => ({ offset: { ...offset, m } }),
  },
  {
    id: 'waerme',
    name: 'Wärme',
    hilfe: 'Nach rechts wird das Bild wärmer (gelblich), nach links kühler (bläulich).',
    neutral: 0,
    min: -1,
    max: 1,
    schritt: 0.01,
    lesen: ({ primaer }) => primaer.temp,
    // Warmth and contrast live in the same object. Without the copy, moving one slider would drop
    // the other one's value.
    schreiben: ({ primaer }, temp) => ({ primaer: { ...primaer, temp } }),
  },
  {
    id: 'kontrast',
    name: 'Kontrast',
    hilfe: 'Mehr Kontrast heißt dunklere Schatten und hellere Lichter.',
    neutral: 1,
    min: 0.5,
    max: 1.8,
    schritt: 0.01,
    lesen: ({ primaer }) => primaer.kontrast,
    schreiben: ({ primaer }, kontrast) => ({ primaer: { ...primaer, kontrast } }),
  },
  {
    id: 'sat',
    name: 'Farbintensität',
    hilfe: 'Wie kräftig die Farben sind. Ganz links wird das Bild schwarzweiß.',
    neutral: 1,
    min: 0,
    max: 2,
    schritt: 0.01,
    lesen: ({ sat }) => sat,
    schreiben: (_, sat) => ({ sat }),
  },
];

const KURVEN = ['m', 'r', 'g', 'b'] as const;

/** What in a step the simple sliders can't tell; null when they tell all of it. */
function verborgenes(grade: GradeWerte | null | undefined): string | null {
  const { kurven, hsl, qualifier, fenster, hdr, lift, gamma, gain, mischer } = gradeVoll(grade);
  const gebogen = KURVEN.some((kanal) => {
    // An empty curve counts as one that starts at 0, 0. More than two points count as bent, even
    // if they all lie on the straight line.
    const [[x, y] = [0, 0], ...weitere] = kurven[kanal];
    return weitere.length > 1 || x !== 0 || y !== 0;
  });
  // The order matters when several tools are in use: a step with curves and a window is reported
  // as curves.
  if (gebogen) return 'Kurven';
  if (!Object.values(hsl).every(hslNeutral)) return 'HSL-Kurven';
  if (qualifier.an) return 'Farbauswahl (Qualifier)';
  if (fenster?.an) return 'Fenster-Maske';
  if (!hdrLeer(hdr)) return 'HDR-Zonen';
  // All values of the three wheels are put in one list; a single one that isn't 0 is enough.
  if ([lift, gamma, gain].flatMap(Object.values).some((wert) => wert !== 0)) return 'Farbräder';
  return mischerWirkt({ mischer, mono: false }) ? 'Kanalmischer' : null;
}

/** Whether the simple sliders can show a clip's first correction step, and if not, why. */
export function einfachDarstellbar({
  grade,
}: Pick<Clip, 'grade'>): { ok: true } | { ok: false; grund: string } {
  // The reason doubles as the answer: null means that nothing is hidden.
  const grund = verborgenes(grade);
  return grund ? { ok: false, grund } : { ok: true };
}
