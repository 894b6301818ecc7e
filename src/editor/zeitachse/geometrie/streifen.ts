import { begrenzt } from '../../../lib/begrenzt.ts';
import type { Clip } from '../../../lib/projekt/typen.ts';
import type { Sekunden } from '../../../lib/sekunden.ts';
import { quellZeitBei } from '../../../lib/tempo/zeiten.ts';
import type { Sichtfenster } from './sicht.ts';

/** Frames that one segment holds at most; this also sets its length. */
const STREIFEN_MAX_BILDER = 96;

/** Frames of a file's standard strip over its whole length. */
const GRUND_STREIFEN_BILDER = 14;

/** Frames per source second that may be asked for. Few steps, so that a zoom finds its frames again. */
const STREIFEN_DICHTEN = [0.05, 0.1, 0.25, 0.5, 1, 2, 4, 8];

/** Segments that one strip asks for at a time. */
const STUECKE_HOECHSTENS = 3;

/** A stretch of a file whose frames are fetched together. */
export interface Streifenstueck {
  datei: string;
  /** Source seconds. */
  von: Sekunden<'datei'>;
  bis: Sekunden<'datei'>;
  /** Frames per second. */
  dichte: number;
}

export function stueckSchluessel({ datei, von, bis, dichte }: Streifenstueck): string {
  return [datei, dichte, von.toFixed(2), bis.toFixed(2)].join('|');
}

/** Number of frames to ask for a segment. */
export function stueckBilder({ von, bis, dichte }: Streifenstueck): number {
  return Math.max(1, Math.min(STREIFEN_MAX_BILDER, Math.round((bis - von) * dichte)));
}

/** A density must beat the standard strip clearly to be worth a request. */
function dichteLohnt(dichte: number, dauer: number): boolean {
  return dauer > 0 && dichte >= (2 * GRUND_STREIFEN_BILDER) / Math.max(0.001, dauer);
}

function streifenDichte(zoom: number, kachelBreite: number, dauer: number): number {
  const jeSekunde = zoom / Math.max(8, kachelBreite);
  const passend = STREIFEN_DICHTEN.find((dichte) => dichte >= 1.25 * jeSekunde) ?? STREIFEN_DICHTEN.at(-1)!;
  if (dauer > 0 && jeSekunde > GRUND_STREIFEN_BILDER / dauer && !dichteLohnt(passend, dauer)) {
    const lohnende = (dichte: number) => dichte >= jeSekunde && dichteLohnt(dichte, dauer);
    return STREIFEN_DICHTEN.find(lohnende) ?? passend;
  }
  return passend;
}

/** The segments that the visible source range needs; none while the standard strip is fine enough. */
export function streifenStuecke(
  datei: string,
  von: Sekunden<'datei'>,
  bis: Sekunden<'datei'>,
  dauer: number,
  zoom: number,
  kachelBreite: number,
): Streifenstueck[] {
  const dichte = streifenDichte(zoom, kachelBreite, dauer);
  if (!dichteLohnt(dichte, dauer)) return [];
  const laenge = Math.max(1, Math.round(STREIFEN_MAX_BILDER / dichte));
  const erstes = Math.floor(Math.max(0, von) / laenge);
  const letztes = Math.max(erstes, Math.floor(Math.min(dauer, bis) / laenge));
  const stuecke: Streifenstueck[] = [];
  for (let i = erstes; i <= letztes && stuecke.length < STUECKE_HOECHSTENS; i++) {
    const anfang = i * laenge;
    if (anfang >= dauer) break;
    stuecke.push({ datei, von: anfang, bis: Math.min(dauer, anfang + laenge), dichte });
  }
  return stuecke;
}

/** Width of one thumbnail in a strip of the given height; `verhaeltnis` is the picture's width by its height. */
export function vorschauBreite(hoehe: number, verhaeltnis: number): number {
  return Math.max(24, Math.round(hoehe * begrenzt(verhaeltnis, 0.5, 2.2)));
}

/** A thumbnail of a strip: its left edge on the tile, and the source time whose picture it shows. */
interface Vorschauplatz {
  x: number;
  quellzeit: Sekunden<'datei'>;
}

/** The thumbnails of a clip's strip that stand in the window. */
export function vorschauPlaetze(
  clip: Clip,
  kachelBreite: number,
  bildBreite: number,
  zoom: number,
  { von, bis }: Sichtfenster,
): Vorschauplatz[] {
  const stelle = (zeit: number) => ((zeit - clip.start) * zoom) / bildBreite;
  const erste = Math.max(0, Math.floor(stelle(von)));
  const ende = Math.min(Math.ceil(kachelBreite / bildBreite), Math.ceil(stelle(bis)));
  return Array.from({ length: Math.max(0, ende - erste) }, (_, k) => {
    const i = erste + k;
    return { x: i * bildBreite, quellzeit: quellZeitBei(clip, ((i + 0.5) * bildBreite) / zoom) };
  });
}

/** Place in a file's standard strip of the frame for a source time. */
export function grundbildStelle(quellzeit: Sekunden<'datei'>, dauer: number, anzahl: number): number {
  return begrenzt(Math.floor((quellzeit / dauer) * anzahl), 0, anzahl - 1);
}

/** Place in a segment's frames of the one for a source time; each frame is from the middle of its share. */
export function stueckbildStelle(
  quellzeit: Sekunden<'datei'>,
  { von, bis }: Pick<Streifenstueck, 'von' | 'bis'>,
  anzahl: number,
): number {
  return grundbildStelle(quellzeit - von, Math.max(0.001, bis - von), anzahl);
}
