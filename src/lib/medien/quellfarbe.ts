import type { Quellfarbe } from '../projekt/farbtypen.ts';
import type { FarbRoh } from './typen.ts';

/** The probe's names of colour primaries and what they mean here. */
const PRIMAER_NAMEN: Record<string, string> = {
  bt709: 'bt709',
  bt2020: 'bt2020',
  bt470bg: 'bt601',
  smpte170m: 'bt601',
  smpte432: 'smpte432',
  smpte431: 'smpte432',
};

const TRANSFER_NAMEN: Record<string, string> = {
  bt709: 'bt709',
  smpte170m: 'bt709',
  bt470bg: 'bt709',
  iec61966_2_1: 'srgb',
  'iec61966-2-1': 'srgb',
  smpte2084: 'smpte2084',
  'arib-std-b67': 'arib-std-b67',
  linear: 'linear',
};

const MATRIX_NAMEN: Record<string, string> = {
  bt709: 'bt709',
  bt2020nc: 'bt2020nc',
  bt2020_ncl: 'bt2020nc',
  bt470bg: 'bt601',
  smpte170m: 'bt601',
};

const BEREICH_NAMEN: Record<string, Quellfarbe['bereich']> = {
  pc: 'pc',
  full: 'pc',
  tv: 'tv',
  limited: 'tv',
};

/** Bit depth of a pixel format, read from its name. */
export function bitsAusPixelformat(name: string | null | undefined): number {
  const ziffern = /p(\d{1,2})(?:le|be)?$/.exec(name ?? '')?.[1];
  if (ziffern) return Number(ziffern);
  return name?.includes('p16') ? 16 : 8;
}

/** Rotation in degrees: the display matrix counts before the older tag. */
function drehungAus(roh: FarbRoh | null): number {
  const matrix = roh?.side_data_list?.find((eintrag) => eintrag.rotation !== undefined);
  return Number(matrix ? matrix.rotation : roh?.tags?.rotate) || 0;
}

function hdrMetaAus(roh: FarbRoh | null): Quellfarbe['hdrMeta'] {
  const eintrag = (art: string) =>
    roh?.side_data_list?.find((einer) => String(einer.side_data_type).toLowerCase().includes(art)) ?? null;
  const mastering = eintrag('mastering');
  const licht = eintrag('content light');
  return mastering || licht ? { mastering, licht } : null;
}

/** Without a tag the size tells: HD has a matrix of its own, and players go by that. */
const uebliche = (roh: FarbRoh | null): Quellfarbe['matrix'] =>
  roh?.width && roh.height && roh.width < 1280 && roh.height <= 576 ? 'bt601' : 'bt709';

/** How a file's colours are to be read. What its tags leave open is assumed and named in `angenommen`. */
export function quellFarbeAus(roh: FarbRoh | null): Quellfarbe {
  const angenommen: string[] = [];
  function gelesen<T extends string>(feld: string, namen: Record<string, T>, wert: unknown, sonst: T): T {
    const name = typeof wert === 'string' ? wert.trim().toLowerCase() : '';
    if (Object.hasOwn(namen, name)) return namen[name]!;
    angenommen.push(feld);
    return sonst;
  }

  const primaer = gelesen('primaer', PRIMAER_NAMEN, roh?.color_primaries, 'bt709');
  const transfer = gelesen('transfer', TRANSFER_NAMEN, roh?.color_transfer, 'bt709');
  const matrix = gelesen('matrix', MATRIX_NAMEN, roh?.color_space, uebliche(roh));
  const bereich = gelesen('bereich', BEREICH_NAMEN, roh?.color_range, 'tv');
  if (!roh?.pix_fmt) angenommen.push('bits');
  const [, breite, hoehe] = /^(\d+):(\d+)$/.exec(roh?.sample_aspect_ratio ?? '') ?? [];
  if (!hoehe) angenommen.push('pixelSeite');

  return {
    primaer,
    transfer,
    matrix,
    bereich,
    bits: bitsAusPixelformat(roh?.pix_fmt),
    // "0:1" is how a file says that it doesn't know; no ratio with a zero can be meant.
    pixelSeite: Number(breite) && Number(hoehe) ? Number(breite) / Number(hoehe) : 1,
    drehung: drehungAus(roh),
    aufgenommen: roh?.tags?.creation_time ?? null,
    hdrMeta: hdrMetaAus(roh),
    angenommen,
  };
}
