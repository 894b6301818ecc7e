import { neuerClip } from '../clip/bauen.ts';
import { clipMitId } from '../clip/finden.ts';
import { clipsErsetzen, mitGeaendertenClips, mitNeuenClips } from '../clip/patchen.ts';
import { CLIPFARBE } from '../clip/standard.ts';
import { clipStueck, clipStuecke } from '../clip/stuecke.ts';
import { ohneTon, tonKopie } from '../clip/ton.ts';
import { felderSetzen } from '../projekt/felder.ts';
import type { Clip, Projekt } from '../projekt/typen.ts';
import { clipDauer, clipEnde } from '../tempo/dauer.ts';
import { nachgespielt } from '../tempo/nachspielen.ts';
import { quelleZuClipZeit, type Spielbereich } from '../tempo/zeiten.ts';
import { belegungVon, spurFinden } from '../zeitachse/platzierung.ts';
import { ersetztLabel } from './begleit.ts';
import { aeLage } from './nutzlast.ts';
import type { AeBegleitdaten } from './typen.ts';

const LABEL = 'Aus After Effects';

/** The clip that was handed over, with the place that it had then. */
export interface Ersetzt extends Pick<AeBegleitdaten, 'clipId' | 'spurId' | 'start' | 'dauer'> {
  /** What it played then; without it the clip counts as unchanged. */
  gespielt?: Spielbereich;
}

/** The part of a clip that was handed over, as it is by now, and what its result has to play there. */
function gemeinsames(clip: Clip, damals: Spielbereich): { teil: Clip; spielt: Spielbereich } | null {
  const [von, bis] = [Math.max(clip.in, damals.in), Math.min(clip.out, damals.out)];
  if (bis <= von) return null;
  const teil = clipStueck(clip, quelleZuClipZeit(clip, von), quelleZuClipZeit(clip, bis));
  return { teil, spielt: nachgespielt(damals, teil) };
}

/** The project with one part of a clip in its place, and what that leaves at the ends as clips of their own. */
function abgeteilt(projekt: Projekt, clip: Clip, teil: Clip): Projekt {
  const rest = (von: number, bis: number) => clipStuecke(clip, [{ von, bis }])[0];
  const [vorn, hinten] = [rest(clip.in, teil.in), rest(teil.out, clip.out)];
  if (!vorn && !hinten) return clipsErsetzen(projekt, [teil]);
  const geteilt = clipsErsetzen(projekt, [teil]);
  return {
    ...geteilt,
    clips: [...geteilt.clips, ...[vorn, hinten].filter((einer) => einer !== undefined)],
    transitions: projekt.transitions.map((uebergang) => ({
      ...uebergang,
      ...(hinten && uebergang.aClipId === clip.id && { aClipId: hinten.id }),
      ...(vorn && uebergang.bClipId === clip.id && { bClipId: vorn.id }),
    })),
  };
}

/**
 * The project with a rendered video over the clip that it replaces, cut and as fast as that one is by now, and that clip
 * switched off; what has come to its ends since then goes on to show. Its sound, which doesn't come back with the picture,
 * goes on by itself.
 */
export function mitAeErgebnis(
  offen: Projekt,
  { clipId, spurId, start, dauer, gespielt }: Ersetzt,
  assetId: string,
): { projekt: Projekt; id: string } {
  const ganzer = clipMitId(offen.clips, clipId);
  const bekannt = ganzer && gespielt && gemeinsames(ganzer, gespielt);
  const projekt = bekannt ? abgeteilt(offen, ganzer, bekannt.teil) : offen;
  const alter = bekannt?.teil ?? ganzer;
  const spielt = bekannt?.spielt ?? { in: 0, out: dauer, speed: 1 };

  const { assets, clips, tracks } = projekt;
  const belegung = belegungVon(projekt);
  const platz = spurFinden(belegung, {
    art: 'video',
    wunschSpur: alter?.trackId ?? spurId,
    start: ganzer && alter ? start + alter.start - ganzer.start : start,
    dauer: clipDauer(spielt),
    film: true,
  });
  const clip = neuerClip({
    trackId: platz.spurId,
    start: platz.start,
    type: 'media',
    assetId,
    ...spielt,
    muted: true,
    label: LABEL,
    color: CLIPFARBE.afterEffects,
  });
  if (alter) felderSetzen(clip, aeLage(projekt, alter));

  // A second result finds the sound where the first one has left it.
  const klang = alter && !alter.disabled && !alter.muted && assets[alter.assetId ?? '']?.hasAudio;
  const stummeSpur = tracks.some(({ id, muted }) => muted && id === alter?.trackId);
  const neue = [clip];
  if (klang && !stummeSpur) {
    const ort = spurFinden(belegung, { art: 'audio', start: alter.start, dauer: clipDauer(alter) });
    neue.push({ ...tonKopie(alter), trackId: ort.spurId, start: ort.start });
  }
  const patch = {
    ...(alter && neue.length > 1 && ohneTon(alter)),
    disabled: true,
    label: ersetztLabel(alter?.label),
  };
  // An earlier result would show through a transparent one.
  const ordner = (id: string | null) => assets[id ?? '']?.path.replace(/[^\\/]*$/, '');
  const fruehere = clips.filter(
    (einer) =>
      einer.label === LABEL &&
      !einer.disabled &&
      ordner(einer.assetId) === ordner(assetId) &&
      einer.start < clipEnde(clip) &&
      clipEnde(einer) > clip.start,
  );
  const ersetzt = mitGeaendertenClips(projekt, [
    { id: clipId, patch },
    ...fruehere.map(({ id }) => ({ id, patch: { disabled: true } })),
  ]);
  return { projekt: mitNeuenClips(ersetzt, neue, belegung.neue), id: clip.id };
}
