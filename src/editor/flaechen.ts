import { type ComponentType, type LazyExoticComponent, lazy } from 'react';
import type { Arbeitsbereich } from '../lib/projekt/typen.ts';

type Flaeche = LazyExoticComponent<ComponentType>;

const Werkbank = lazy(() => import('./werkbank/Werkbank.tsx'));

/**
 * The work areas that exist. One without a component here has no tab, no menu entry and no card,
 * so a new studio appears everywhere by one line.
 */
export const FLAECHEN: Partial<Record<Arbeitsbereich, Flaeche>> = {
  schnitt: Werkbank,
  audio: Werkbank,
};

export const flaecheGibtEs = (bereich: Arbeitsbereich): boolean => bereich in FLAECHEN;
