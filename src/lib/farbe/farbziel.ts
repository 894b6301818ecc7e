import { begrenzt } from '../begrenzt.ts';
import { clipsImBild } from '../bild/filmclips.ts';
import { bildlage } from '../bild/lage.ts';
import { liegtUnter } from '../bild/unterkopf.ts';
import type { Clip, Projekt } from '../projekt/typen.ts';
import type { Sekunden } from '../sekunden.ts';
import { clipDauer } from '../tempo/dauer.ts';
import { standBei } from './farbkeyframes.ts';

interface Blick {
  project: Projekt;
  selectedClipIds: readonly string[];
  playhead: Sekunden<'film'>;
}

/** Share of the frame from which a picture is the film, and no logo on it. */
const GROSS = 0.4;

/** Whether a clip fills much of the frame at a time. */
function istGross({ assets, settings }: Projekt, clip: Clip, playhead: Sekunden<'film'>): boolean {
  const { width, height } = assets[clip.assetId ?? ''] ?? {};
  if (!width || !height) return true;
  const rahmen = { b: settings.width, h: settings.height };
  const { kasten } = bildlage(clip, playhead - clip.start, rahmen, { b: width, h: height });
  const sichtbar = (ort: number, laenge: number, ganz: number) =>
    Math.max(0, Math.min(ganz, ort + laenge) - Math.max(0, ort)) / ganz;
  return sichtbar(kasten.x, kasten.b, rahmen.b) * sichtbar(kasten.y, kasten.h, rahmen.h) >= GROSS;
}

/**
 * The clip that every colour tool changes: of those that the playhead is on the selected one, or else the uppermost that
 * is no mere logo on the film.
 */
export function farbziel({ project, selectedClipIds, playhead }: Blick): Clip | null {
  const gezeigte = clipsImBild(project, playhead)
    .filter((clip) => clip.type === 'media' && liegtUnter(clip, playhead))
    .reverse();
  return (
    gezeigte.find(({ id }) => selectedClipIds.includes(id)) ??
    gezeigte.find((clip) => istGross(project, clip, playhead)) ??
    gezeigte[0] ??
    null
  );
}

/** Clip time of the playhead; beside the clip it is that of the nearer end. */
export const clipZeit = (clip: Clip, playhead: Sekunden<'film'>): Sekunden<'clip'> =>
  begrenzt(playhead - clip.start, 0, clipDauer(clip));

/** The clip with the grade that it shows at the playhead as its own: what others get, and what a filter keeps. */
export const mitGezeigtemGrade = (clip: Clip, playhead: Sekunden<'film'>): Clip => ({
  ...clip,
  ...standBei(clip, clipZeit(clip, playhead)),
});
