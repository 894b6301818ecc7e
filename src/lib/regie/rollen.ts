import type { Planrolle } from '../projekt/plantypen.ts';

/** Headings of a cut plan's sections. */
export const ROLLEN_TITEL: Record<Planrolle, string> = {
  hook: 'Hook',
  kern: 'Kern',
  beleg: 'Beleg',
  abschluss: 'Abschluss',
};

/** Colours of the clips in a timeline that comes from a plan. */
export const ROLLEN_FARBE: Record<Planrolle, string> = {
  hook: '#e0913a',
  kern: '#c8c8ce',
  beleg: '#5a5a63',
  abschluss: '#8c8c95',
};
