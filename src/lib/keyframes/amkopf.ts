import { begrenzt } from '../begrenzt.ts';
import type { Clip, KfKarte } from '../projekt/typen.ts';
import type { Sekunden } from '../sekunden.ts';
import { clipDauer } from '../tempo/dauer.ts';
import { clipWert } from './clipwert.ts';
import { type KfFeld, kfListe, kfSetzen } from './liste.ts';

/** Seconds by which the playhead may stand beside a clip and still mean its edge. */
const RANDTOLERANZ = 0.001;

/** What the user reads when he wants a keyframe beside its clip. */
export const KOPF_DANEBEN = 'Der Abspielkopf steht nicht über diesem Clip.';

/** Where the playhead stands in a clip. */
export interface Kopfstelle {
  /** Seconds from the clip's start, also before it and behind its end. */
  stelle: Sekunden<'clip'>;
  /** The same, held to the clip's length. */
  zeit: Sekunden<'clip'>;
  getroffen: boolean;
}

/** Finds the playhead in a clip; `getroffen` tells whether it stands there at all. */
export function kopfImClip(clip: Clip, playhead: Sekunden<'film'>): Kopfstelle {
  const dauer = clipDauer(clip);
  const stelle = playhead - clip.start;
  return {
    stelle,
    zeit: begrenzt(stelle, 0, dauer),
    getroffen: stelle >= -RANDTOLERANZ && stelle <= dauer + RANDTOLERANZ,
  };
}

/** The clip's keyframes with one more at a time in each of some properties, which keep the value they have there. */
export function werteFesthalten(clip: Clip, felder: readonly KfFeld[], zeit: Sekunden<'clip'>): KfKarte {
  const listen = felder.map((feld) => [
    feld,
    kfSetzen(kfListe(clip, feld), zeit, clipWert(clip, feld, zeit)),
  ]);
  return { ...clip.kf, ...Object.fromEntries(listen) };
}
