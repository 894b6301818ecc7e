import { basename } from 'node:path';
import type { Hdrart } from '../../src/lib/projekt/typen.ts';
import { inhaltAbdruck } from './abdruck.ts';
import { schluessel } from './cache.ts';
import { istP3 } from './farbprofil.ts';
import {
  durchzaehlen,
  ersteBeigaben,
  type Ffprobebericht,
  ffprobeZahl,
  fragen,
  type Strom,
} from './ffprobe.ts';
import { fotokopf } from './fotokopf.ts';

/** What reading a media file depends on. */
export interface Befund {
  /** Sample fingerprint of the content. */
  abdruck: string;
  /** What kind of file it is, by ffmpeg's name. */
  format: string;
  /** The first picture and sound track. */
  bild: Strom | undefined;
  ton: Strom | undefined;
  /** How many sound tracks there are. */
  tonspuren: number;
  /** Seconds; a still picture has none to speak of. */
  dauer: number;
  standbild: boolean;
  transparent: boolean;
  hdr: Hdrart | null;
  /** Time stamp of the file's start in formats without an index, where a jump only finds key frames; null in all others. */
  stempel: number | null;
}

const OHNE_VERZEICHNIS = ['mpegts', 'mpeg'];
const HDR_TRANSFER: Record<string, Hdrart> = { 'arib-std-b67': 'hlg', smpte2084: 'pq' };
const MIT_ALPHA = /yuva|rgba|argb|abgr|bgra|gbrap|pal8|^ya\d/;

/** Files examined: by their state, so that one replaced under its name is examined anew. */
const nachStand = new Map<string, Promise<Befund>>();
/** By their content and name, by which ffmpeg takes its reader too; that spares a file that was only moved or dated anew. */
const nachInhalt = new Map<string, Promise<Omit<Befund, 'abdruck'>>>();

/** A photo by its format; ffprobe gives it the length of one video frame. */
function istFoto({ format }: Ffprobebericht, bild: Strom): boolean {
  const name = format?.format_name ?? '';
  return name === 'image2' || name.endsWith('_pipe') || (name === 'gif' && bild.nb_frames === '1');
}

/** Browsers mark every recording as transparent; only the pictures themselves tell. */
async function istTransparent(datei: string, bild: Strom): Promise<boolean> {
  if (MIT_ALPHA.test(bild.pix_fmt ?? '')) return true;
  const gesagt = Object.entries(bild.tags ?? {}).some(
    ([name, wert]) => name.toLowerCase() === 'alpha_mode' && wert === '1',
  );
  return gesagt && (await ersteBeigaben(datei)).includes('Matroska BlockAdditional');
}

async function untersuchen(datei: string): Promise<Omit<Befund, 'abdruck'>> {
  const { geschaetzt, klagt, ...bericht } = await fragen(datei, '-show_format', '-show_streams');
  const { format, streams = [] } = bericht;
  // Cover art is a picture track too, but a song with a cover is no video.
  const bild = streams.find((s) => s.codec_type === 'video' && s.disposition?.attached_pic !== 1);
  if (klagt && bild && (await ersteBeigaben(datei)).includes('Encryption info'))
    throw new Error('der Film ist mit einem Kopierschutz verschlüsselt');
  const tonspuren = streams.filter((s) => s.codec_type === 'audio');
  const [ton] = tonspuren;

  let dauer = ffprobeZahl(format?.duration ?? bild?.duration ?? ton?.duration);
  let standbild = bild !== undefined && !ton && istFoto(bericht, bild);
  // Recordings of browsers store no length, and that of some sound files is only guessed from their size.
  if (!standbild && (geschaetzt || dauer === 0) && (bild || ton)) {
    const gezaehlt = await durchzaehlen(datei);
    dauer = gezaehlt.dauer || dauer;
    standbild = bild !== undefined && !ton && gezaehlt.bilder <= 1;
  }
  if (standbild && bild && istP3(await fotokopf(datei))) bild.color_primaries = 'smpte432';
  return {
    // Related formats share one reader, which answers to each of their names.
    format: format?.format_name?.split(',')[0] ?? '',
    bild,
    ton,
    tonspuren: tonspuren.length,
    dauer,
    standbild,
    transparent: bild !== undefined && (await istTransparent(datei, bild)),
    hdr: HDR_TRANSFER[bild?.color_transfer ?? ''] ?? null,
    stempel: OHNE_VERZEICHNIS.includes(format?.format_name ?? '') ? ffprobeZahl(format?.start_time) : null,
  };
}

/** Gives what is known under a name, or finds it out; a failure isn't kept. */
function einmal<T>(bekannte: Map<string, Promise<T>>, name: string, finden: () => Promise<T>): Promise<T> {
  const bekannt = bekannte.get(name);
  if (bekannt) return bekannt;
  const neu = finden();
  bekannte.set(name, neu);
  neu.catch(() => bekannte.delete(name));
  return neu;
}

/** Examines a file, once for each content; fails when it can't be read, and then asks again next time. */
export async function befund(datei: string): Promise<Befund> {
  return einmal(nachStand, await schluessel(datei), async () => {
    const abdruck = await inhaltAbdruck(datei);
    // What can't be read has no fingerprint, and nothing in common with others.
    const neu = () => untersuchen(datei);
    const inhalt = abdruck && `${abdruck}|${basename(datei)}`;
    return { ...(await (inhalt ? einmal(nachInhalt, inhalt, neu) : neu())), abdruck };
  });
}
