import { neuerClip } from '../clip/bauen.ts';
import { clipMitId } from '../clip/finden.ts';
import { mitGeaendertenClips, mitNeuenClips } from '../clip/patchen.ts';
import { CLIPFARBE } from '../clip/standard.ts';
import { ohneTon, tonKopie } from '../clip/ton.ts';
import { felderSetzen } from '../projekt/felder.ts';
import type { Projekt } from '../projekt/typen.ts';
import { clipDauer, clipEnde, KLEINSTE_DAUER } from '../tempo/dauer.ts';
import { belegungVon, spurFinden } from '../zeitachse/platzierung.ts';
import { ersetztLabel } from './begleit.ts';
import { aeLage } from './nutzlast.ts';

const LABEL = 'Aus After Effects';

/** The clip that was handed over, with the place that it had then. */
export interface Ersetzt {
  clipId: string;
  spurId: string;
  start: number;
  dauer: number;
  /** Second of its file with which it began. */
  anfang?: number;
}

/**
 * The project with a rendered video over the clip that it replaces, in that one's place, and that clip switched off. Its
 * sound, which doesn't come back with the picture, goes on by itself.
 */
export function mitAeErgebnis(
  projekt: Projekt,
  { clipId, spurId, start: jetzt, dauer: damals, anfang }: Ersetzt,
  assetId: string,
): { projekt: Projekt; id: string } {
  const { assets, clips, tracks } = projekt;
  const alter = clipMitId(clips, clipId);
  const belegung = belegungVon(projekt);
  // What was cut off the clip since then goes from the result too, or it would no longer fit its sound.
  const versatz = alter ? (alter.in - (anfang ?? alter.in)) / (alter.speed || 1) : 0;
  const [von, spaeter] = [Math.max(0, versatz), Math.max(0, -versatz)];
  const laenge = alter ? clipDauer(alter) - spaeter : damals;
  const dauer = Math.max(KLEINSTE_DAUER, Math.min(laenge, damals - von));
  const start = jetzt + spaeter;
  const wunschSpur = alter?.trackId ?? spurId;
  const platz = spurFinden(belegung, { art: 'video', wunschSpur, start, dauer, film: true });
  const clip = neuerClip({
    trackId: platz.spurId,
    start: platz.start,
    type: 'media',
    assetId,
    in: von,
    out: von + dauer,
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
