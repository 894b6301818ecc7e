import { extname } from 'node:path';
import { dateistueck } from './dateistueck.ts';
import { AUDIO_EXT, HANDYFOTO_EXT, IMAGE_EXT, VIDEO_EXT } from './medienendungen.ts';

/** Endings of further media that people import by "Alle Dateien". */
const WEITERE = [
  ...['3g2', '3gp', 'asf', 'dv', 'f4v', 'm2t', 'm2ts', 'm2v', 'mod', 'mpe', 'mxf', 'ogv', 'ts', 'vob'],
  ...['aif', 'aifc', 'amr', 'caf', 'm4b', 'mka', 'mp2', 'oga', 'weba', 'wma'],
  ...['avif', 'jfif', ...HANDYFOTO_EXT],
];
const ENDUNGEN = new Set([...VIDEO_EXT, ...AUDIO_EXT, ...IMAGE_EXT, ...WEITERE]);

const ANFANG = 4096;
/** What media have in their first bytes, by its place. */
const KENNUNGEN: readonly { ab: number; bytes: readonly string[] }[] = [
  // MP4, MOV, HEIC, AVIF
  { ab: 4, bytes: ['ftyp', 'moov', 'mdat', 'wide', 'free', 'skip', 'pnot'] },
  // MKV and WebM, WMV, MPEG, MXF, DV
  { ab: 0, bytes: ['\x1aE\xdf\xa3', '0&\xb2u', '\0\0\x01', '\x06\x0e+4', '\x1f\x07\0'] },
  { ab: 0, bytes: ['RIFF', 'RIFX', 'RF64', 'FORM', 'OggS', 'fLaC', 'ID3', 'ADIF', 'FLV', 'caff', '#!AMR'] },
  // Pictures
  { ab: 0, bytes: ['\xff\xd8\xff', '\x89PNG', 'GIF8', 'BM', 'II*\0', 'MM\0*'] },
];
/** Frames of MP3 and AAC, whose files may begin with anything. No text has these bytes. */
const TONRAHMEN = /\xff[\xe2-\xff]/;
/** Transport streams have a "G" at the start of every packet. */
const PAKETE = /^G.{187}G|^.{4}G.{191}G/s;

function beginntAlsMedium(anfang: string): boolean {
  return (
    KENNUNGEN.some(({ ab, bytes }) => bytes.some((kennung) => anfang.startsWith(kennung, ab))) ||
    TONRAHMEN.test(anfang) ||
    PAKETE.test(anfang)
  );
}

/**
 * Whether a file is a film, a sound or a picture, by its name and by how it begins. A project file may come from a
 * stranger, and its paths must never lead to anything else of the user's.
 */
export async function istMedium(pfad: string): Promise<boolean> {
  if (!ENDUNGEN.has(extname(pfad).slice(1).toLowerCase())) return false;
  const anfang = await dateistueck(pfad, 0, ANFANG).catch(() => null);
  return anfang !== null && beginntAlsMedium(anfang.toString('latin1'));
}
