/**
 * Channels between the bridge script and the shell itself. The host's handlers never see them.
 * Dragging names the edges that move: none moves the whole window.
 */
export const SCHALE = {
  /** Request: nr of a list of files → their local paths. */
  pfade: 'schale:pfade',
  /** Notice: a key that the host acts on. */
  taste: 'schale:taste',
  /** Notice: the window's size or state has changed. */
  groesse: 'schale:groesse',
  /** Notice: the user drags the window by its title bar or an edge. */
  ziehen: 'schale:ziehen',
  /** Notice: a double click on the title bar. */
  maximieren: 'schale:maximieren',
  /** Notice: the page has sent so many blobs that the browser should free them. */
  blobs: 'schale:blobs',
  /** Notice: a message window stands and needs this height. */
  bereit: 'schale:bereit',
  /** Notice: the pressed button of a message window. */
  antwort: 'schale:antwort',
  /** Event: a dialog stands before the window, which takes no input meanwhile. */
  sperre: 'schale:sperre',
} as const;

const HOSTTASTEN = ['F11', 'F12', 'Strg+U', 'Strg+Umschalt+R'] as const;

/** A key on which the host acts; the page gets it too. */
export type Hosttaste = (typeof HOSTTASTEN)[number];

export const istHosttaste = (taste: unknown): taste is Hosttaste => HOSTTASTEN.some((name) => name === taste);

/** Name of the global through which the shell reaches the files that a page asks about. */
export const DATEIABLAGE = 'velmoDateien';
