import type { Punkt } from '../bild/punkt.ts';
import type { Pfadpunkt } from '../projekt/farbtypen.ts';
import type { Rechteck } from '../projekt/typen.ts';
import type { Sekunden } from '../sekunden.ts';
import { type Fensterfeld, type Fensterpfad, PFAD_NAH, pfadPosition, umhuellt } from './pfad.ts';
import { type Fund, type Graubild, gleicheBilder, Tracker } from './tracker.ts';

/** The way of a window that follows its subject, from pictures of the clip. */

/** A time in which the subject is at one of some places, as when it jumps or can't be found. */
export interface Luecke {
  von: Sekunden<'clip'>;
  bis: Sekunden<'clip'>;
  feld: Fensterfeld;
  unsicher?: true;
}

/** A film may show a picture of its file one frame early or late. */
const EIN_BILD = 0.045;

const tausendstel = (zeit: number) => Math.round(zeit * 1000) / 1000;

/** Share of the window's side by which its subject can move from one look to the next without showing. */
const NAH = 1 / 8;
/** Seconds between two looks from which on a subject that isn't near has jumped. */
const SPRUNG = 0.03;

/** What was found out about a subject: where it was when, and when that can't be said. */
export interface Motivspur {
  bekannt: Fensterpfad;
  luecken: Luecke[];
}

/** Looks for what a window of this size shows at its start at one time after another, forwards or backwards. */
export async function motivFolgen(
  bild: (zeit: Sekunden<'clip'>) => Promise<Graubild>,
  start: Pfadpunkt,
  fenster: Pick<Rechteck, 'b' | 'h'>,
  zeiten: Iterable<Sekunden<'clip'>>,
): Promise<Motivspur> {
  const tracker = new Tracker(await bild(start.t), start, fenster);
  const bekannt = [start];
  const luecken: Luecke[] = [];
  const luecke = (a: Pfadpunkt, t: number, ort: Punkt): Luecke => ({
    von: Math.min(a.t, t),
    bis: Math.max(a.t, t),
    feld: umhuellt([a, ort]),
  });

  /** Looks closer at a way that was far, until it is known when the subject was where. */
  async function genauer(a: Pfadpunkt, b: Pfadpunkt): Promise<void> {
    if (Math.abs(b.x - a.x) <= NAH * fenster.b && Math.abs(b.y - a.y) <= NAH * fenster.h) return;
    if (Math.abs(b.t - a.t) < SPRUNG) return void luecken.push(luecke(a, b.t, b));
    const t = (a.t + b.t) / 2;
    const mitte = { t, ...tracker.dazwischen(await bild(t), a, b) };
    bekannt.push(mitte);
    await genauer(a, mitte);
    await genauer(mitte, b);
  }

  /** Looks for the subject at a time; what is lost there may only have been quick, and is followed in shorter steps. */
  async function schauen(t: Sekunden<'clip'>): Promise<Fund> {
    const jetzt = await bild(t);
    // To look everywhere takes long, and a page that was scrolled away may be so for minutes.
    if (verloren && vergeblich && gleicheBilder(vergeblich.bild, jetzt)) return vergeblich.fund;
    const genau = verloren !== null || Math.abs(t - letzter.t) < SPRUNG;
    const fund = tracker.folgen(jetzt, verloren !== null, genau);
    vergeblich = fund.sicher ? null : { bild: jetzt, fund };
    if (fund.sicher || genau) return fund;
    const mitte = (letzter.t + t) / 2;
    const dort = await schauen(mitte);
    if (!dort.sicher) return fund;
    await gefunden({ t: mitte, ...dort.orte[0]! });
    return schauen(t);
  }

  async function gefunden(hier: Pfadpunkt): Promise<void> {
    bekannt.push(hier);
    if (!verloren) await genauer(letzter, hier);
    verloren = null;
    letzter = hier;
  }

  let letzter = start;
  let verloren: Fensterfeld | null = null;
  let vergeblich: { bild: Graubild; fund: Fund } | null = null;
  for (const t of zeiten) {
    const { sicher, orte } = await schauen(t);
    if (verloren) luecken.pop();
    if (verloren || !sicher) {
      // What looks like nothing in the picture may have got larger.
      const { b, h } = fenster;
      verloren = umhuellt([verloren ?? letzter, ...orte.map((ort) => ({ ...ort, b, h }))]);
      luecken.push({ ...luecke(letzter, t, verloren), unsicher: true });
    }
    if (sicher) await gefunden({ t, ...orte[0]! });
  }
  return { bekannt: bekannt.sort((a, b) => a.t - b.t), luecken };
}

/** The path through places that are known. As long as a gap lasts, the window covers every place of it. */
export function verfolgungsweg({ bekannt, luecken }: Motivspur): Fensterpfad {
  const anfang = Math.min(...bekannt.map(({ t }) => t));
  const ende = Math.max(...bekannt.map(({ t }) => t), ...luecken.map(({ bis }) => bis));
  const weite = luecken.map((luecke) => ({
    ...luecke,
    von: tausendstel(Math.max(anfang, luecke.von - EIN_BILD)),
    bis: tausendstel(Math.min(ende, luecke.bis + EIN_BILD)),
  }));
  const raender = weite.flatMap(({ von, bis }) => [von - 0.001, von, bis, bis + 0.001]);
  const zeiten = new Set([...bekannt.map(({ t }) => t), ...raender].map(tausendstel));
  return [...zeiten]
    .filter((t) => t >= tausendstel(anfang) && t <= tausendstel(ende))
    .sort((a, b) => a - b)
    .map((t) => {
      const offen = weite.filter(({ von, bis }) => von <= t && t <= bis);
      const ort = pfadPosition(bekannt, t);
      if (!offen.length) return { t, ...ort };
      const feld = umhuellt([ort, ...offen.map(({ feld: eines }) => eines)]);
      return { t, ...feld, ...(offen.some(({ unsicher }) => unsicher) && { unsicher: true as const }) };
    });
}

/** Seconds after which what a path couldn't follow has happened for sure: a look and a frame. */
const GESCHEHEN = 0.15;

/** The times at which somebody should see whether a path is still with its subject. A piece keeps more of it than it shows. */
export const unsichereStellen = (
  pfad: Fensterpfad,
  dauer: Sekunden<'clip'> = Number.POSITIVE_INFINITY,
): Sekunden<'clip'>[] =>
  pfad.flatMap(({ t, unsicher }, i) => {
    if (!unsicher || pfad[i - 1]?.unsicher || t >= dauer) return [];
    const wieder = pfad.find((punkt, k) => k > i && !punkt.unsicher)?.t ?? Number.POSITIVE_INFINITY;
    return wieder > 0 ? [Math.min(Math.max(0, t) + GESCHEHEN, dauer)] : [];
  });

/** Whether the subject is lost at a clip time. */
export const istVerloren = (pfad: Fensterpfad, zeit: Sekunden<'clip'>): boolean =>
  pfad.findLast(({ t }) => t <= zeit)?.unsicher === true;

/**
 * The path for a subject that isn't in the picture while it is lost at a clip time. The window covers nothing more then,
 * but still the moments in which the subject went and came back.
 */
export function wegOhneMotiv(pfad: Fensterpfad, zeit: Sekunden<'clip'>): Fensterpfad {
  const bis = pfad.findIndex(({ t, unsicher }) => t >= zeit && !unsicher);
  const ende = bis < 0 ? pfad.length : bis;
  const anfang = pfad.findLastIndex(({ unsicher }, i) => i < ende && !unsicher) + 1;
  const verlorene = pfad.slice(anfang, ende).map(({ unsicher, ...punkt }) => punkt);
  const [erster, letzter] = [verlorene[0], verlorene.at(-1)];
  if (!erster || !letzter) return pfad;
  const { x, y } = pfad[anfang - 1] ?? erster;
  const [ab, bleibt] = [erster.t + GESCHEHEN, bis < 0 ? letzter.t : letzter.t - GESCHEHEN];
  const frei =
    ab < bleibt
      ? [erster, { ...erster, t: ab }, { t: ab + 0.001, x, y }, { t: bleibt - 0.001, x, y }]
      : verlorene;
  const zurueck = ab < bleibt && bis >= 0 ? [{ ...letzter, t: bleibt }, letzter] : [];
  return pfad.toSpliced(anfang, verlorene.length, ...frei, ...zurueck);
}

/** A path that goes on as a new one from the beginning of that. */
export function wegFortsetzen(bisher: Fensterpfad, neu: Fensterpfad): Fensterpfad {
  const von = neu[0]?.t ?? 0;
  const davor = bisher.filter(({ t }) => t < von - PFAD_NAH);
  const letzter = davor.at(-1);
  // Where the subject was lost, all stays covered until it is there again.
  return [...davor, ...(letzter?.unsicher ? [{ ...letzter, t: von - 0.001 }] : []), ...neu];
}
