import type { Fenster, Schale } from '../schale/schale.ts';

/** What the handlers and services of the host share while the program runs. */
export interface Programm {
  schale: Schale;
  /** The editor window, asked anew each time: it comes and goes. */
  editor(): Fenster | null;
  /** Folders that the user picked in one of our dialogs since the start; small text files may be written there. */
  freigegeben: Set<string>;
  /** Ends or restarts only after the question about unsaved changes. */
  neuStarten(): Promise<boolean>;
}
