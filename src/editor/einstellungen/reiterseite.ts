import type { Einstellungswerte } from '../../lib/einstellungen/typen.ts';
import type { Einstellungsstand } from '../programm/einstellungsstand.ts';

/** What every tab of the settings gets. */
export interface Reiterseite {
  werte: Einstellungsstand;
  /** Stores these at once. */
  setze: (werte: Partial<Einstellungswerte>) => void;
}
