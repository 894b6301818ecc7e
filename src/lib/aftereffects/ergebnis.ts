import { neuerClip } from '../clip/bauen.ts';
import { clipMitId } from '../clip/finden.ts';
import { mitGeaendertenClips, mitNeuenClips } from '../clip/patchen.ts';
import { CLIPFARBE } from '../clip/standard.ts';
import { ohneTon, tonKopie } from '../clip/ton.ts';
import { felderSetzen } from '../projekt/felder.ts';
import type { Projekt } from '../projekt/typen.ts';
import { clipDauer } from '../tempo/dauer.ts';
import { belegungVon, spurFinden } from '../zeitachse/platzierung.ts';
import { ersetztLabel } from './begleit.ts';
import { aeLage } from './nutzlast.ts';

/** The clip that was handed over, with the place that it had then. */
export interface Ersetzt {
  clipId: string;
  spurId: string;
  start: number;
  dauer: number;
}

/**
 * The project with a rendered video over the clip that it replaces, in that one's place, and that clip switched off. Its
 * sound, which doesn't come back with the picture, goes on by itself.
 */
export function mitAeErgebnis(
  projekt: Projekt,
  { clipId, spurId, start, dauer }: Ersetzt,
  assetId: string,
): { projekt: Projekt; id: string } {
  const { assets, clips, tracks } = projekt;
  const alter = clipMitId(clips, clipId);
  const belegung = belegungVon(projekt);
  const wunschSpur = alter?.trackId ?? spurId;
  const platz = spurFinden(belegung, { art: 'video', wunschSpur, start, dauer, film: true });
  const clip = neuerClip({
    trackId: platz.spurId,
    start: platz.start,
    type: 'media',
    assetId,
    out: dauer,
    muted: true,
    label: 'Aus After Effects',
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
  const ersetzt = mitGeaendertenClips(projekt, [{ id: clipId, patch }]);
  return { projekt: mitNeuenClips(ersetzt, neue, belegung.neue), id: clip.id };
}
