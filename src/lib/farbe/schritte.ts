import type { Farbkeyframe, Farbknoten, GradeWerte } from '../projekt/farbtypen.ts';
import type { Clip } from '../projekt/typen.ts';
import { type Farbstand, hatFarbKf, kfSetzen, standBei } from './farbkeyframes.ts';
import { gradeVoll } from './gradewerte.ts';

/**
 * What has to be written into a clip to change its correction steps at a clip time. Step 0 is the clip's own grade, the
 * others are numbered as they follow. With colour keyframes a change of values counts from the playhead on, while steps
 * themselves come, go and are switched all along the clip.
 */

type Farbclip = Pick<Clip, 'grade' | 'gradeKnoten' | 'farbKf'>;
type Farbfelder = Partial<Farbclip>;

/** Values of a step; empty ones for a step that isn't there. */
export const schrittwerte = ({ grade, gradeKnoten }: Farbstand, nummer: number): GradeWerte =>
  (nummer ? gradeKnoten[nummer - 1]?.werte : grade) ?? {};

function mitWerten(stand: Farbstand, nummer: number, felder: GradeWerte): Farbstand {
  const neue = { ...gradeVoll(schrittwerte(stand, nummer)), ...felder };
  if (nummer === 0) return { ...stand, grade: neue };
  const gradeKnoten = stand.gradeKnoten.map((knoten, i) =>
    i === nummer - 1 ? { ...knoten, werte: neue } : knoten,
  );
  return { ...stand, gradeKnoten };
}

/** Every colour keyframe of a clip changed in the same way; the field stays away from a clip without any. */
function jeKeyframe(clip: Farbclip, aendern: (stand: Farbstand) => Farbstand): Farbkeyframe[] | undefined {
  if (!hatFarbKf(clip)) return undefined;
  return clip.farbKf!.map((kf) => ({
    ...kf,
    ...aendern({ grade: kf.grade, gradeKnoten: kf.gradeKnoten ?? [] }),
  }));
}

/** Sets some values of a step. With colour keyframes that makes or changes the one at the playhead. */
export function schrittSetzen(clip: Farbclip, zeit: number, nummer: number, felder: GradeWerte): Farbfelder {
  const stand = mitWerten(standBei(clip, zeit), nummer, felder);
  return hatFarbKf(clip) ? { ...stand, farbKf: kfSetzen(clip.farbKf, zeit, stand) } : stand;
}

/** Switches a step off or on again, all along the clip. */
export function schrittUmschalten(clip: Farbclip, zeit: number, nummer: number): Farbfelder {
  const stand = standBei(clip, zeit);
  const aus = !schrittwerte(stand, nummer).aus;
  const schalten = (einer: Farbstand) => mitWerten(einer, nummer, { aus });
  return { ...schalten(stand), farbKf: jeKeyframe(clip, schalten) };
}

/** Appends a step, all along the clip. */
export function schrittAnhaengen(clip: Farbclip, zeit: number, knoten: Farbknoten): Farbfelder {
  const anhaengen = ({ grade, gradeKnoten }: Farbstand) => ({
    grade,
    gradeKnoten: [...gradeKnoten, structuredClone(knoten)],
  });
  return { gradeKnoten: anhaengen(standBei(clip, zeit)).gradeKnoten, farbKf: jeKeyframe(clip, anhaengen) };
}

/** Removes a step, all along the clip. The first one can't go. */
export function schrittEntfernen(clip: Farbclip, zeit: number, nummer: number): Farbfelder {
  if (nummer < 1) return {};
  const entfernen = ({ grade, gradeKnoten }: Farbstand) => ({
    grade,
    gradeKnoten: gradeKnoten.filter((_, i) => i !== nummer - 1),
  });
  return { gradeKnoten: entfernen(standBei(clip, zeit)).gradeKnoten, farbKf: jeKeyframe(clip, entfernen) };
}

/** Lets a clip's colours change from now on, or keeps those of a clip time for the whole clip. */
export function farbKfUmschalten(clip: Farbclip, zeit: number): Farbfelder {
  const stand = standBei(clip, zeit);
  return hatFarbKf(clip) ? { ...stand, farbKf: undefined } : { farbKf: kfSetzen([], zeit, stand) };
}
