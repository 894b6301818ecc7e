import type { Arbeitsbereich } from '../lib/projekt/typen.ts';

/**
 * The work areas that exist; `flaechen.ts` has what each one shows. One without a name here has no tab, menu entry,
 * card or button. Whoever is part of an area can ask only here.
 */
export const VORHANDENE_BEREICHE = [
  'schnitt',
  'farbe',
  'audio',
  'regie',
  'shorts',
] as const satisfies readonly Arbeitsbereich[];

/** Whether a work area exists yet. */
export const flaecheGibtEs = (bereich: Arbeitsbereich): boolean =>
  (VORHANDENE_BEREICHE as readonly Arbeitsbereich[]).includes(bereich);
