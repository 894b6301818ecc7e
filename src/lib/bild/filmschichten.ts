import { mischModus } from '../effekte/mischmodi.ts';
import type { Clip, Projekt } from '../projekt/typen.ts';
import type { Sekunden } from '../sekunden.ts';
import { bildspuren } from './bildspuren.ts';
import { matteClips, matteFuer } from './spurmatte.ts';
import { type Bildteil, spurbild, uebergangsSeiten, uebergangUnterKopf } from './uebergang.ts';

/** What cuts out a layer: the picture of the track above, in a way of `SPURMATTEN`. */
export interface Schablone {
  art: string;
  teil: Bildteil;
}

/** One thing that the film shows, over everything that lies below it. */
export interface Schicht {
  teil: Bildteil;
  schablone: Schablone | null;
  /** Id of its blend mode. */
  mischen: string;
}

type Schnitt = Pick<Projekt, 'clips' | 'tracks' | 'transitions'>;

/** The clips that show in a part of the picture. */
export function teilclips(teil: Bildteil): Clip[] {
  if (teil.art === 'clip') return [teil.clip];
  const { a, b } = teil.geltend;
  return teil.nur ? [teil.nur] : [a, b];
}

/** The clips that a layer is made of. */
export const schichtclips = ({ teil, schablone }: Schicht): Clip[] => [
  ...teilclips(teil),
  ...(schablone ? teilclips(schablone.teil) : []),
];

function schabloneFuer(schnitt: Schnitt, clip: Clip, zeit: Sekunden<'film'>): Schablone | null {
  const matte = matteFuer(schnitt, clip, zeit);
  if (!matte) return null;
  const laufend = uebergangUnterKopf(schnitt, matte.trackId, zeit);
  const verwandelt = laufend && [laufend.a, laufend.b].includes(matte);
  const teil: Bildteil = verwandelt ? { art: 'uebergang', geltend: laufend } : { art: 'clip', clip: matte };
  return { art: clip.spurmatte!, teil };
}

/** Whether two clips that follow each other are cut out by the same thing in the same way. */
function gleicheSchablone(a: Schablone | null, b: Schablone | null): boolean {
  if (!a || !b) return a === b;
  const vorher = teilclips(a.teil);
  return a.art === b.art && teilclips(b.teil).every((clip) => vorher.includes(clip));
}

/**
 * A transition is cut and blended as its clips are. Where these differ, each of them comes or goes by itself, in its own
 * way; the incoming one is cut by what will lie above it.
 */
function uebergangsschichten(
  schnitt: Schnitt,
  teil: Extract<Bildteil, { art: 'uebergang' }>,
  zeit: Sekunden<'film'>,
): Schicht[] {
  const seiten = uebergangsSeiten(teil.geltend, zeit).map(({ clip, zeit }) => ({
    teil: { ...teil, nur: clip },
    schablone: schabloneFuer(schnitt, clip, zeit),
    mischen: mischModus(clip.mischen).id,
  })) as [Schicht, Schicht];
  const [a, b] = seiten;
  const gleich = a.mischen === b.mischen && gleicheSchablone(a.schablone, b.schablone);
  return gleich ? [{ ...a, teil }] : seiten;
}

/** What begins exactly in the middle of a frame begins with the next one. */
const HAARBREITE = 0.0002;

/**
 * The time at which a frame is asked for what it shows. Cuts that lie between two frames are moved to the nearest one, so
 * that is whatever lies under its middle.
 */
export const framemitte = (frame: number, fps: number): Sekunden<'film'> => (frame + 0.5) / fps - HAARBREITE;

/** The first frame that shows what begins at a time: the nearest one, so that cuts add up to the film's length. */
export const ersterFrame = (zeit: Sekunden<'film'>, fps: number): number =>
  Math.ceil((zeit + HAARBREITE) * fps - 0.5);

/** Shares of a frame by which a playhead may lie beside it and still stand on it. */
const AUF_DEM_FRAME = 0.02;

/** The same for a playhead that stands. One that was sent to a cut between two frames stands there, on the next clip. */
export function fragezeitFuer(zeit: Sekunden<'film'>, fps: number): Sekunden<'film'> {
  const frame = Math.round(zeit * fps);
  return Math.abs(zeit * fps - frame) < AUF_DEM_FRAME ? framemitte(frame, fps) : zeit;
}

/** Everything that the film shows at a time, the lowest first: what the monitor draws and the export writes. */
export function filmschichten(schnitt: Schnitt, zeit: Sekunden<'film'>): Schicht[] {
  const matten = matteClips(schnitt, zeit);
  return bildspuren(schnitt)
    .flatMap(({ id }) => spurbild(schnitt, id, zeit))
    .filter((teil) => !teilclips(teil).some((clip) => matten.has(clip.id)))
    .flatMap((teil): Schicht[] => {
      if (teil.art === 'uebergang') return uebergangsschichten(schnitt, teil, zeit);
      const { clip } = teil;
      return [{ teil, schablone: schabloneFuer(schnitt, clip, zeit), mischen: mischModus(clip.mischen).id }];
    });
}
