import type { Farbkeyframe, GradeWerte, Quellfarbe } from '../projekt/farbtypen.ts';
import type { Clip } from '../projekt/typen.ts';
import type { Sekunden } from '../sekunden.ts';
import { gradeAktiv, knotenRaeumlich } from './aktiv.ts';
import { eingangsFunktion, eingangsWuerfel, istLog } from './eingang.ts';
import { hatFarbKf, standBei } from './farbkeyframes.ts';
import { mischeWuerfel, mischungBei } from './farbverlauf.ts';
import { fensterTeilen, fensterVoll, type VollesFenster } from './fenster.ts';
import { gradeVoll } from './gradewerte.ts';
import { alleSchritte, type Gradetraeger } from './kette.ts';
import { istUnscharf, type Unschaerfe } from './unschaerfe.ts';
import { type Farbwuerfel, type Vorstufe, wuerfelFuer } from './wuerfel.ts';

/**
 * What a clip's grade does to its whole picture, stage by stage. Monitor, scopes and export all follow this list: steps
 * that only look at a pixel's own colour share one cube, a step with a window or a blur is a stage of its own.
 */

type Farbclip = Pick<Clip, 'grade' | 'gradeKnoten' | 'farbKf'>;

/** One stage before its cubes are computed. */
export interface Korrekturplan extends Unschaerfe {
  /** Steps whose colours it has, inside its window if there is one. */
  kette: GradeWerte[];
  /** Steps that the whole picture gets beforehand. */
  aussen: GradeWerte[];
  /** The step that chooses the colours which are blurred and sharpened; null when that are all. */
  auswahl: GradeWerte | null;
  fenster: VollesFenster | null;
}

/** One stage, ready to be drawn. A missing cube leaves the colours as they are. */
export interface Korrekturstufe extends Omit<Korrekturplan, 'kette' | 'aussen' | 'auswahl'> {
  innen: Farbwuerfel | null;
  aussen: Farbwuerfel | null;
  /** Makes a colour the whiter the more it is blurred and sharpened. */
  auswahl: Farbwuerfel | null;
}

const NUR_FARBE = { weich: 0, schaerfe: 0, md: 0, auswahl: null, fenster: null };

function raeumlicherPlan(werte: GradeWerte): Korrekturplan {
  const { innen, aussen } = fensterTeilen(werte);
  const { weich, schaerfe, md, fenster } = gradeVoll(werte);
  return {
    kette: [innen],
    aussen: aussen ? [aussen] : [],
    auswahl: gradeVoll(innen).qualifier.an ? innen : null,
    weich,
    schaerfe,
    md,
    fenster: fenster?.an ? fensterVoll(fenster) : null,
  };
}

/** For each place in a list of steps, whether a stage of its own stands there. */
type Aufbau = readonly boolean[];

function planen(stand: Gradetraeger, aufbau: Aufbau): Korrekturplan[] {
  const alle = alleSchritte(stand);
  const plaene: Korrekturplan[] = [];
  let gemeinsame: GradeWerte[] | null = null;
  aufbau.forEach((allein, i) => {
    const schritt = alle[i] ?? null;
    if (allein) {
      plaene.push(raeumlicherPlan(schritt ?? {}));
      gemeinsame = null;
      return;
    }
    if (!gemeinsame) {
      gemeinsame = [];
      plaene.push({ ...NUR_FARBE, kette: gemeinsame, aussen: [] });
    }
    if (schritt) gemeinsame.push(schritt);
  });
  return plaene;
}

const aufbauVon = (stand: Gradetraeger): Aufbau => alleSchritte(stand).map(knotenRaeumlich);

const verlaeufe = new WeakMap<readonly Farbkeyframe[], Aufbau>();

/** A stage stays one all along the clip, even while its window or its blur is at rest. */
function aufbauFuer(clip: Farbclip): Aufbau {
  const { farbKf } = clip;
  if (!farbKf?.length) return aufbauVon(clip);
  let aufbau = verlaeufe.get(farbKf);
  if (!aufbau) {
    const einzelne = farbKf.map(aufbauVon);
    const laenge = Math.max(...einzelne.map(({ length }) => length));
    aufbau = Array.from({ length: laenge }, (_, i) => einzelne.some((einer) => einer[i]));
    verlaeufe.set(farbKf, aufbau);
  }
  return aufbau;
}

const waehlende = new WeakMap<readonly Farbkeyframe[], readonly boolean[]>();

/** For each stage, whether it chooses colours anywhere in the clip. */
function waehltJe(clip: Farbclip, farbKf: readonly Farbkeyframe[]): readonly boolean[] {
  let stufen = waehlende.get(farbKf);
  if (!stufen) {
    const plaene = farbKf.map((kf) => planen(kf, aufbauFuer(clip)));
    stufen = plaene[0]!.map((_, i) => plaene.some((plan) => plan[i]!.auswahl !== null));
    waehlende.set(farbKf, stufen);
  }
  return stufen;
}

/** The steps without what a cube can't hold. */
const nurFarbe = (kette: readonly GradeWerte[]): GradeWerte[] =>
  kette.map((werte) => ({ ...werte, weich: 0, schaerfe: 0, md: 0 }));

/**
 * The first stage that ever does anything. A camera's colours are read there, so that the sliders reach what a log recording
 * has beyond white.
 */
function lesestufe(clip: Farbclip): number {
  if (clip.farbKf?.length) return 0;
  const wirkt = ({ kette, aussen, ...rest }: Korrekturplan) =>
    gradeAktiv(nurFarbe([...kette, ...aussen])) || istUnscharf(rest);
  return planen(clip, aufbauVon(clip)).findIndex(wirkt);
}

/** The stages of a clip's grade at a clip time. There are as many at every time. */
export function korrekturplanBei(clip: Farbclip, zeit: Sekunden<'clip'>): Korrekturplan[] {
  return planen(standBei(clip, zeit), aufbauFuer(clip));
}

const wuerfelOderNull = (kette: GradeWerte[], davor?: Vorstufe) => {
  const farbe = nurFarbe(kette);
  return davor || gradeAktiv(farbe) ? wuerfelFuer(farbe, false, davor) : null;
};

function zwischen(a: Farbwuerfel | null, b: Farbwuerfel | null, anteil: number): Farbwuerfel | null {
  return a || b ? mischeWuerfel(a ?? wuerfelFuer([]), b ?? wuerfelFuer([]), anteil) : null;
}

/** What reads the colours of a camera, for the first stage that acts. */
const kameravorstufe = (farbe: Quellfarbe): Vorstufe => ({
  name: `${farbe.transfer}|${farbe.gamut}|`,
  funktion: eingangsFunktion(farbe, true),
});

/**
 * What a clip's grade does to its picture at a clip time, stage by stage. With the colours of a camera it also brings them to
 * those of the project.
 */
export function korrekturBei(clip: Farbclip, zeit: Sekunden<'clip'>, kamera?: Quellfarbe): Korrekturstufe[] {
  const plaene = korrekturplanBei(clip, zeit);
  const davor = kamera && kameravorstufe(kamera);
  const erste = kamera ? lesestufe(clip) : -1;
  const wuerfel = (kette: GradeWerte[], i: number) => wuerfelOderNull(kette, i === erste ? davor : undefined);
  const auswahlwuerfel = (werte: GradeWerte, i: number) =>
    wuerfelFuer(werte, true, i === erste ? davor : undefined);
  const mischung = hatFarbKf(clip) ? mischungBei(clip.farbKf!, zeit) : null;
  if (!mischung)
    return plaene.map(({ kette, aussen, auswahl, ...rest }, i) => ({
      ...rest,
      innen: wuerfel(kette, i),
      aussen: rest.fenster && wuerfel(aussen, i),
      auswahl: auswahl && istUnscharf(rest) ? auswahlwuerfel(auswahl, i) : null,
    }));
  const { a, b, anteil } = mischung;
  const [von, bis] = [a, b].map((kf) => planen(kf, aufbauFuer(clip)));
  const waehlt = waehltJe(clip, clip.farbKf!);
  return plaene.map(({ kette: _, ...rest }, i) => {
    const gemischt = (wuerfelVon: (plan: Korrekturplan) => Farbwuerfel | null) => {
      const erster = wuerfelVon(von![i]!);
      return anteil > 0 ? zwischen(erster, wuerfelVon(bis![i]!), anteil) : erster;
    };
    return {
      ...rest,
      innen: gemischt(({ kette }) => wuerfel(kette, i)),
      aussen: gemischt(({ aussen }) => wuerfel(aussen, i)),
      auswahl:
        istUnscharf(rest) && waehlt[i] ? gemischt(({ auswahl }) => auswahlwuerfel(auswahl ?? {}, i)) : null,
    };
  });
}

/** How a picture gets from the colours of its file to those of a clip. */
export interface Farbweg {
  /** Brings the colours of the file to those of the project, where the first stage doesn't do that, too. */
  eingang: Farbwuerfel | null;
  stufen: Korrekturstufe[];
}

/** Whether the first stage of a clip's grade also reads the colours of its file. */
export const liestKamera = (farbe: Quellfarbe | undefined, clip: Farbclip): farbe is Quellfarbe =>
  farbe !== undefined && istLog(farbe.transfer) && lesestufe(clip) >= 0;

/** The way of a picture's colours at a clip time. */
export function farbwegBei(farbe: Quellfarbe | undefined, clip: Farbclip, zeit: Sekunden<'clip'>): Farbweg {
  const kamera = liestKamera(farbe, clip) ? farbe : undefined;
  return {
    eingang: farbe && !kamera ? eingangsWuerfel(farbe) : null,
    stufen: korrekturBei(clip, zeit, kamera).filter(stufeWirkt),
  };
}

/** Makes everything black. */
const SCHWARZ: GradeWerte = { mischer: Array(9).fill(0) };

/** Shows in grey, in place of a clip's grade, where and on which colours its step `nummer` acts. */
export function auswahlBei(clip: Farbclip, zeit: Sekunden<'clip'>, nummer: number): Korrekturstufe[] {
  const { grade, gradeKnoten } = standBei(clip, zeit);
  const werte = nummer ? gradeKnoten[nummer - 1]?.werte : grade;
  const davor = nummer ? { grade, gradeKnoten: gradeKnoten.slice(0, nummer - 1) } : {};
  const { fenster } = raeumlicherPlan(werte ?? {});
  const auswahl = wuerfelFuer({ ...werte, aus: false }, true);
  return [
    ...korrekturBei(davor, zeit),
    { ...NUR_FARBE, innen: auswahl, aussen: fenster && wuerfelFuer(SCHWARZ), fenster },
  ];
}

/** Whether a stage changes the picture. */
const stufeWirkt = (stufe: Korrekturstufe): boolean =>
  Boolean(stufe.innen || stufe.aussen) || istUnscharf(stufe);

/** Whether a clip has a grade that changes its picture at any time. */
export const gradeWirkt = (clip: Farbclip): boolean =>
  hatFarbKf(clip) || korrekturBei(clip, 0).some(stufeWirkt);

/** Whether a clip is blurred or sharpened by other amounts at other times. */
export function unschaerfeBewegt(clip: Farbclip): boolean {
  const [erster, ...weitere] = (clip.farbKf ?? []).map(({ t }) => korrekturplanBei(clip, t));
  return weitere.some((plaene) =>
    plaene.some((plan, i) =>
      (['weich', 'schaerfe', 'md'] as const).some((art) => plan[art] !== erster![i]![art]),
    ),
  );
}

/** Whether the grade of a clip is another one in each frame. */
export const gradeBewegt = (clip: Farbclip): boolean =>
  hatFarbKf(clip) || korrekturplanBei(clip, 0).some(({ fenster }) => (fenster?.verlauf.length ?? 0) > 1);
