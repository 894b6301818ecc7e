import { begrenzt } from '../begrenzt.ts';
import { zeigtTeilVon } from '../clip/abkunft.ts';
import { mitNachbarn } from '../clip/clipzeit.ts';
import { RESERVE } from '../clip/schneiden.ts';
import type { Clip } from '../projekt/typen.ts';
import type { Sekunden } from '../sekunden.ts';
import { clipDauer } from '../tempo/dauer.ts';
import { clipzeitNachTempo, quelleZuClipZeit } from '../tempo/zeiten.ts';
import { standBei } from './farbkeyframes.ts';
import { fensterPosition, fensterVoll, type VollesFenster } from './fenster.ts';
import { imGanzenBild, wegUmgerechnet } from './fensterbezug.ts';
import { type Fensterpfad, restAbdecken } from './pfad.ts';
import { abHierAendern, type Farbfelder, schrittMit, schrittwerte, werteSetzen } from './schritte.ts';
import { wegFortsetzen } from './verfolgungsweg.ts';

/** The way of a subject that was found in a clip, which may be other pieces by now. */
export interface Verfolgungsfund {
  /** The clip in which it was looked for. */
  damals: Clip;
  /** The step whose window follows it; null for the clip's own grade. */
  knotenId: string | null;
  weg: Fensterpfad;
}

/** A step's window as it stands at a clip time; undefined while it has none. */
export function fensterBei(
  clip: Clip,
  knotenId: string | null,
  zeit: Sekunden<'clip'>,
): VollesFenster | undefined {
  const stand = standBei(clip, zeit);
  const nummer = schrittMit(stand, knotenId);
  const { fenster } = nummer === undefined ? {} : schrittwerte(stand, nummer);
  return fenster && fensterVoll(fenster);
}

const SPIEL = 0.001;

/** Whether a new clip is a piece or a copy of another one: it shows a part of that through the same window. */
export function istStueckVon(neu: Clip, alter: Clip, knotenId: string | null): boolean {
  if (!zeigtTeilVon(neu, alter)) return false;
  const [hier, dort] = [neu, alter].map((clip) => {
    const zeit = quelleZuClipZeit(clip, (neu.in + neu.out) / 2);
    const fenster = fensterBei(clip, knotenId, zeit);
    return (
      fenster?.an &&
      imGanzenBild({ ...fensterPosition(fenster, zeit), b: fenster.b, h: fenster.h }, clip, zeit)
    );
  });
  return Boolean(
    hier &&
      dort &&
      (['x', 'y', 'b', 'h'] as const).every((feld) => Math.abs(hier[feld] - dort[feld]) < SPIEL),
  );
}

/** The way in the time of that clip, or of a piece of it, as it is now. */
function wegIn(clip: Clip, { damals, weg }: Verfolgungsfund): Fensterpfad {
  const zeit = clipzeitNachTempo(damals, clip);
  // Whoever pulls out an edge of the clip itself finds the whole way there.
  const reserve = clip.id === damals.id ? Number.POSITIVE_INFINITY : RESERVE;
  const punkte = wegUmgerechnet(weg, damals, {}).map((punkt) => ({
    ...punkt,
    t: Number(zeit(punkt.t).toFixed(5)),
  }));
  const teil = mitNachbarn(punkte, -reserve, clipDauer(clip) + reserve);
  return wegUmgerechnet(restAbdecken(teil, punkte), {}, clip);
}

/** What has to be written into a clip so that its window follows the subject; null when it has no such window. */
export function fensterFolgt(clip: Clip, fund: Verfolgungsfund): Farbfelder | null {
  const weg = wegIn(clip, fund);
  const ab = begrenzt(weg[0]?.t ?? 0, 0, clipDauer(clip));
  if (!fensterBei(clip, fund.knotenId, ab)) return null;
  return abHierAendern(clip, ab, (stand, hier) => {
    const nummer = schrittMit(stand, fund.knotenId);
    const fenster = fensterVoll(schrittwerte(stand, nummer ?? 0).fenster);
    // Where it is switched off later, it stays so.
    if (nummer === undefined || !(hier || fenster.an)) return stand;
    const verlauf = wegFortsetzen(fenster.verlauf, weg);
    return werteSetzen(nummer, { fenster: { ...fenster, an: true, verlauf } })(stand);
  });
}
