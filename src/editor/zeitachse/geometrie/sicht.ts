import { begrenzt } from '../../../lib/begrenzt.ts';
import type { Sekunden } from '../../../lib/sekunden.ts';
import { kleinsterZoom, ZOOM_MAX } from '../../../lib/zeitachse/masse.ts';

/** The stretch of the timeline that is drawn, in seconds: what is visible and a margin on both sides. */
export interface Sichtfenster {
  von: Sekunden<'film'>;
  bis: Sekunden<'film'>;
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

/** A zoom that the panel can show; `ende` is that of the timeline. */
export function zoomBegrenzen(zoom: number, ende: number): number {
  return begrenzt(zoom, kleinsterZoom(ende), ZOOM_MAX);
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
export function zoomFuerSpanne(von: number, bis: number, breite: number): { zoom: number; anker: Zoomanker } {
  const zoom = zoomBegrenzen((breite - 2 * EINPASS_RAND) / Math.max(0.08, bis - von), bis);
  return { zoom, anker: { zeit: Math.max(0, von), xImFenster: EINPASS_RAND } };
}

/** How much one turn of the wheel zooms. The many small steps of two fingers on a touchpad count in part. */
export function radFaktor(deltaY: number): number {
  return 1.15 ** begrenzt(-deltaY / 20, -1, 1);
}

/** Pixels from an edge of the view within which a drag scrolls. */
const RANDZONE = 20;
const GROESSTER_SCHUB = 24;

/**
 * Pixels that the view scrolls in one frame while a drag is held at `x`, between its edges 0 and `weite`. A hand
 * that pressed there must first move, so that no click scrolls.
 */
export function randSchub(x: number, druckX: number, weite: number): number {
  if (Math.abs(x - druckX) < RANDZONE) return 0;
  const tiefe = Math.min(0, x - RANDZONE) + Math.max(0, x - weite + RANDZONE);
  return begrenzt(tiefe / 2, -GROESSTER_SCHUB, GROESSTER_SCHUB);
}

/** Share of the view that stays behind the playhead when the page turns. */
const SEITENRAND = 0.1;

/**
 * Scroll position after the playhead went from one time to another; null where it can stay. A playing film turns
 * the page only for those who were watching the playhead, a jump always does.
 */
export function seiteZeigen(
  { zoom, scrollLeft, breite }: Blick,
  von: number,
  nach: number,
  sprung: boolean,
): number | null {
  const zuSehen = (zeit: number) => zeit * zoom >= scrollLeft && zeit * zoom <= scrollLeft + breite;
  if (zuSehen(nach) || !(sprung || zuSehen(von))) return null;
  return Math.max(0, nach * zoom - breite * (nach > von ? SEITENRAND : 1 - SEITENRAND));
}
