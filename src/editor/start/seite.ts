import type { ComponentType } from 'react';
import type { RecentsEintrag } from '../../lib/einstellungen/typen.ts';
import type { Projektfilter, Projektfolge } from '../../lib/start/projektliste.ts';
import type { IconBild } from '../../ui/Icon.tsx';
import type { Kartentat } from './karten.ts';

export type Ansichtname = 'start' | 'projekte' | 'werkzeuge' | 'einstellungen';

/** What the start page remembers while it is shown. */
export interface Seitenstand {
  ansicht: Ansichtname;
  /** The choice of a format for a new project is open. */
  formatwahl: boolean;
  /** Format of a new project that nobody chose one for. */
  format: string;
  filter: Projektfilter;
  folge: Projektfolge;
  anordnung: 'kacheln' | 'liste';
  /** Path of the project that is being opened. */
  oeffnet: string | null;
}

/** What every view of the start page gets. */
export interface Seitenprops {
  stand: Seitenstand;
  setze: (felder: Partial<Seitenstand>) => void;
  /** The recent projects that match the search; null until the host has told them. */
  projekte: RecentsEintrag[] | null;
  /** Does something with a project and shows what went wrong. */
  tun: (tat: Kartentat, eintrag: RecentsEintrag) => void;
  oeffnen: (eintrag: RecentsEintrag) => void;
  /** Opens a project file of the user's choice. */
  onOpenDialog?: () => void;
}

/** One view of the start page with its entry in the rail. */
export interface Leisteneintrag {
  name: string;
  icon: IconBild;
  inhalt: ComponentType<Seitenprops>;
}
