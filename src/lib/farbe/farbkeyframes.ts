import type { Farbkeyframe, Farbknoten, GradeWerte } from '../projekt/farbtypen.ts';
import type { Clip } from '../projekt/typen.ts';
import type { Sekunden } from '../sekunden.ts';
import { gradeKette } from './kette.ts';
import { mischeGrade, mischeWert } from './mischen.ts';
import { umgebung } from './umgebung.ts';

/** The whole grade of a clip at one moment. */
export type Farbstand = Omit<Farbkeyframe, 't'>;

/** Keyframes closer in time than this are one. */
export const FARB_KF_NAH = 0.02;

/** Whether the grade of a clip changes over its length. */
export function hatFarbKf(clip: Pick<Clip, 'farbKf'>): boolean {
  return (clip.farbKf?.length ?? 0) > 0;
}

/** Keyframes one after another. */
export const nachZeit = (farbKf: readonly Farbkeyframe[]): Farbkeyframe[] =>
  farbKf.toSorted((a, b) => a.t - b.t);

/** The list with the keyframe at a clip time set to a grade. */
export function farbKfSetzen(
  farbKf: readonly Farbkeyframe[] | undefined,
  zeit: Sekunden<'clip'>,
  stand: Partial<Farbstand>,
): Farbkeyframe[] {
  const t = Math.max(0, Math.round(zeit * 1000) / 1000);
  const { grade = null, gradeKnoten = [] } = structuredClone(stand);
  return nachZeit([...farbKfWeg(farbKf, t), { t, grade, gradeKnoten }]);
}

/** The keyframe at a clip time. */
export function farbKfBei(
  farbKf: readonly Farbkeyframe[] | undefined,
  zeit: Sekunden<'clip'>,
): Farbkeyframe | null {
  return farbKf?.find(({ t }) => Math.abs(t - zeit) <= FARB_KF_NAH) ?? null;
}

/** The list without the keyframe at a clip time. */
export function farbKfWeg(
  farbKf: readonly Farbkeyframe[] | undefined,
  zeit: Sekunden<'clip'>,
): Farbkeyframe[] {
  return nachZeit((farbKf ?? []).filter(({ t }) => Math.abs(t - zeit) > FARB_KF_NAH));
}

function mischeKnoten(a: Farbknoten | undefined, b: Farbknoten | undefined, u: number): Farbknoten {
  const [von, bis] = [a, b].map((knoten) => (knoten?.aus ? undefined : knoten));
  const da = von ?? bis;
  // Off at both: nothing to see, but its strength must be that of the keyframe that was just set.
  if (!da) return (u < 0.5 ? (a ?? b) : (b ?? a))!;
  return {
    ...(a ?? da),
    aus: false,
    staerke: mischeWert((von ?? da).staerke ?? 1, (bis ?? da).staerke ?? 1, u),
    werte: mischeGrade(von?.werte ?? null, bis?.werte ?? null, u),
  };
}

/** Mixes two grades step by step. What only one of them has fades in or out. */
export function mischeStand(a: Farbstand, b: Farbstand, u: number): Farbstand {
  const { gradeKnoten: vorher = [] } = a;
  const { gradeKnoten: nachher = [] } = b;
  const anzahl = Math.max(vorher.length, nachher.length);
  return {
    grade: a.grade || b.grade ? mischeGrade(a.grade, b.grade, u) : null,
    gradeKnoten: Array.from({ length: anzahl }, (_, i) => mischeKnoten(vorher[i], nachher[i], u)),
  };
}

/** How far a change has come that starts and lands softly. */
export const sanft = (u: number): number => u * u * (3 - 2 * u);

/** Grade of a clip at a clip time. Between two colour keyframes it starts and lands softly. */
export function standBei(
  clip: Pick<Clip, 'grade' | 'gradeKnoten' | 'farbKf'>,
  zeit: Sekunden<'clip'>,
): Farbstand {
  const um = umgebung(nachZeit(clip.farbKf ?? []), zeit);
  if (um && um.u > 0) return mischeStand(um.a, um.b, sanft(um.u));
  const { grade = null, gradeKnoten = [] } = um?.a ?? clip;
  return { grade, gradeKnoten };
}

/** The correction steps of a clip that are on at a clip time. */
export const ketteBei = (
  clip: Pick<Clip, 'grade' | 'gradeKnoten' | 'farbKf'>,
  zeit: Sekunden<'clip'>,
): GradeWerte[] => gradeKette(standBei(clip, zeit));
