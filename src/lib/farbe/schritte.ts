import { lookGesetzt, type Reglerstand } from '../looks/einfachlook.ts';
import type { Farbkeyframe, Farbknoten, GradeWerte } from '../projekt/farbtypen.ts';
import type { Clip } from '../projekt/typen.ts';
import type { Sekunden } from '../sekunden.ts';
import { gradeAktiv, knotenDeckt } from './aktiv.ts';
import { FARB_KF_NAH, type Farbstand, farbKfSetzen, hatFarbKf, standBei } from './farbkeyframes.ts';
import { LOOKS } from './filmlooks.ts';
import { gradeVoll, type VolleGradeWerte } from './gradewerte.ts';
import { GRADE_NEUTRAL } from './tabellen.ts';

/**
 * What has to be written into a clip to change its correction steps at a clip time. Step 0 is the clip's own grade, the
 * others are numbered as they follow. With colour keyframes a change of values counts from the playhead on, while steps
 * themselves come, go and are switched all along the clip.
 */

type Farbclip = Pick<Clip, 'grade' | 'gradeKnoten' | 'farbKf'> & Reglerstand;
export type Farbfelder = Partial<Farbclip>;
type Aenderung = (stand: Farbstand) => Farbstand;

/** Changes the grade at a clip time. With colour keyframes that makes or changes the one there. */
function hierAendern(clip: Farbclip, zeit: Sekunden<'clip'>, aendern: Aenderung): Farbfelder {
  const stand = aendern(standBei(clip, zeit));
  return hatFarbKf(clip) ? { ...stand, farbKf: farbKfSetzen(clip.farbKf, zeit, stand) } : stand;
}

/** Changes the grade at a clip time and, where it moves, at all later keyframes, too. */
export function abHierAendern(
  clip: Farbclip,
  zeit: Sekunden<'clip'>,
  aendern: (stand: Farbstand, hier: boolean) => Farbstand,
): Farbfelder {
  const felder = hierAendern(clip, zeit, (stand) => aendern(stand, true));
  const farbKf = felder.farbKf?.map((kf) => {
    const { t, grade, gradeKnoten = [] } = kf;
    return t > zeit + FARB_KF_NAH ? { t, ...aendern({ grade, gradeKnoten }, false) } : kf;
  });
  return farbKf ? { ...felder, farbKf } : felder;
}

/** Changes the grade in the same way all along the clip. */
export function ueberallAendern(clip: Farbclip, zeit: Sekunden<'clip'>, aendern: Aenderung): Farbfelder {
  const jeKeyframe = ({ t, grade, gradeKnoten }: Farbkeyframe) => ({
    t,
    ...aendern({ grade, gradeKnoten: gradeKnoten ?? [] }),
  });
  const farbKf = hatFarbKf(clip) ? clip.farbKf!.map(jeKeyframe) : undefined;
  return { ...aendern(standBei(clip, zeit)), farbKf };
}

/** Values of a step; empty ones for a step that isn't there. */
export const schrittwerte = ({ grade, gradeKnoten }: Farbstand, nummer: number): GradeWerte =>
  (nummer ? gradeKnoten[nummer - 1]?.werte : grade) ?? {};

function mitKnoten(
  stand: Farbstand,
  nummer: number,
  aendern: (knoten: Farbknoten) => Partial<Farbknoten>,
): Farbstand {
  const gradeKnoten = stand.gradeKnoten.map((knoten, i) =>
    i === nummer - 1 ? { ...knoten, ...aendern(knoten) } : knoten,
  );
  return { ...stand, gradeKnoten };
}

/** Sets some values of a step in one state of a grade. */
export function werteSetzen(nummer: number, felder: Partial<VolleGradeWerte>): Aenderung {
  const neu = (werte: GradeWerte | null) => ({ ...gradeVoll(werte), ...felder });
  return (stand) =>
    nummer === 0
      ? { ...stand, grade: neu(stand.grade) }
      : mitKnoten(stand, nummer, ({ werte }) => ({ werte: neu(werte) }));
}

/** The number of the step with a name, null being the clip's own grade; undefined when it is gone. */
export function schrittMit({ gradeKnoten }: Farbstand, knotenId: string | null): number | undefined {
  const nummer = gradeKnoten.findIndex(({ id }) => id === knotenId) + 1;
  return nummer || !knotenId ? nummer : undefined;
}

/** Sets some values of a step. */
export const schrittSetzen = (
  clip: Farbclip,
  zeit: Sekunden<'clip'>,
  nummer: number,
  felder: Partial<VolleGradeWerte>,
): Farbfelder => hierAendern(clip, zeit, werteSetzen(nummer, felder));

/** Name of the step that takes up a clip's own grade once that gets a strength. */
const AUSGELAGERT = 'k_einfach';

/** The step that looks and simple sliders belong to: the clip's own grade, or the one that has taken it up. */
export const einfachschritt = ({ grade, gradeKnoten }: Farbstand): 0 | 1 =>
  gradeKnoten[0]?.id.startsWith(AUSGELAGERT) && !gradeAktiv(grade) ? 1 : 0;

/** Gives the whole clip a film look, also where its grade changes. */
export const lookSetzen = (clip: Farbclip, look: string): Farbfelder =>
  ueberallAendern(clip, 0, (stand) =>
    werteSetzen(einfachschritt(stand), { look, lookStaerke: 1, aus: false })(stand),
  );

/** Whether a step is switched off. Those after the first have a switch of their own beside that of their values. */
export function schrittAus({ grade, gradeKnoten }: Farbstand, nummer: number): boolean {
  if (nummer === 0) return grade?.aus === true;
  const knoten = gradeKnoten[nummer - 1];
  return Boolean(knoten?.aus || knoten?.werte?.aus);
}

function geschaltet(stand: Farbstand, nummer: number, aus: boolean): Farbstand {
  if (nummer === 0) return { ...stand, grade: { ...stand.grade, aus } };
  return mitKnoten(stand, nummer, ({ werte }) => ({
    aus,
    // Both switches have to be on for it to work.
    ...(!aus && werte?.aus === true && { werte: { ...werte, aus } }),
  }));
}

/** Switches a step off or on again, all along the clip. */
export function schrittUmschalten(clip: Farbclip, zeit: Sekunden<'clip'>, nummer: number): Farbfelder {
  const aus = !schrittAus(standBei(clip, zeit), nummer);
  return ueberallAendern(clip, zeit, (stand) => geschaltet(stand, nummer, aus));
}

/** Numbers of the steps that are switched as a whole. What is covered beside them stays so. */
function geschaltete(stand: Farbstand): number[] {
  const alle = [0, ...stand.gradeKnoten.map((_, i) => i + 1)].filter((nummer) => nummer > 0 || stand.grade);
  const bunte = alle.filter(
    (nummer) => schrittAus(stand, nummer) || !knotenDeckt(schrittwerte(stand, nummer)),
  );
  return bunte.length ? bunte : alle;
}

/** Whether a clip's colours are changed by anything that can be switched, and all of it is off. */
export function allesAus(stand: Farbstand, regler: Reglerstand = {}): boolean {
  const schalter = geschaltete(stand).map((nummer) => schrittAus(stand, nummer));
  if (lookGesetzt(regler.farbe)) schalter.push(regler.farbeAus === true);
  return schalter.length > 0 && schalter.every(Boolean);
}

/** Switches its filter and plain sliders off or on again. */
export const reglerUmschalten = ({ farbeAus }: Reglerstand): Farbfelder => ({
  farbeAus: farbeAus ? undefined : true,
});

/** Switches all of that off, or on again when it is. */
export function alleUmschalten(clip: Farbclip, zeit: Sekunden<'clip'>): Farbfelder {
  const aus = !allesAus(standBei(clip, zeit), clip);
  const schritte = ueberallAendern(clip, zeit, (stand) =>
    geschaltete(stand).reduce((bisher, nummer) => geschaltet(bisher, nummer, aus), stand),
  );
  return { ...schritte, farbeAus: (aus && lookGesetzt(clip.farbe)) || undefined };
}

/** Switches on what a clip's simple sliders change: whoever moves one wants to see it. */
export function einfachAnschalten(clip: Farbclip, zeit: Sekunden<'clip'>): Farbfelder {
  const stand = standBei(clip, zeit);
  const nummer = einfachschritt(stand);
  if (allesAus(stand, clip)) return alleUmschalten(clip, zeit);
  return schrittAus(stand, nummer) ? schrittUmschalten(clip, zeit, nummer) : {};
}

/** Name of a step that nobody has named. */
const NAMENLOS = 'Korrektur';

/** A new step with the given fields; the others have their defaults. */
export function neuerKnoten(felder: Partial<Farbknoten> = {}): Farbknoten {
  return {
    id: `k${Date.now().toString(36)}${Math.random().toString(36).slice(2, 6)}`,
    name: NAMENLOS,
    werte: gradeVoll(),
    typ: 'farbe',
    version: 1,
    aus: false,
    staerke: 1,
    raum: 'bt709',
    herkunft: { art: 'manuell' },
    ...felder,
  };
}

/** What a list calls a step: one that nobody has named by its look, or by the number that it has in the studio. */
export function schrittname({ name, werte }: Pick<Farbknoten, 'name' | 'werte'>, nummer: number): string {
  if (name && name !== NAMENLOS) return name;
  return LOOKS.find(({ id }) => id === werte?.look)?.name ?? `${NAMENLOS} ${nummer + 1}`;
}

/** Appends a step, all along the clip, or lays it in the place of another one. */
export function schrittEinsetzen(
  clip: Farbclip,
  zeit: Sekunden<'clip'>,
  knoten: Farbknoten,
  nummer = standBei(clip, zeit).gradeKnoten.length + 1,
): Farbfelder {
  return ueberallAendern(clip, zeit, ({ grade, gradeKnoten }) => ({
    grade,
    gradeKnoten: gradeKnoten.toSpliced(nummer - 1, 1, structuredClone(knoten)),
  }));
}

/** Removes a step, all along the clip. The first one can't go. */
export function schrittEntfernen(clip: Farbclip, zeit: Sekunden<'clip'>, nummer: number): Farbfelder {
  if (nummer < 1) return {};
  return ueberallAendern(clip, zeit, ({ grade, gradeKnoten }) => ({
    grade,
    gradeKnoten: gradeKnoten.toSpliced(nummer - 1, 1),
  }));
}

/** Sets how strongly a step after the first one acts. */
export function staerkeSetzen(
  clip: Farbclip,
  zeit: Sekunden<'clip'>,
  nummer: number,
  staerke: number,
): Farbfelder {
  return hierAendern(clip, zeit, (stand) => mitKnoten(stand, nummer, () => ({ staerke })));
}

/** At this strength a step is off, and still knows how strong it was beside the others. */
const KAUM = 0.0005;

/** The steps that become weaker with the whole: who turns down a look doesn't mean what is covered beside it. */
function schwaechbare(gradeKnoten: readonly Farbknoten[]): readonly Farbknoten[] {
  const bunte = gradeKnoten.filter(({ werte }) => !knotenDeckt(werte));
  return bunte.length ? bunte : gradeKnoten;
}

/** How strongly the correction as a whole acts: as its strongest step. */
export function gesamtstaerke({ grade, gradeKnoten }: Farbstand): number {
  if (gradeAktiv(grade) || !gradeKnoten.length) return 1;
  return Math.max(KAUM, ...schwaechbare(gradeKnoten).map(({ staerke }) => staerke ?? 1));
}

/** The clip's own grade has no strength: it becomes a step before the others, all along the clip. */
function auslagern(clip: Farbclip, zeit: Sekunden<'clip'>): Farbfelder {
  const staende = hatFarbKf(clip) ? clip.farbKf! : [clip];
  const { gradeKnoten: bisherige } = standBei(clip, zeit);
  if (bisherige.length && !staende.some(({ grade }) => gradeAktiv(grade))) return {};
  const neuer = neuerKnoten(bisherige.some(({ id }) => id === AUSGELAGERT) ? {} : { id: AUSGELAGERT });
  return ueberallAendern(clip, zeit, ({ grade, gradeKnoten }) => ({
    grade: gradeVoll(GRADE_NEUTRAL),
    gradeKnoten: [{ ...neuer, werte: gradeVoll(grade) }, ...gradeKnoten],
  }));
}

/**
 * Sets how strongly the correction as a whole acts; its steps keep their strengths beside each other. Filter and plain
 * sliders have none, but without any correction they are off, too.
 */
export function gesamtstaerkeSetzen(clip: Farbclip, zeit: Sekunden<'clip'>, staerke: number): Farbfelder {
  const umgebaut = { ...clip, ...auslagern(clip, zeit) };
  const vorher = gesamtstaerke(standBei(umgebaut, zeit));
  const faktor = Math.max(KAUM, staerke) / vorher;
  const schwaecher = hierAendern(umgebaut, zeit, ({ grade, gradeKnoten }) => {
    const gemeinte = new Set(schwaechbare(gradeKnoten));
    return {
      grade,
      gradeKnoten: gradeKnoten.map((knoten) =>
        gemeinte.has(knoten)
          ? { ...knoten, staerke: Number(((knoten.staerke ?? 1) * faktor).toFixed(6)) }
          : knoten,
      ),
    };
  });
  const farbeAus = staerke === 0 ? lookGesetzt(clip.farbe) : clip.farbeAus && vorher > KAUM;
  return { ...schwaecher, farbeAus: farbeAus || undefined };
}

/** Lets a clip's colours change from now on, or keeps those of a clip time for the whole clip. */
export function farbKfUmschalten(clip: Farbclip, zeit: Sekunden<'clip'>): Farbfelder {
  const stand = standBei(clip, zeit);
  return hatFarbKf(clip) ? { ...stand, farbKf: undefined } : { farbKf: farbKfSetzen([], zeit, stand) };
}
