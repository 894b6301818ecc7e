import { begrenzt } from '../begrenzt.ts';
import { gezeigterLook } from '../looks/einfachlook.ts';
import type { Einfachlook } from '../projekt/farbtypen.ts';
import type { Clip } from '../projekt/typen.ts';
import { type Bildgrund, type Filterschritt, schritteCss } from './filterschritte.ts';

/** The groups of the quick looks in display order. */
export const EFFEKT_GRUPPEN = ['Bild', 'Stimmung', 'Retro', 'Bewegung'] as const;

/** A layer that a look draws over its clip. */
export type Schichtart = 'vignette' | 'koernung' | 'scanlines';

/** A quick look. Its steps are written for the page and for FFmpeg in `filterschritte.ts`. */
export interface Effektzeile {
  id: string;
  name: string;
  gruppe: (typeof EFFEKT_GRUPPEN)[number];
  /** What the look does to the colours and the sharpness at a strength. */
  schritte?: (staerke: number) => Filterschritt[];
  zeichnen?: Schichtart;
  spiegelt?: 'h' | 'v';
  /** False: there is nothing to set, the look is on or off. */
  regelbar?: false;
}

/** Colour temperatures of the cold and the warm look. */
const KALTES_LICHT = 8200;
const WARMES_LICHT = 4200;

const anteil = (wert: number) => Math.min(1, wert);

/** The quick looks in display order. */
export const effektListe: readonly Effektzeile[] = [
  { id: 'vignette', name: 'Vignette', gruppe: 'Bild', zeichnen: 'vignette' },
  { id: 'weich', name: 'Weichzeichner', gruppe: 'Bild', schritte: (s) => [['blur', 3 * s]] },
  { id: 'scharf', name: 'Extra scharf', gruppe: 'Bild', schritte: (s) => [['sharpen', 1.4 * s]] },
  { id: 'hell', name: 'Aufhellen', gruppe: 'Bild', schritte: (s) => [['brightness', 1 + 0.18 * s]] },
  { id: 'dunkel', name: 'Abdunkeln', gruppe: 'Bild', schritte: (s) => [['brightness', 1 - 0.2 * s]] },
  {
    id: 'traum',
    name: 'Traum',
    gruppe: 'Stimmung',
    schritte: (s) => [
      ['brightness', 1 + 0.1 * s],
      ['saturate', 1 + 0.2 * s],
      ['blur', 0.6 * s],
    ],
  },
  {
    id: 'kalt',
    name: 'Kalter Look',
    gruppe: 'Stimmung',
    schritte: (s) => [['light', KALTES_LICHT, anteil(s)]],
  },
  {
    id: 'warm',
    name: 'Warmer Look',
    gruppe: 'Stimmung',
    schritte: (s) => [['light', WARMES_LICHT, anteil(s)]],
  },
  {
    id: 'neon',
    name: 'Neon',
    gruppe: 'Stimmung',
    schritte: (s) => [
      ['saturate', 1 + 0.9 * s],
      ['contrast', 1 + 0.25 * s],
    ],
  },
  {
    id: 'leuchten',
    name: 'Weiches Leuchten',
    gruppe: 'Stimmung',
    schritte: (s) => [
      ['brightness', 1 + 0.07 * s],
      ['contrast', 1 + 0.04 * s],
      ['saturate', 1 + 0.05 * s],
    ],
  },
  { id: 'koernung', name: 'Filmkorn', gruppe: 'Retro', zeichnen: 'koernung' },
  {
    id: 'vhs',
    name: 'VHS',
    gruppe: 'Retro',
    schritte: (s) => [
      ['saturate', 1 + 0.25 * s],
      ['contrast', 1 - 0.05 * s],
    ],
    zeichnen: 'scanlines',
  },
  { id: 'sw', name: 'Schwarzweiß', gruppe: 'Retro', schritte: (s) => [['grayscale', anteil(s)]] },
  { id: 'sepia', name: 'Sepia', gruppe: 'Retro', schritte: (s) => [['sepia', anteil(0.75 * s)]] },
  { id: 'negativ', name: 'Negativ', gruppe: 'Retro', schritte: (s) => [['invert', anteil(s)]] },
  { id: 'spiegelh', name: 'Waagerecht spiegeln', gruppe: 'Bewegung', spiegelt: 'h', regelbar: false },
  { id: 'spiegelv', name: 'Senkrecht spiegeln', gruppe: 'Bewegung', spiegelt: 'v', regelbar: false },
  {
    id: 'kanten',
    name: 'Kantenlook',
    gruppe: 'Bewegung',
    schritte: (s) => [
      ['contrast', 1 + 0.4 * s],
      ['saturate', Math.max(0, 1 - 0.4 * s)],
    ],
  },
];

type Staerken = Readonly<Record<string, number>> | undefined;
type Effektwahl = readonly string[] | undefined;

/** Strength above which a look grows no further. */
const STAERKE_MAX = 1.5;

/** Up to this strength a look is off. */
const STAERKE_AUS = 0.001;

/** The quick look with an id. */
export function effektNach(id: string): Effektzeile | undefined {
  return effektListe.find((zeile) => zeile.id === id);
}

/** Strength of a look on a clip: 1 unless set, at most 1.5. */
export function effektStaerkeVon(staerken: Staerken, id: string): number {
  return begrenzt(staerken?.[id] ?? 1, 0, STAERKE_MAX);
}

/** The looks of a clip that are on, in their order, with their strengths. */
function wirksame(ids: Effektwahl, staerken: Staerken): { zeile: Effektzeile; staerke: number }[] {
  return (ids ?? []).flatMap((id) => {
    const zeile = effektNach(id);
    const staerke = effektStaerkeVon(staerken, id);
    return zeile && staerke > STAERKE_AUS ? [{ zeile, staerke }] : [];
  });
}

/** What a clip's looks do to its colours and sharpness, step by step. */
export function effektSchritte(ids: Effektwahl, staerken?: Staerken): Filterschritt[] {
  return wirksame(ids, staerken).flatMap(({ zeile, staerke }) => zeile.schritte?.(staerke) ?? []);
}

/** Whether a clip's looks mirror it. */
export function effektSpiegel(ids: Effektwahl): { h: boolean; v: boolean } {
  const spiegelt = (achse: 'h' | 'v') => ids?.some((id) => effektNach(id)?.spiegelt === achse) ?? false;
  return { h: spiegelt('h'), v: spiegelt('v') };
}

/** The layers that a clip's looks draw over it. */
export function effektSchichten(
  ids: Effektwahl,
  staerken?: Staerken,
): { art: Schichtart; staerke: number }[] {
  return wirksame(ids, staerken).flatMap(({ zeile, staerke }) =>
    zeile.zeichnen ? [{ art: zeile.zeichnen, staerke }] : [],
  );
}

/** Colour temperature of unchanged light, and its change by one point of warmth. */
const TAGESLICHT = 6500;
const KELVIN_JE_PUNKT = -35;

/** What the plain colour sliders do to a clip, step by step. */
function reglerSchritte(look: Partial<Einfachlook>): Filterschritt[] {
  const { helligkeit = 0, kontrast = 1, saettigung = 1, waerme = 0, weich = 0, schaerfe = 0 } = look;
  const { tiefen = 0, lichter = 0, tint = 0 } = look;
  const schritte: Filterschritt[] = [];
  if (tiefen || lichter || tint) schritte.push(['tones', tiefen, lichter, tint / 100]);
  if (helligkeit) schritte.push(['brightness', 1 + helligkeit]);
  if (kontrast !== 1) schritte.push(['contrast', kontrast]);
  if (saettigung !== 1) schritte.push(['saturate', saettigung]);
  if (waerme) schritte.push(['light', TAGESLICHT + KELVIN_JE_PUNKT * waerme, 1]);
  if (weich > 0) schritte.push(['blur', 6 * weich]);
  if (schaerfe > 0) schritte.push(['sharpen', schaerfe]);
  return schritte;
}

/** What of a clip its sliders and quick looks are made of. */
export type Aussehen = Pick<Clip, 'farbe' | 'farbeAus' | 'effekte' | 'effektStaerke'>;

/** Everything that a clip's sliders and looks do to its colours and sharpness, in order. */
export function clipSchritte(clip: Aussehen): Filterschritt[] {
  return [...reglerSchritte(gezeigterLook(clip)), ...effektSchritte(clip.effekte, clip.effektStaerke)];
}

/** Filter text with which a canvas element or a tile draws a clip; "none" without any. */
export function schnellFarbFilter(clip: Aussehen, bild: Bildgrund): string {
  return schritteCss(clipSchritte(clip), bild) || 'none';
}
