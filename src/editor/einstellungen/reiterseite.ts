import type { Einstellungswerte } from '../../lib/einstellungen/typen.ts';
import type { Einstellungsstand } from '../programm/einstellungsstand.ts';

/** What every tab of the settings gets. */
export interface Reiterseite {
  /** The stored settings with what was changed here and isn't saved yet. */
  werte: Einstellungsstand;
  setze: (werte: Partial<Einstellungswerte>) => void;
  /** What was changed here; the tab may store it itself. */
  entwurf: Partial<Einstellungswerte>;
  /** Forgets the draft once a tab has stored it. */
  gespeichert: () => void;
}
