import { bahnenKuerzen, clipzeitAendern } from '../clip/clipzeit.ts';
import { RESERVE } from '../clip/schneiden.ts';
import type { Farbknoten } from '../projekt/farbtypen.ts';
import { gleich } from '../projekt/gleich.ts';
import type { Clip } from '../projekt/typen.ts';
import { clipDauer } from '../tempo/dauer.ts';
import { clipzeitNachTempo } from '../tempo/zeiten.ts';
import { knotenDeckt } from './aktiv.ts';
import { standBei } from './farbkeyframes.ts';
import { fensterBleiben } from './fensterbezug.ts';
import { gradeVoll } from './gradewerte.ts';
import { neuerKnoten } from './schritte.ts';

/** What somebody has covered with a blurred window stays covered when his clip gets another grade as a whole. */

type Grade = Pick<Clip, 'grade' | 'gradeKnoten'>;

/** The steps of a grade that cover something; a clip's own one becomes a step for that. */
export const deckendeSchritte = ({ grade, gradeKnoten = [] }: Grade): Farbknoten[] => [
  ...(knotenDeckt(grade) ? [neuerKnoten({ name: 'Abdeckung', werte: gradeVoll(grade) })] : []),
  ...gradeKnoten.filter(({ aus, werte }) => !aus && knotenDeckt(werte)),
];

/** Those that a clip keeps under the grade of another one: all but what that covers itself, as an earlier copy of it did. */
export function deckendeNebenKopie(ziel: Clip, quelle: Clip): Farbknoten[] {
  const dort = deckendeSchritte({ gradeKnoten: quelle.gradeKnoten });
  const ersetzt =
    knotenDeckt(quelle.grade) && (ziel.assetId === quelle.assetId || gleich(ziel.grade, quelle.grade));
  return deckendeSchritte({
    grade: ersetzt ? null : ziel.grade,
    gradeKnoten: ziel.gradeKnoten?.filter(
      ({ id }) => !dort.some((schritt) => id === schritt.id || id.startsWith(`${schritt.id}_u`)),
    ),
  });
}

/** Those that a clip keeps under a saved filter: all but what the filter before has brought. */
export function deckendeOhneFilter({ grade, gradeKnoten, filterWerte }: Clip): Farbknoten[] {
  const gebracht = filterWerte?.grade && gleich(gradeVoll(grade), gradeVoll(filterWerte.grade));
  return deckendeSchritte({
    grade: gebracht ? null : grade,
    gradeKnoten: gradeKnoten?.filter(({ id }) => !filterWerte?.schritte.includes(id)),
  });
}

const gemeinsam = (a: Clip, b: Clip): number => Math.min(a.out, b.out) - Math.max(a.in, b.in);

/** A clip that a tool has made of a recording, with what is covered where that lies in the user's own timelines. */
export function wieImProjekt(clip: Clip, vorhandene: readonly Clip[]): Clip {
  const [vorbild] = vorhandene
    .filter((einer) => einer.assetId === clip.assetId && gemeinsam(einer, clip) > 0)
    .filter((einer) => deckendeSchritte(standBei(einer, 0)).length)
    .sort((a, b) => gemeinsam(b, clip) - gemeinsam(a, clip));
  if (!vorbild) return clip;
  const { zuschnitt, zuschnittKf, zuschnittFest } = vorbild;
  const gradeKnoten = deckendeSchritte(standBei(vorbild, 0));
  const hier = { ...clip, zuschnitt, zuschnittKf, zuschnittFest, gradeKnoten };
  const dort = bahnenKuerzen(
    clipzeitAendern(hier, clipzeitNachTempo(vorbild, clip)),
    0,
    clipDauer(clip),
    RESERVE,
  );
  return fensterBleiben(dort, { ...clip, gradeKnoten: dort.gradeKnoten });
}
