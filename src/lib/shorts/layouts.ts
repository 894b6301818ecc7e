import type { Kachel, Projekteinstellungen } from '../projekt/typen.ts';
import type { Layoutkennung, Rahmenart } from './typen.ts';
import type { Zone } from './zone.ts';

/** How the zones of a recording share the upright frame. */
export interface Layout {
  id: Layoutkennung;
  name: string;
  info: string;
  zonen: number;
  /** The tiles for a gap, a share of the frame. */
  rahmen: (abstand: number, art: Rahmenart) => Kachel[];
}

const GANZ: Kachel = { x: 0, y: 0, b: 1, h: 1 };

/** Tiles side by side. */
const spalten = (n: number, y: number, h: number, g: number): Kachel[] => {
  const b = (1 - g * (n - 1)) / n;
  return Array.from({ length: n }, (_, k) => ({ x: k * (b + g), y, b, h }));
};
/** Two rows, of which the upper one takes a share of the height. */
const zeilen = (anteil: number, g: number): [Kachel, Kachel] => [
  { x: 0, y: 0, b: 1, h: anteil - g / 2 },
  { x: 0, y: anteil + g / 2, b: 1, h: 1 - anteil - g / 2 },
];
/** Squeezed into the middle, so that text has room above and below. */
const mittig = (kacheln: Kachel[]) => kacheln.map((k) => ({ ...k, y: 0.12 + 0.72 * k.y, h: 0.72 * k.h }));

function layout(
  id: Layoutkennung,
  name: string,
  info: string,
  zonen: number,
  voll: (g: number) => Kachel[],
  band: (g: number) => Kachel[] = (g) => mittig(voll(g)),
): Layout {
  return { id, name, info, zonen, rahmen: (g, art) => (art === 'mittig' ? band(g) : voll(g)) };
}

export const LAYOUTS: readonly Layout[] = [
  layout('solo', 'Eine Zone (Fill)', 'Ein Ausschnitt füllt das Hochformat ganz aus', 1, () => [GANZ]),
  layout('einpassen', 'Ganzes Bild (Fit)', 'Das komplette Quellbild, oben und unten bleibt Platz', 1, () => [
    GANZ,
  ]),
  layout('gestapelt', 'Übereinander (Split)', 'Der Klassiker für Podcast-Clips: oben 1, unten 2', 2, (g) =>
    zeilen(0.5, g),
  ),
  layout(
    'nebeneinander',
    'Nebeneinander',
    'Zwei hohe Streifen, links 1, rechts 2',
    2,
    (g) => spalten(2, 0, 1, g),
    (g) => spalten(2, 0.25, 0.5, g),
  ),
  layout('drei', 'Drei Personen', 'Einer oben groß, zwei darunter nebeneinander', 3, (g) => {
    const [oben, unten] = zeilen(0.5, g);
    return [oben, ...spalten(2, unten.y, unten.h, g)];
  }),
  layout('vier', 'Vier Personen', 'Zwei mal zwei – für die größere Runde', 4, (g) =>
    zeilen(0.5, g).flatMap(({ y, h }) => spalten(2, y, h, g)),
  ),
  layout(
    'bildschirm',
    'Bildschirm teilen',
    'Sprecher klein oben, der geteilte Bildschirm groß darunter',
    2,
    (g) => zeilen(0.3, g),
  ),
  layout('gameplay', 'Gameplay', 'Facecam oben, das Spielgeschehen groß darunter', 2, (g) => zeilen(0.32, g)),
  layout(
    'wechsel',
    'Automatisch umschalten',
    'Immer der, der sich mehr bewegt – als echte Schnitte',
    2,
    () => [GANZ],
  ),
];

export const layoutVon = (id: string | undefined): Layout =>
  LAYOUTS.find((eines) => eines.id === id) ?? LAYOUTS[0]!;

const zone = (nr: number, name: string, x: number, y: number, b: number, h: number): Zone => ({
  id: `z${nr}`,
  name,
  x,
  y,
  b,
  h,
});

/** Where so many people usually sit. */
export function standardZonen(anzahl: number): Zone[] {
  const n = Math.min(4, Math.max(1, Math.round(anzahl)));
  if (n === 1) return [zone(1, 'Zone 1', 0.5, 0.5, 0.56, 1)];
  if (n === 2) return [zone(1, 'Links', 0.27, 0.5, 0.44, 1), zone(2, 'Rechts', 0.73, 0.5, 0.44, 1)];
  const namen =
    n === 3 ? ['Links', 'Mitte', 'Rechts'] : Array.from({ length: n }, (_, k) => `Person ${k + 1}`);
  return namen.map((name, k) => zone(k + 1, name, (k + 0.5) / n, 0.5, n === 3 ? 0.32 : 0.25, 1));
}

const ALLES = [0.5, 0.5, 1, 1] as const;

export function zonenFuerLayout(id: Layoutkennung): Zone[] {
  if (id === 'einpassen') return [zone(1, 'Ganzes Bild', ...ALLES)];
  if (id !== 'bildschirm' && id !== 'gameplay') return standardZonen(layoutVon(id).zonen);
  const spiel = id === 'gameplay';
  return [
    zone(1, spiel ? 'Facecam' : 'Sprecher', 0.82, 0.78, 0.3, 0.42),
    zone(2, spiel ? 'Spiel' : 'Bildschirm', ...ALLES),
  ];
}

/** Whether a zone shows a part of the picture that can be chosen; others show all of it. */
export const zoneZuschneidbar = (id: Layoutkennung, zone: number): boolean =>
  id !== 'einpassen' && !(id === 'bildschirm' && zone === 1);

/** Whether a picture covers its tile. One that is to be seen whole never does, unless that was set for its tile. */
export const kachelGefuellt = (id: Layoutkennung, zone: number, kachel: Kachel, fuellen: boolean): boolean =>
  kachel.fuellen ?? (fuellen && zoneZuschneidbar(id, zone));

/** A tile's shape in pixels: its width for each of its height. */
export const zonenSeite = ({ b, h }: Kachel, breite: number, hoehe: number): number =>
  (b * breite) / Math.max(1, h * hoehe);

/** How much a crop is enlarged, and whether that can be seen. */
export function schaerfeHinweis(
  zone: Zone,
  kachel: Kachel,
  [quelleB, quelleH]: readonly [number, number],
  [rahmenB, rahmenH]: readonly [number, number],
): { pixelB: number; pixelH: number; faktor: number; gut: boolean } {
  const [pixelB, pixelH] = [Math.round(zone.b * quelleB), Math.round(zone.h * quelleH)];
  // A picture that isn't to fill its tile is only as large as it fits in.
  const faktor = (kachel.fuellen === false ? Math.min : Math.max)(
    (kachel.b * rahmenB) / Math.max(1, pixelB),
    (kachel.h * rahmenH) / Math.max(1, pixelH),
  );
  return { pixelB, pixelH, faktor, gut: faktor <= 1.15 };
}

export const istHochkant = ({
  settings,
}: {
  settings: Pick<Projekteinstellungen, 'width' | 'height'>;
}): boolean => settings.height > settings.width;
