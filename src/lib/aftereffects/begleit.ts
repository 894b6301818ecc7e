import { alsDateiname } from '../medien/dateiname.ts';
import type { Clip, Projekt } from '../projekt/typen.ts';
import { clipDauer } from '../tempo/dauer.ts';
import type { AeBegleitdaten } from './typen.ts';

const ERSETZT = ' (durch After Effects ersetzt)';

/** What the user knows a clip by, also once a result has taken its place. */
export const originalname = ({ assets }: Pick<Projekt, 'assets'>, { label, assetId }: Clip): string =>
  label.replace(ERSETZT, '') || assets[assetId ?? '']?.name || 'Clip';

/** The label of a clip whose place a result has taken. */
export const ersetztLabel = (label = ''): string => `${label.replace(ERSETZT, '') || 'Clip'}${ERSETZT}`;

const SONDERZEICHEN = /[^a-zA-Z0-9äöüÄÖÜß _-]/g;

/** Names the hand-over of a clip: its folder, composition and film. The same clip always gets the same name. */
export function aeName(projekt: Projekt, clip: Clip): string {
  const ohneEndung = originalname(projekt, clip).replace(/\.[a-z0-9]{2,5}$/i, '');
  const name = alsDateiname(ohneEndung, { ohne: SONDERZEICHEN, zeichen: 40 });
  return `${name || 'Clip'}_${clip.id.replace(SONDERZEICHEN, '').slice(-6)}`;
}

/** Where a clip lies, and what its result has to match. */
export function aeBegleit({ settings }: Projekt, clip: Clip, mitAlpha: boolean): AeBegleitdaten {
  const { fps, width, height } = settings;
  const { in: von, out, speed, tempoKurve } = clip;
  return {
    clipId: clip.id,
    spurId: clip.trackId,
    start: clip.start,
    dauer: Math.max(1 / fps, clipDauer(clip)),
    fps,
    breite: width,
    hoehe: height,
    startFrame: Math.round(clip.start * fps),
    gespielt: { in: von, out, speed, ...(tempoKurve && { tempoKurve }) },
    mitAlpha,
    erstellt: new Date().toISOString(),
  };
}
