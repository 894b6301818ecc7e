import { type ComponentType, type LazyExoticComponent, lazy } from 'react';
import type { Arbeitsbereich } from '../lib/projekt/typen.ts';

type Flaeche = LazyExoticComponent<ComponentType>;

const Werkbank = lazy(() => import('./werkbank/Werkbank.tsx'));

/** What each work area shows. A new studio is a line here. */
export const FLAECHEN: Record<Arbeitsbereich, Flaeche> = {
  schnitt: Werkbank,
  farbe: lazy(() => import('./werkbank/FarbStudio.tsx')),
  audio: Werkbank,
  titel: Werkbank,
  regie: lazy(() => import('./regiebrett/RegieBoard.tsx')),
  shorts: lazy(() => import('./werkbank/ShortsStudio.tsx')),
};
