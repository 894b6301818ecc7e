import { begrenzt } from '../begrenzt.ts';
import type { Kachel } from '../projekt/typen.ts';
import type { Rahmengroesse } from './typen.ts';

/** Gives the tiles of a layout a form of their own. All geometry is in shares of the upright frame. */

/** Snapping reaches so many screen pixels. */
const EINRAST_PX = 6;
export const KACHEL_MIN = 0.04;
const GENAU = 1e-9;

export type Kachelseite = 'frei' | '1:1' | '4:5' | '9:16';
export const KACHELSEITEN: readonly Kachelseite[] = ['frei', '1:1', '4:5', '9:16'];

/** Which edges a handle moves. */
export const KACHEL_GRIFFE = {
  nw: { name: 'oben links', x: -1, y: -1 },
  n: { name: 'oben', x: 0, y: -1 },
  ne: { name: 'oben rechts', x: 1, y: -1 },
  e: { name: 'rechts', x: 1, y: 0 },
  se: { name: 'unten rechts', x: 1, y: 1 },
  s: { name: 'unten', x: 0, y: 1 },
  sw: { name: 'unten links', x: -1, y: 1 },
  w: { name: 'links', x: -1, y: 0 },
} as const;
export type Kachelgriff = keyof typeof KACHEL_GRIFFE;

type Achse = 'x' | 'y';
const LAENGE = { x: 'b', y: 'h' } as const;

/** Shows why a tile stands where it does. */
export interface Hilfslinie {
  achse: Achse;
  wert: number;
  grund: 'rand' | 'mitte' | 'kachel' | 'gleich';
}
type Rastziel = Omit<Hilfslinie, 'achse'>;

export interface Kachelbuehne {
  /** Size on the screen. */
  breite: number;
  hoehe: number;
  andere: readonly Kachel[];
  /** Nothing snaps. */
  frei?: boolean;
}

export interface Kachelzug {
  kachel: Kachel;
  linien: Hilfslinie[];
}

export const kachelnOderRahmen = (
  eigene: readonly Kachel[] | null | undefined,
  rahmen: readonly Kachel[],
): readonly Kachel[] => (eigene?.length === rahmen.length ? eigene : rahmen);

export const rastZiele = (andere: readonly Kachel[], achse: Achse): Rastziel[] => [
  { wert: 0, grund: 'rand' },
  { wert: 1, grund: 'rand' },
  { wert: 0.5, grund: 'mitte' },
  ...andere.flatMap((kachel) =>
    [0, 1, 0.5].map((teil) => ({
      wert: kachel[achse] + teil * kachel[LAENGE[achse]],
      grund: 'kachel' as const,
    })),
  ),
];

/** Of equally near ones the last: another tile says more than the frame. */
export function naechstesRastZiel(
  wert: number,
  ziele: readonly Rastziel[],
  reichweite: number,
): Rastziel | null {
  let naechstes: Rastziel | null = null;
  for (const ziel of ziele) {
    const abstand = Math.abs(ziel.wert - wert);
    if (abstand <= reichweite && (!naechstes || abstand <= Math.abs(naechstes.wert - wert))) naechstes = ziel;
  }
  return naechstes;
}

const reichweiteIn = ({ breite, hoehe }: Kachelbuehne, achse: Achse) =>
  EINRAST_PX / Math.max(1, achse === 'x' ? breite : hoehe);

/** A tile that was moved, inside the frame and where it snaps. */
export function kachelZiehen(kachel: Kachel, buehne: Kachelbuehne): Kachelzug {
  const neu = { ...kachel };
  const linien: Hilfslinie[] = [];
  for (const achse of ['x', 'y'] as const) {
    const laenge = kachel[LAENGE[achse]];
    const groesstes = Math.max(0, 1 - laenge);
    neu[achse] = begrenzt(kachel[achse], 0, groesstes);
    if (buehne.frei) continue;
    const ziele = rastZiele(buehne.andere, achse);
    let bester: { ort: number; weg: number; ziel: Rastziel } | null = null;
    for (const anker of [0, laenge, laenge / 2]) {
      const stelle = neu[achse] + anker;
      const ziel = naechstesRastZiel(stelle, ziele, reichweiteIn(buehne, achse));
      const weg = ziel ? Math.abs(ziel.wert - stelle) : Infinity;
      if (ziel && weg < (bester?.weg ?? Infinity)) bester = { ort: ziel.wert - anker, weg, ziel };
    }
    if (!bester || bester.ort < -GENAU || bester.ort > groesstes + GENAU) continue;
    neu[achse] = begrenzt(bester.ort, 0, groesstes);
    linien.push({ achse, ...bester.ziel });
  }
  return { kachel: neu, linien };
}

/** One side of a tile while a handle pulls at it. */
function seiteZiehen(
  kachel: Kachel,
  achse: Achse,
  richtung: -1 | 0 | 1,
  weg: number,
  buehne: Kachelbuehne,
  linien: Hilfslinie[],
): [anfang: number, ende: number] {
  const feld = LAENGE[achse];
  let [anfang, ende] = [kachel[achse], kachel[achse] + kachel[feld]];
  if (richtung < 0) anfang += weg;
  if (richtung > 0) ende += weg;
  if (richtung && !buehne.frei) {
    const reichweite = reichweiteIn(buehne, achse);
    const kante = richtung < 0 ? anfang : ende;
    const ziel = naechstesRastZiel(kante, rastZiele(buehne.andere, achse), reichweite);
    if (ziel) {
      if (richtung < 0) anfang = ziel.wert;
      else ende = ziel.wert;
      linien.push({ achse, ...ziel });
    }
    const gleiche = buehne.andere.find((andere) => Math.abs(andere[feld] - (ende - anfang)) <= reichweite);
    if (gleiche) {
      if (richtung > 0) ende = anfang + gleiche[feld];
      else anfang = ende - gleiche[feld];
      linien.push({ achse, wert: richtung > 0 ? ende : anfang, grund: 'gleich' });
    }
  }
  return [begrenzt(anfang, 0, 1), begrenzt(ende, 0, 1)];
}

/** A tile whose handle was pulled; `seitenmass` holds its width for each of its height, 0 leaves them free. */
export function kachelGroesseAendern(
  kachel: Kachel,
  griff: Kachelgriff,
  [dx, dy]: readonly [number, number],
  buehne: Kachelbuehne,
  seitenmass: number,
): Kachelzug {
  const { x: quer, y: hoch } = KACHEL_GRIFFE[griff];
  const linien: Hilfslinie[] = [];
  const [links, rechts] = seiteZiehen(kachel, 'x', quer, dx, buehne, linien);
  const [oben, unten] = seiteZiehen(kachel, 'y', hoch, dy, buehne, linien);
  let b = Math.max(KACHEL_MIN, rechts - links);
  let h = Math.max(KACHEL_MIN, unten - oben);
  if (seitenmass > 0) {
    const nachBreite = quer && hoch ? Math.abs(dx) >= Math.abs(dy) : quer !== 0;
    if (nachBreite) h = b / seitenmass;
    else b = h * seitenmass;
    // Both sides together, or the shape would be lost at the frame's edge.
    const passt = Math.min(1, 1 / b, 1 / h);
    [b, h] = [begrenzt(b * passt, KACHEL_MIN, 1), begrenzt(h * passt, KACHEL_MIN, 1)];
  }
  const x = begrenzt(quer < 0 ? rechts - b : links, 0, 1 - b);
  const y = begrenzt(hoch < 0 ? unten - h : oben, 0, 1 - h);
  return { kachel: { ...kachel, x, y, b, h }, linien };
}

/** A tile with one of its values typed; it stays in the frame. */
export function kachelMitWert(kachel: Kachel, feld: 'x' | 'y' | 'b' | 'h', wert: number): Kachel {
  const kleinster = feld === 'b' || feld === 'h' ? KACHEL_MIN : 0;
  const neu = { ...kachel, [feld]: begrenzt(wert, kleinster, 1) };
  return { ...neu, x: begrenzt(neu.x, 0, 1 - neu.b), y: begrenzt(neu.y, 0, 1 - neu.h) };
}

/** Width for each of the height, both in shares of the frame, that a lock asks for; 0 for none. */
export function kachelSeitenmass(seite: Kachelseite, { b, h }: Rahmengroesse): number {
  const [breite, hoehe] = seite.split(':').map(Number);
  return breite && hoehe ? (breite / hoehe) * (h / Math.max(1, b)) : 0;
}
