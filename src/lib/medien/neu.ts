import { neueId } from '../projekt/id.ts';
import type { Medium } from '../projekt/typen.ts';
import { quellFarbeAus } from './quellfarbe.ts';
import type { Probeantwort } from './typen.ts';

/** Marks assets whose previews are of today's kind; one with another number is read anew. */
export const CACHE_FASSUNG = 6;

/** The record of a file that has just been read. */
export function neuesMedium(probe: Probeantwort, folderId: string | null): Medium {
  return {
    id: neueId('a'),
    path: probe.path,
    name: probe.name,
    kind: probe.kind,
    duration: probe.duration,
    width: probe.width,
    height: probe.height,
    fps: probe.fps,
    hasAudio: probe.hasAudio,
    hasVideo: probe.hasVideo,
    hasAlpha: probe.hasAlpha,
    sampleRate: probe.sampleRate,
    sizeBytes: probe.sizeBytes,
    inhaltAbdruck: probe.inhaltAbdruck,
    thumb: probe.thumb,
    proxy: null,
    cacheV: CACHE_FASSUNG,
    hdr: probe.hdr,
    farbe: quellFarbeAus(probe.farbRoh),
    folderId,
  };
}

/** What somebody has found out about a file's content. */
const GEMESSEN = {
  aufnahme: undefined,
  peaks: undefined,
  pegel: undefined,
  redet: undefined,
  strip: undefined,
  beats: undefined,
  seiten: undefined,
  bpm: undefined,
  lufs: undefined,
  spitze: undefined,
  bildFarbe: undefined,
  bildPunkte: undefined,
  bildStellen: undefined,
  bildBegriffe: undefined,
  bildBefund: undefined,
  motiv: undefined,
} satisfies Partial<Medium>;

/** What becomes of a record when its file was recorded anew under the old name: nothing that was measured holds. */
export function neuAufgenommen(medium: Medium, probe: Probeantwort): Partial<Medium> {
  const { farbe, ...neu } = neuesMedium(probe, medium.folderId);
  const { id, name, path } = medium;
  return { ...neu, ...GEMESSEN, id, name, path, ...(!medium.farbe?.vonHand && { farbe }) };
}

/** What reading a file anew changes in its record. Colours that the user set by hand stay. */
export function neuGelesen(medium: Medium, probe: Probeantwort): Partial<Medium> {
  return {
    thumb: probe.thumb ?? medium.thumb,
    cacheV: CACHE_FASSUNG,
    hdr: probe.hdr,
    width: probe.width || medium.width,
    height: probe.height || medium.height,
    duration: probe.duration || medium.duration,
    hasAlpha: probe.hasAlpha,
    ...(!medium.farbe?.vonHand && { farbe: quellFarbeAus(probe.farbRoh) }),
  };
}
