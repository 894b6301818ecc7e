import type { VolleGradeWerte } from '../../../lib/farbe/gradewerte.ts';
import type { Clip } from '../../../lib/projekt/typen.ts';

/** The correction step that the tabs change, and how they write into it. */
export interface Knotenblick {
  clip: Clip;
  /** 0 for the clip's own grade. */
  nummer: number;
  werte: VolleGradeWerte;
  setze: (felder: Partial<VolleGradeWerte>) => void;
}

/** Numbers as the user sees them: from 01 on. */
export const knotenNummer = (nummer: number): string => String(nummer + 1).padStart(2, '0');

/** The tabs of the professional view in their order. */
export const FARB_REITER = [
  ['primaer', 'Primär'],
  ['hdr', 'HDR'],
  ['kurven', 'Kurven'],
  ['hsl', 'HSL'],
  ['slice', 'ColorSlice'],
  ['qualifier', 'Qualifier'],
  ['fenster', 'Fenster'],
  ['schaerfe', 'Schärfe'],
  ['mischer', 'Mischer'],
  ['looks', 'Looks'],
] as const;

export type Farbreiter = (typeof FARB_REITER)[number][0];
