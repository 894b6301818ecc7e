/** How large the monitor shows the frame: fitted into its place, or in screen points for one pixel of the frame. */
export type Monitorzoom = 'fit' | number;

const SCHLUESSEL = 'velmo.monzoom';

/** The zoom of the last run. */
export function zoomLesen(): Monitorzoom {
  try {
    const zahl = Number.parseFloat(localStorage.getItem(SCHLUESSEL) ?? '');
    return zahl > 0 ? zahl : 'fit';
  } catch {
    return 'fit';
  }
}

/** Keeps the zoom for the next run. Without storage it lasts as long as the panel. */
export function zoomMerken(zoom: Monitorzoom): void {
  try {
    localStorage.setItem(SCHLUESSEL, String(zoom));
  } catch {}
}
