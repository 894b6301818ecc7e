import type { Projekt, Spur } from '../projekt/typen.ts';

/** Width of the column of track heads, and of the playhead time above it. */
export const SPURKOPF_BREITE = 188;

/** Height of the ruler above the lanes. */
export const LINEAL_HOEHE = 30;

/** Pixels per second between which the panel zooms; for long films it goes further out. */
const ZOOM_MIN = 0.25;
export const ZOOM_MAX = 400;

/** The narrowest lanes into which a whole film fits. */
const SCHMALSTE_ACHSE = 300;

/** Room between a clip's tile and the edges of its lane. */
export const KACHEL_RAND = 5;

/** Height of the lane that a drop would create. */
export const NEUE_BAHN_HOEHE = 24;

const KLEINSTE_BAHN = 34;

/** Where there is little room, a lane that only holds titles and stickers needs no more than one line of text. */
const TITELBAHN = 28;

/** A track as it stands in the panel. `oben` counts from the first lane's upper edge. */
export interface Bahnmass {
  spur: Spur;
  oben: number;
  hoehe: number;
}

/** Least pixels per second for a timeline which ends at `ende`: one of any length can be seen as a whole. */
export function kleinsterZoom(ende: number): number {
  return Math.min(ZOOM_MIN, SCHMALSTE_ACHSE / Math.max(1, ende));
}

/** Seconds that the lanes show of a timeline which ends at `ende`. */
export function achsenLaenge(ende: number): number {
  return Math.max(ende, 10) + 6;
}

/** Width of the lanes and of the ruler. */
export function bahnenBreite(ende: number, zoom: number): number {
  return Math.max(1200, achsenLaenge(ende) * zoom);
}

/** The tracks from top to bottom: picture above sound, the later a track the further from the middle. */
function spurenGeordnet(spuren: readonly Spur[]): Spur[] {
  const von = (art: Spur['kind']) => spuren.filter((spur) => spur.kind === art);
  return [
    ...von('video').sort((a, b) => b.index - a.index),
    ...von('audio').sort((a, b) => a.index - b.index),
  ];
}

/**
 * Places the lanes below each other. Where `raum` is too low for them they shrink, but not without end; those of
 * `titelspuren` most.
 */
export function bahnMasse(
  spuren: readonly Spur[],
  raum: number,
  titelspuren: ReadonlySet<string> = new Set(),
): Bahnmass[] {
  const summe = (welche: readonly Spur[]) => welche.reduce((bisher, spur) => bisher + spur.height, 0);
  const eng = raum > 60 && summe(spuren) > raum;
  const andere = spuren.filter(({ id }) => !titelspuren.has(id));
  const rest = raum - (spuren.length - andere.length) * TITELBAHN;
  const faktor = Math.min(1, Math.max(0.7, rest / summe(andere)));
  const enge = ({ id, height }: Spur) =>
    titelspuren.has(id) ? TITELBAHN : Math.max(KLEINSTE_BAHN, Math.floor(height * faktor));
  let oben = 0;
  return spurenGeordnet(spuren).map((spur) => {
    const mass = { spur, oben, hoehe: eng ? enge(spur) : spur.height };
    oben += mass.hoehe;
    return mass;
  });
}

/** The lane at a height; null above and below all of them. */
export function bahnBei(masse: readonly Bahnmass[], y: number): Bahnmass | null {
  return masse.find(({ oben, hoehe }) => y >= oben && y < oben + hoehe) ?? null;
}

/**
 * Height of the whole panel while the user has chosen none and the window is high enough. The timeline with the
 * most tracks decides, so that the panel stands still while one leafs through them.
 */
export function panelHoehe({
  tracks,
  sequenzen = [],
  aktiveSequenz,
}: Pick<Projekt, 'tracks' | 'sequenzen' | 'aktiveSequenz'>): number {
  const andere = sequenzen.filter(({ id }) => id !== aktiveSequenz).map((sequenz) => sequenz.tracks);
  const summen = [tracks, ...andere].map((spuren) => spuren.reduce((summe, { height }) => summe + height, 0));
  return Math.min(470, Math.max(250, Math.max(...summen) + 110));
}

/** The track's short name: V1, A2. */
export function spurKuerzel({ kind, index }: Pick<Spur, 'kind' | 'index'>): string {
  return `${kind === 'video' ? 'V' : 'A'}${index + 1}`;
}

/** Whether a track is meant for music; its name says so. */
export function istMusikspur({ kind, name }: Pick<Spur, 'kind' | 'name'>): boolean {
  return kind === 'audio' && name.startsWith('Musik');
}
