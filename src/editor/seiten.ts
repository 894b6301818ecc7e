import { lazy } from 'react';

/** Pages that the start page shows and other panels bring. */
export const SEITEN = {
  einstellungen: lazy(() => import('./einstellungen/EinstellungenSeite.tsx')),
  katalog: lazy(() => import('./handbuch/WerkzeugSeite.tsx')),
  handbuch: lazy(() => import('./handbuch/TutorialSeite.tsx')),
};
