import { House, LayoutGrid, Settings, WandSparkles } from 'lucide-react';
import { SEITEN } from '../seiten.ts';
import { Projekteansicht } from './Projekteansicht.tsx';
import { Startansicht } from './Startansicht.tsx';
import type { Ansichtname, Leisteneintrag } from './seite.ts';
import { Werkzeugansicht } from './Werkzeugansicht.tsx';

/** The views of the start page in the order of the rail. One without a line here has no entry. */
export const ANSICHTEN: Partial<Record<Ansichtname, Leisteneintrag>> = {
  start: { name: 'Start', icon: House, inhalt: Startansicht },
  projekte: { name: 'Projekte', icon: LayoutGrid, inhalt: Projekteansicht },
  werkzeuge: { name: 'Werkzeuge', icon: WandSparkles, inhalt: Werkzeugansicht },
  einstellungen: { name: 'Einstellungen', icon: Settings, inhalt: SEITEN.einstellungen },
};
