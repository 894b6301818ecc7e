import { ZOOM_MAX, ZOOM_MIN } from './masse.ts';

/** The stretch of the timeline that is drawn, in seconds: what is visible and a margin on both sides. */
export interface Sichtfenster {
  von: number;
  bis: number;
}

/** How the lanes lie under the panel's window. */
export interface Blick {
  /** Pixels per second. */
  zoom: number;
  scrollLeft: number;
  /** Visible width of the lanes in pixels. */
  breite: number;
}

/** A time that must stay at its place in the panel while the zoom changes. */
export interface Zoomanker {
  zeit: number;
  /** Pixels from the left edge of the visible lanes. */
  xImFenster: number;
}

/** Room left of a fitted range, in pixels. */
const EINPASS_RAND = 20;

const begrenzt = (wert: number, von: number, bis: number) => Math.min(bis, Math.max(von, wert));

export function zoomBegrenzen(zoom: number): number {
  return begrenzt(zoom, ZOOM_MIN, ZOOM_MAX);
}

const rand = (breite: number) => Math.max(240, breite);

/** What is to be drawn around the visible part. */
export function sichtfenster({ zoom, scrollLeft, breite }: Blick): Sichtfenster {
  return {
    von: Math.max(0, (scrollLeft - rand(breite)) / zoom),
    bis: (scrollLeft + breite + rand(breite)) / zoom,
  };
}

/** Whether what was drawn still serves: drawing anew pays only after half a margin. */
export function fensterGenuegt(alt: Sichtfenster, neu: Sichtfenster, { zoom, breite }: Blick): boolean {
  const weite = rand(breite) / zoom / 2;
  return Math.abs(neu.von - alt.von) < weite && Math.abs(neu.bis - alt.bis) < weite;
}

/**
 * The fixed point of a zoom: under the pointer if it lies over the lanes, else the playhead if it can be seen,
 * else the middle. `letzter` is the one of the zoom before.
 */
export function zoomAnker(
  { zoom, scrollLeft, breite }: Blick,
  abspielkopf: number,
  zeigerX?: number,
  letzter?: Zoomanker | null,
): Zoomanker {
  const drin = (x: number | undefined): x is number => x !== undefined && x >= 0 && x <= breite;
  const kopfX = abspielkopf * zoom - scrollLeft;
  const xImFenster = drin(zeigerX) ? zeigerX : drin(kopfX) ? kopfX : breite / 2;
  const zeit = (scrollLeft + xImFenster) / zoom;
  // Scroll positions are whole pixels. Over many turns of the wheel their rounding would carry the picture away.
  const steht = letzter?.xImFenster === xImFenster && Math.abs(letzter.zeit - zeit) * zoom < 1;
  return steht ? letzter : { zeit, xImFenster };
}

/** Scroll position that puts the anchor in its place, as far as the lanes reach. */
export function scrollFuerAnker({ zeit, xImFenster }: Zoomanker, zoom: number, groesster: number): number {
  return begrenzt(zeit * zoom - xImFenster, 0, Math.max(0, groesster));
}

/** Zoom at which a range fills the visible lanes, and the anchor that puts its start to their left edge. */
export function einpassung(von: number, bis: number, breite: number): { zoom: number; anker: Zoomanker } {
  const zoom = zoomBegrenzen((breite - 2 * EINPASS_RAND) / Math.max(0.08, bis - von));
  return { zoom, anker: { zeit: Math.max(0, von), xImFenster: EINPASS_RAND } };
}

/** How much one turn of the wheel zooms. The many small steps of two fingers on a touchpad count in part. */
export function radFaktor(deltaY: number): number {
  return 1.15 ** begrenzt(-deltaY / 20, -1, 1);
}
