import type { Fenster, Schale } from './schale/schale.ts';

/** What the handlers and services of the host share while the program runs. */
export interface Programm {
  schale: Schale;
  /** The editor window, asked anew each time: it comes and goes. */
  editor(): Fenster | null;
  /** Folders that the user picked in one of our dialogs since the start; small text files may be written there. */
  freigegeben: Set<string>;
  /** Ends or restarts only after the question about unsaved changes. */
  neuStarten(): Promise<boolean>;
  /**
   * Saves what is open before an update, and asks the user where that can't be done; also about running exports when
   * the program `endet` with it. False keeps everything as it is.
   */
  darfEinspielen(endet: boolean): Promise<boolean>;
  /** Ends the program for an update that `darfEinspielen` has allowed, and starts what is there then with `neu`. */
  weichen(neu: boolean): Promise<void>;
}
