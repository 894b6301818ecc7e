import type { Punkt } from '../bild/punkt.ts';
import type { Farbfenster, Pfadpunkt } from '../projekt/farbtypen.ts';
import type { Sekunden } from '../sekunden.ts';
import { umgebung } from './umgebung.ts';

/** Where the middle of a tracked window is at which clip time, in shares of the cropped picture. */
export type Fensterpfad = NonNullable<Farbfenster['verlauf']>;

/** Points closer in time than this are one. */
export const PFAD_NAH = 0.02;

const nachZeit = (pfad: Fensterpfad) => pfad.toSorted((a, b) => a.t - b.t);

/** The middle of the places that a window covers at once, and how far apart they are: nothing when it is one. */
export interface Fensterfeld extends Punkt {
  b: number;
  h: number;
}

/** What a path covers at a clip time. */
export function pfadFeld(pfad: Fensterpfad, zeit: Sekunden<'clip'>): Fensterfeld {
  const um = umgebung(pfad, zeit);
  if (!um) return { x: 0.5, y: 0.5, b: 0, h: 0 };
  const wert = (feld: keyof Fensterfeld) => {
    const [a = 0, b = 0] = [um.a[feld], um.b[feld]];
    return a + (b - a) * um.u;
  };
  return { x: wert('x'), y: wert('y'), b: wert('b'), h: wert('h') };
}

/** The place on a path at a clip time. */
export function pfadPosition(pfad: Fensterpfad, zeit: Sekunden<'clip'>): Punkt {
  const { x, y } = pfadFeld(pfad, zeit);
  return { x, y };
}

/** The field around places and other fields. */
export function umhuellt(felder: readonly (Punkt & Partial<Fensterfeld>)[]): Fensterfeld {
  let [links, rechts, oben, unten] = [Infinity, -Infinity, Infinity, -Infinity];
  for (const { x, y, b = 0, h = 0 } of felder) {
    links = Math.min(links, x - b / 2);
    rechts = Math.max(rechts, x + b / 2);
    oben = Math.min(oben, y - h / 2);
    unten = Math.max(unten, y + h / 2);
  }
  return { x: (links + rechts) / 2, y: (oben + unten) / 2, b: rechts - links, h: unten - oben };
}

/**
 * The part of a path that a piece of a clip keeps, with the rest of it as one field at either end: where somebody pulls an
 * edge out further than the part reaches, the window covers every place at which its subject was.
 */
export function restAbdecken(teil: Fensterpfad, ganz: Fensterpfad): Fensterpfad {
  const [erster, letzter] = [teil[0], teil.at(-1)];
  if (!erster || !letzter) return teil;
  const alsFeld = (rest: Fensterpfad, nachbar: Pfadpunkt | undefined): Fensterpfad => {
    if (!nachbar) return [];
    const feld = umhuellt(rest);
    return [feld.b || feld.h ? { t: nachbar.t, ...feld, unsicher: true } : nachbar];
  };
  const davor = ganz.slice(0, ganz.indexOf(erster));
  const danach = ganz.slice(ganz.lastIndexOf(letzter) + 1);
  return [...alsFeld(davor, davor.at(-1)), ...teil, ...alsFeld(danach, danach[0])];
}

/** The path with its point at a clip time set. */
export function pfadPunktSetzen(
  pfad: Fensterpfad,
  zeit: Sekunden<'clip'>,
  x: number,
  y: number,
): Fensterpfad {
  // A gap stays covered up to this point: beside it nobody has said where the subject is.
  const raender = [zeit - 2 * PFAD_NAH, zeit + 2 * PFAD_NAH].flatMap((t) => {
    const um = umgebung(pfad, t);
    return um?.u && um.a.unsicher && um.b.unsicher
      ? [{ t, ...pfadFeld(pfad, t), unsicher: true as const }]
      : [];
  });
  const andere = [...pfad, ...raender].filter(({ t }) => Math.abs(t - zeit) > PFAD_NAH);
  const hier = pfadPosition(pfad, zeit);
  const vorher = punktBei(pfad, zeit)?.vorher ?? [hier.x, hier.y];
  return nachZeit([...andere, { t: zeit, x, y, vorher }]);
}

const punktBei = (pfad: Fensterpfad, zeit: Sekunden<'clip'>) =>
  pfad.find(({ t }) => Math.abs(t - zeit) <= PFAD_NAH);

/** The path moved from a clip time on; before it, its course stays. */
export function pfadAbVerschieben(
  pfad: Fensterpfad,
  zeit: Sekunden<'clip'>,
  dx: number,
  dy: number,
): Fensterpfad {
  if (!pfad.length) return pfad;
  const { x, y } = pfadPosition(pfad, zeit);
  const verankert = punktBei(pfad, zeit) ? pfad : pfadPunktSetzen(pfad, zeit, x, y);
  return verankert.map((punkt) => {
    if (punkt.t < zeit - PFAD_NAH) return punkt;
    const { vorher } = punkt;
    return {
      ...punkt,
      x: punkt.x + dx,
      y: punkt.y + dy,
      ...(vorher && { vorher: [vorher[0] + dx, vorher[1] + dy] }),
    };
  });
}

/** The path whose further course goes along with its point at a clip time; null when nobody has moved that since. */
export function pfadNachziehen(pfad: Fensterpfad, zeit: Sekunden<'clip'>): Fensterpfad | null {
  const punkt = punktBei(pfad, zeit);
  if (!punkt?.vorher) return null;
  const { vorher, ...hier } = punkt;
  const [x, y] = vorher;
  const [dx, dy] = [hier.x - x, hier.y - y];
  if (!dx && !dy) return null;
  const zurueck = pfad.map((einer) => (einer === punkt ? { ...hier, x, y } : einer));
  return pfadAbVerschieben(zurueck, hier.t, dx, dy);
}
