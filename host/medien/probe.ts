import { basename } from 'node:path';
import type { Probeergebnis } from '../../src/lib/medien/typen.ts';
import type { Medienart } from '../../src/lib/projekt/typen.ts';
import { dateistand } from '../dateien/nachsehen.ts';
import { befund } from './befund.ts';
import { farbRoh } from './ffprobe.ts';
import { gezeigteMasse } from './masse.ts';
import { plane } from './planer.ts';

const STANDBILD_DAUER = 5;

function bildrate(bruch: string | undefined): number {
  const [zaehler = 0, nenner = 0] = (bruch ?? '').split('/').map(Number);
  return nenner > 0 ? Math.round((zaehler / nenner) * 1000) / 1000 : 30;
}

async function probeRechnen(datei: string): Promise<Probeergebnis> {
  const gefunden = await befund(datei);
  const { bild, ton, standbild, dauer } = gefunden;
  if (bild && !bild.width && !ton) {
    throw new Error(`Das Bild in „${basename(datei)}" lässt sich nicht lesen.`);
  }
  const stand = await dateistand(datei);
  const kind: Medienart = standbild ? 'image' : bild ? 'video' : ton ? 'audio' : 'other';
  return {
    kind,
    duration: standbild ? STANDBILD_DAUER : dauer,
    ...(await gezeigteMasse(datei, gefunden)),
    hdr: gefunden.hdr,
    fps: bildrate(bild?.avg_frame_rate),
    hasAudio: ton !== undefined,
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
  return plane('klein', `probe|${datei}`, () => probeRechnen(datei));
}
