import { stat } from 'node:fs/promises';
import { basename } from 'node:path';
import type { FarbRoh, Probeergebnis } from '../../src/lib/medien/typen.ts';
import type { Hdrart, Medienart } from '../../src/lib/projekt/typen.ts';
import { inhaltAbdruck } from './abdruck.ts';
import { Lauffehler, run } from './lauf.ts';
import { plane } from './planer.ts';
import { FFPROBE } from './programme.ts';

/** A stream as ffprobe reports it. */
interface Strom {
  codec_type?: string;
  codec_name?: string;
  width?: number;
  height?: number;
  duration?: string;
  nb_frames?: string;
  avg_frame_rate?: string;
  sample_rate?: string;
  pix_fmt?: string;
  color_primaries?: string;
  color_transfer?: string;
  color_space?: string;
  color_range?: string;
  sample_aspect_ratio?: string;
  disposition?: { attached_pic?: number };
  side_data_list?: Record<string, unknown>[];
  tags?: Record<string, string>;
}

interface Bericht {
  format?: { format_name?: string; duration?: string };
  streams?: Strom[];
  frames?: { side_data_list?: Record<string, unknown>[] }[];
}

/** What reading a frame of a file depends on. */
interface Bildart {
  hdr: Hdrart | null;
  standbild: boolean;
}

const STANDBILD_DAUER = 5;
const HDR_TRANSFER: Record<string, Hdrart> = { 'arib-std-b67': 'hlg', smpte2084: 'pq' };
const MIT_ALPHA = /yuva|rgba|argb|bgra|pal8/;

const bildarten = new Map<string, Promise<Bildart>>();

async function fragen(datei: string, ...was: string[]): Promise<Bericht> {
  try {
    return JSON.parse(
      (await run(FFPROBE, ['-v', 'error', '-print_format', 'json', ...was, '-i', datei])).stdout,
    );
  } catch (fehler) {
    if (fehler instanceof Lauffehler) throw new Error('keine lesbare Mediendatei', { cause: fehler });
    throw fehler;
  }
}

const zahl = (text: string | undefined): number => Number.parseFloat(text ?? '') || 0;

function bildrate(bruch: string | undefined): number {
  const [zaehler = 0, nenner = 0] = (bruch ?? '').split('/').map(Number);
  return nenner > 0 ? Math.round((zaehler / nenner) * 1000) / 1000 : 30;
}

function drehung(angaben: Record<string, unknown>[] | undefined, tag?: string): number {
  const angabe = angaben?.find((a) => a.rotation !== undefined);
  return angabe ? Number(angabe.rotation) || 0 : zahl(tag);
}

/** A picture counts as still by its format too: ffprobe gives photos the length of one video frame. */
function istStandbild(format: Bericht['format'], bild: Strom, dauer: number): boolean {
  const name = format?.format_name ?? '';
  return (
    !format?.duration ||
    dauer === 0 ||
    name === 'image2' ||
    name.endsWith('_pipe') ||
    (name === 'gif' && bild.nb_frames === '1')
  );
}

function farbRoh(bild: Strom): FarbRoh {
  return {
    color_primaries: bild.color_primaries ?? null,
    color_transfer: bild.color_transfer ?? null,
    color_space: bild.color_space ?? null,
    color_range: bild.color_range ?? null,
    pix_fmt: bild.pix_fmt ?? null,
    sample_aspect_ratio: bild.sample_aspect_ratio ?? null,
    side_data_list: bild.side_data_list ?? null,
    tags: { rotate: bild.tags?.rotate ?? null, creation_time: bild.tags?.creation_time ?? null },
  };
}

/** Reads a file outside the planner, for work that already holds a slot. */
async function probeRechnen(datei: string): Promise<Probeergebnis> {
  const { format, streams = [] } = await fragen(datei, '-show_format', '-show_streams');
  // Cover art is a picture stream too, but a song with a cover is no video.
  const bild = streams.find((s) => s.codec_type === 'video' && s.disposition?.attached_pic !== 1);
  const ton = streams.find((s) => s.codec_type === 'audio');
  const dauer = zahl(format?.duration ?? bild?.duration ?? ton?.duration);
  const standbild = bild !== undefined && !ton && istStandbild(format, bild, dauer);
  if (bild && !bild.width && !ton) {
    throw new Error(`Das Bild in „${basename(datei)}" lässt sich nicht lesen.`);
  }

  let grad = drehung(bild?.side_data_list, bild?.tags?.rotate);
  if (standbild) {
    // Cameras note a photo's orientation in the picture itself, which only a decoded frame tells.
    const { frames } = await fragen(datei, '-show_frames', '-read_intervals', '%+#1');
    grad = drehung(frames?.[0]?.side_data_list) || grad;
  }
  const liegt = Math.abs(Math.round(grad)) % 180 === 90;
  const [breite = 0, hoehe = 0] = liegt ? [bild?.height, bild?.width] : [bild?.width, bild?.height];

  const hdr = HDR_TRANSFER[bild?.color_transfer ?? ''] ?? null;
  bildarten.set(datei, Promise.resolve({ hdr, standbild }));

  const stand = await stat(datei).catch(() => null);
  const kind: Medienart = standbild ? 'image' : bild ? 'video' : ton ? 'audio' : 'other';
  return {
    kind,
    duration: standbild ? STANDBILD_DAUER : dauer,
    width: breite,
    height: hoehe,
    hdr,
    fps: bildrate(bild?.avg_frame_rate),
    hasAudio: ton !== undefined,
    hasVideo: bild !== undefined,
    vcodec: bild?.codec_name ?? null,
    acodec: ton?.codec_name ?? null,
    sampleRate: ton ? Number.parseInt(ton.sample_rate ?? '', 10) || 48_000 : 48_000,
    hasAlpha: MIT_ALPHA.test(bild?.pix_fmt ?? ''),
    sizeBytes: stand?.size ?? 0,
    mtimeMs: Math.round(stand?.mtimeMs ?? 0),
    inhaltAbdruck: await inhaltAbdruck(datei),
    farbRoh: bild ? farbRoh(bild) : null,
  };
}

/** What a media file is; fails when it can't be read. */
export function probe(datei: string): Promise<Probeergebnis> {
  return plane('klein', `probe|${datei}`, () => probeRechnen(datei));
}

/** What reading a frame of a file depends on, read once for each path; an unreadable file counts as ordinary video. */
export function bildart(datei: string): Promise<Bildart> {
  const bekannt = bildarten.get(datei);
  if (bekannt) return bekannt;
  const neu = probeRechnen(datei).then(
    ({ kind, hdr }) => ({ hdr, standbild: kind === 'image' }),
    () => ({ hdr: null, standbild: false }),
  );
  bildarten.set(datei, neu);
  return neu;
}

/** HDR kind of a file; null also for a file that can't be read. */
export async function hdrArt(datei: string): Promise<Hdrart | null> {
  return (await bildart(datei)).hdr;
}
