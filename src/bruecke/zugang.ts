import type { Velmo } from './velmo.ts';

declare global {
  interface Window {
    velmo?: Velmo;
  }
}

/** The bridge to the host; missing when the page runs in a plain browser. */
export const velmo: Velmo | undefined = globalThis.window?.velmo;
export const hatBruecke = velmo !== undefined;
