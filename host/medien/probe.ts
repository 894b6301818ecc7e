/*
 * Works out what a media file is and gathers it in one record. `befund` examines the file, other
 * helpers derive the shown size, frame rate and colours from its findings, and the whole runs as a
 * small job of the planner.
 */
import { basename } from 'node:path';
import type { Probeergebnis } from '../../src/lib/medien/typen.ts';
import type { Medienart } from '../../src/lib/projekt/typen.ts';
import { dateistand } from '../dateien/nachsehen.ts';
import { befund } from './befund.ts';
import { farbRoh, gemesseneBildrate } from './ffprobe.ts';
import { gezeigteMasse } from './masse.ts';
import { plane } from './planer.ts';

const STANDBILD_DAUER = 5;

async function probeRechnen(datei: string): Promise<Probeergebnis> {
  const gefunden = await befund(datei);
  const { bild, ton, standbild, dauer } = gefunden;
  // A picture without a width is an error only when there is no sound either; with sound the file
  // is still described.
  if (bild && !bild.width && !ton) {
    throw new Error(`Das Bild in „${basename(datei)}" lässt sich nicht lesen.`);
  }
  const stand = await dateistand(datei);
  const { b: width, h: height } = await gezeigteMasse(datei, gefunden);
  // The order decides: a still comes before a moving picture and a picture before sound, so a film
  // with sound is a video.
  const kind: Medienart = standbild ? 'image' : bild ? 'video' : ton ? 'audio' : 'other';
  return {
    kind,
    duration: standbild ? STANDBILD_DAUER : dauer,
    width,
    height,
    hdr: gefunden.hdr,
    fps: Math.round(gemesseneBildrate(bild) * 1000) / 1000,
    hasAudio: ton !== undefined,
    tonspuren: gefunden.tonspuren,
    hasVideo: bild !== undefined,
    vcodec: bild?.codec_name ?? null,
    acodec: ton?.codec_name ?? null,
    sampleRate: ton ? Number.parseInt(ton.sample_rate ?? '', 10) || 48_000 : 48_000,
    hasAlpha: gefunden.transparent,
    sizeBytes: stand.size,
    mtimeMs: Math.round(stand.mtimeMs),
    inhaltAbdruck: gefunden.abdruck,
    farbRoh: bild ? farbRoh(bild) : null,
  };
}

/** What a media file is; fails when it can't be read. */
export function probe(datei: string): Promise<Probeergebnis> {
  // Calls for the same path share one run while it waits or works. The key is freed at its end, so
  // a later call computes again.
  return plane('klein', `probe|${datei}`, () => probeRechnen(datei));
}
