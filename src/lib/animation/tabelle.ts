/*
 * Holds the catalogue of clip animations as plain data and finds a row by side and id. Rows for
 * the two ends of a clip give a pose, which animAnteil in stand.ts eases to rest; rows for the
 * whole length give a swinging motion or a slow zoom, which kombiBewegung evaluates. A clip's
 * record names its rows by id, so an id that is renamed here no longer matches stored records, and
 * their animation drops out without an error.
 */
import { KEINE_ANIMATION } from './standard.ts';

/** The groups of the animations in display order. */
export const ANIM_GRUPPEN = ['Einfach', 'Bewegung', 'Zoom', 'Drehung'] as const;

/** What an animation does for: the clip's start, its end, or its whole length. */
export type Animationsseite = 'ein' | 'aus' | 'kombo';

/** A motion that runs on for a clip's whole length; `freq` in Hz. */
export interface Periode {
  /**
   * Each kind needs its formula in PERIODEN of stand.ts, whose Record type won't compile without
   * it. At time 0 schweben, puls and kippeln are at rest, but wackeln and kreisen start off
   * centre, because their cosine is 1 there.
   */
  art: 'wackeln' | 'schweben' | 'kreisen' | 'puls' | 'kippeln' | 'zoomrein' | 'zoomraus';
  /**
   * The unit depends on the kind: shares of the frame or cell for wackeln, schweben and kreisen, a
   * change of the size factor for puls and the zooms, degrees for kippeln. A puls of 0.05 swings
   * between 0.95 and 1.05.
   */
  amp: number;
  /**
   * The two slow zooms have 0 here: they follow the share of the clip that is over and ignore the
   * phase.
   */
  freq: number;
}

/**
 * One animation. Those of the start and the end hold the pose that the clip comes from or goes to: opacity,
 * offset in shares of the frame or cell, size factor, degrees. What is missing stays at rest.
 */
export interface Animationszeile {
  /**
   * Decides which fields count: animStand reads the pose fields from rows of the two ends, and
   * periode from a kombo row.
   */
  seite: Animationsseite;
  /**
   * Unique only within its side: links, for one, exists for the start and for the end.
   */
  id: string;
  /**
   * The same id may be named differently on each side: blenden is "Einblenden" at the start and
   * "Ausblenden" at the end.
   */
  name: string;
  gruppe: (typeof ANIM_GRUPPEN)[number];
  /**
   * 0 is a real value and only undefined means rest, so a test for truthiness in animAnteil would
   * lose the fades.
   */
  alpha0?: number;
  /**
   * Negative is left on both sides: the start comes from there, the end goes there. The weitlinks
   * rows lie more than a full width away and set no alpha0, so they stay opaque.
   */
  dx0?: number;
  /**
   * Positive is down. So hoch has 0.25 at the start, rising from below, and -0.25 at the end,
   * leaving upwards.
   */
  dy0?: number;
  /**
   * On the way to rest a value above 1 shrinks and one below 1 grows. From 1.4, half the time
   * leads to 1.4 - 0.4 × 0.875 = 1.05.
   */
  skal0?: number;
  /**
   * Whole turns count: rolle begins upright at 360 and still rolls once round on its way to 0.
   */
  dreh0?: number;
  /**
   * Where it is missing, as in the kombo row "keine", kombiBewegung returns the neutral pose.
   */
  periode?: Periode;
}

/** Every clip animation, in display order. */
export const ANIMATIONEN: readonly Animationszeile[] = [
  { seite: 'ein', id: 'keine', name: 'Ohne', gruppe: 'Einfach' },
  { seite: 'ein', id: 'blenden', name: 'Einblenden', gruppe: 'Einfach', alpha0: 0 },
  { seite: 'ein', id: 'sanft', name: 'Sanft', gruppe: 'Einfach', alpha0: 0, skal0: 1.08 },
  { seite: 'ein', id: 'minizoom', name: 'Minizoom', gruppe: 'Einfach', alpha0: 0, skal0: 0.9 },
  { seite: 'ein', id: 'links', name: 'Von links', gruppe: 'Bewegung', alpha0: 0, dx0: -0.35 },
  { seite: 'ein', id: 'rechts', name: 'Von rechts', gruppe: 'Bewegung', alpha0: 0, dx0: 0.35 },
  { seite: 'ein', id: 'hoch', name: 'Von unten', gruppe: 'Bewegung', alpha0: 0, dy0: 0.25 },
  { seite: 'ein', id: 'runter', name: 'Von oben', gruppe: 'Bewegung', alpha0: 0, dy0: -0.25 },
  { seite: 'ein', id: 'weitlinks', name: 'Weit von links', gruppe: 'Bewegung', dx0: -1.1 },
  { seite: 'ein', id: 'weitrechts', name: 'Weit von rechts', gruppe: 'Bewegung', dx0: 1.1 },
  { seite: 'ein', id: 'fallen', name: 'Fallen', gruppe: 'Bewegung', alpha0: 0, dy0: -0.5, dreh0: 7 },
  { seite: 'ein', id: 'springen', name: 'Springen', gruppe: 'Bewegung', alpha0: 0, dy0: 0.4, skal0: 0.7 },
  { seite: 'ein', id: 'schwung', name: 'Schwung', gruppe: 'Bewegung', alpha0: 0, dx0: -0.45, dreh0: -9 },
  { seite: 'ein', id: 'zoomrein', name: 'Zoom rein', gruppe: 'Zoom', alpha0: 0, skal0: 1.4 },
  { seite: 'ein', id: 'zoomraus', name: 'Zoom auf', gruppe: 'Zoom', alpha0: 0, skal0: 0.45 },
  { seite: 'ein', id: 'knall', name: 'Knall', gruppe: 'Zoom', skal0: 1.9 },
  { seite: 'ein', id: 'winzig', name: 'Aus dem Nichts', gruppe: 'Zoom', skal0: 0.04 },
  { seite: 'ein', id: 'kippen', name: 'Kippen', gruppe: 'Drehung', alpha0: 0, dx0: -0.12, dreh0: 10 },
  {
    seite: 'ein',
    id: 'drehenrein',
    name: 'Drehen rein',
    gruppe: 'Drehung',
    alpha0: 0,
    skal0: 1.25,
    dreh0: -25,
  },
  { seite: 'ein', id: 'wirbel', name: 'Wirbel', gruppe: 'Drehung', skal0: 0.3, dreh0: -180 },
  { seite: 'ein', id: 'rolle', name: 'Rolle', gruppe: 'Drehung', alpha0: 0, skal0: 0.6, dreh0: 360 },
  { seite: 'aus', id: 'keine', name: 'Ohne', gruppe: 'Einfach' },
  { seite: 'aus', id: 'blenden', name: 'Ausblenden', gruppe: 'Einfach', alpha0: 0 },
  { seite: 'aus', id: 'sanft', name: 'Sanft', gruppe: 'Einfach', alpha0: 0, skal0: 1.08 },
  { seite: 'aus', id: 'minizoom', name: 'Minizoom', gruppe: 'Einfach', alpha0: 0, skal0: 0.9 },
  { seite: 'aus', id: 'links', name: 'Nach links', gruppe: 'Bewegung', alpha0: 0, dx0: -0.35 },
  { seite: 'aus', id: 'rechts', name: 'Nach rechts', gruppe: 'Bewegung', alpha0: 0, dx0: 0.35 },
  { seite: 'aus', id: 'hoch', name: 'Nach oben', gruppe: 'Bewegung', alpha0: 0, dy0: -0.25 },
  { seite: 'aus', id: 'runter', name: 'Nach unten', gruppe: 'Bewegung', alpha0: 0, dy0: 0.25 },
  { seite: 'aus', id: 'weitlinks', name: 'Weit nach links', gruppe: 'Bewegung', dx0: -1.1 },
  { seite: 'aus', id: 'weitrechts', name: 'Weit nach rechts', gruppe: 'Bewegung', dx0: 1.1 },
  { seite: 'aus', id: 'fallen', name: 'Herunterfallen', gruppe: 'Bewegung', alpha0: 0, dy0: 0.5, dreh0: -7 },
  { seite: 'aus', id: 'schwung', name: 'Schwung', gruppe: 'Bewegung', alpha0: 0, dx0: 0.45, dreh0: 9 },
  { seite: 'aus', id: 'zoomrein', name: 'Zoom rein', gruppe: 'Zoom', alpha0: 0, skal0: 1.4 },
  { seite: 'aus', id: 'zoomraus', name: 'Zoom zu', gruppe: 'Zoom', alpha0: 0, skal0: 0.45 },
  { seite: 'aus', id: 'schrumpfen', name: 'Schrumpfen', gruppe: 'Zoom', skal0: 0.04 },
  { seite: 'aus', id: 'kippen', name: 'Kippen', gruppe: 'Drehung', alpha0: 0, dx0: 0.12, dreh0: -10 },
  {
    seite: 'aus',
    id: 'drehenraus',
    name: 'Drehen raus',
    gruppe: 'Drehung',
    alpha0: 0,
    skal0: 1.25,
    dreh0: 25,
  },
  { seite: 'aus', id: 'wirbel', name: 'Wirbel', gruppe: 'Drehung', skal0: 0.3, dreh0: 180 },
  { seite: 'aus', id: 'rolle', name: 'Rolle', gruppe: 'Drehung', alpha0: 0, skal0: 0.6, dreh0: -360 },
  { seite: 'kombo', id: 'keine', name: 'Ohne', gruppe: 'Einfach' },
  {
    seite: 'kombo',
    id: 'wackeln',
    name: 'Wackeln',
    gruppe: 'Bewegung',
    periode: { art: 'wackeln', amp: 0.008, freq: 7 },
  },
  {
    seite: 'kombo',
    id: 'starkwackeln',
    name: 'Starkes Wackeln',
    gruppe: 'Bewegung',
    periode: { art: 'wackeln', amp: 0.022, freq: 11 },
  },
  {
    seite: 'kombo',
    id: 'schweben',
    name: 'Schweben',
    gruppe: 'Bewegung',
    periode: { art: 'schweben', amp: 0.018, freq: 0.45 },
  },
  {
    seite: 'kombo',
    id: 'kreisen',
    name: 'Kreisen',
    gruppe: 'Bewegung',
    periode: { art: 'kreisen', amp: 0.016, freq: 0.35 },
  },
  {
    seite: 'kombo',
    id: 'puls',
    name: 'Pulsieren',
    gruppe: 'Zoom',
    periode: { art: 'puls', amp: 0.05, freq: 1.1 },
  },
  {
    seite: 'kombo',
    id: 'herzschlag',
    name: 'Herzschlag',
    gruppe: 'Zoom',
    periode: { art: 'puls', amp: 0.09, freq: 2.2 },
  },
  {
    seite: 'kombo',
    id: 'langsamzoom',
    name: 'Langsam heranfahren',
    gruppe: 'Zoom',
    periode: { art: 'zoomrein', amp: 0.18, freq: 0 },
  },
  {
    seite: 'kombo',
    id: 'langsamraus',
    name: 'Langsam wegfahren',
    gruppe: 'Zoom',
    periode: { art: 'zoomraus', amp: 0.18, freq: 0 },
  },
  {
    seite: 'kombo',
    id: 'kippeln',
    name: 'Kippeln',
    gruppe: 'Drehung',
    periode: { art: 'kippeln', amp: 1.8, freq: 0.5 },
  },
  {
    seite: 'kombo',
    id: 'taumeln',
    name: 'Taumeln',
    gruppe: 'Drehung',
    periode: { art: 'kippeln', amp: 4.5, freq: 1.3 },
  },
];

/** The animation of a side with an id; none for "keine" and for an id that the side lacks. */
export function animZeile(seite: Animationsseite, id: string | undefined): Animationszeile | undefined {
  // Each side has a row "keine" for display, which the search would find. Handing it out would
  // make animationszeiten count seconds at an end where nothing moves.
  if (id === undefined || id === KEINE_ANIMATION) return undefined;
  // The side has to match, too: schrumpfen exists only for the end, so at the start it gives
  // undefined and the clip stays at rest there.
  return ANIMATIONEN.find((zeile) => zeile.seite === seite && zeile.id === id);
}
