/** How the tiles of text templates show them. */
export type Vorlagenansicht = 'kacheln' | 'imBild';

/**
 * Reading and writing share this key; changing it drops the remembered choice.
 */
const SCHLUESSEL = 'velmo.textvorlagen.ansicht';

/**
 * Anything but "imBild" gives the tiles, including a missing or unknown value and storage that
 * throws.
 */
export function vorlagenansichtLesen(): Vorlagenansicht {
  try {
    return localStorage.getItem(SCHLUESSEL) === 'imBild' ? 'imBild' : 'kacheln';
  } catch {
    return 'kacheln';
  }
}

/**
 * If storage is blocked or full, the choice is silently not kept.
 */
export function vorlagenansichtMerken(ansicht: Vorlagenansicht): void {
  try {
    localStorage.setItem(SCHLUESSEL, ansicht);
  } catch {}
}
