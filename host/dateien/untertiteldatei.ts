import { readFile } from 'node:fs/promises';
import { analyse } from 'chardet';
import type { Untertiteltext } from '../../src/lib/untertitel/datei.ts';
import { dateistand } from './nachsehen.ts';

/** So many bytes tell a file's encoding; looking at more takes half a second a megabyte. */
const PROBE = 64 * 1024;
/** The subtitles of a whole day are shorter. */
const HOECHSTENS = 20 * 1024 ** 2;

/** Percent of certainty up to which a guess is none: a file with one umlaut could be in any encoding. */
const RATLOS = 10;

/** What Windows wrote holds all letters of the standard beside it, and quotes and dashes as well. */
const WIE_WINDOWS: Readonly<Record<string, string>> = {
  'ISO-8859-6': 'windows-1256',
  'ISO-8859-7': 'windows-1253',
  'ISO-8859-8': 'windows-1255',
};

function dekodiert(bytes: Uint8Array, schrift: string): string | null {
  try {
    // Node loses the quotes and dashes of some encodings unless it reads a stream. In one, half a letter at the end is no
    // fault, and "Café" from Windows would pass for UTF-8 without its last.
    return new TextDecoder(schrift, { fatal: true }).decode(bytes, { stream: schrift !== 'utf-8' });
  } catch {
    return null;
  }
}

/** The text of a subtitle file. Older programs write each country's letters their own way, and none says which. */
export function untertitelText(bytes: Uint8Array): Untertiteltext {
  const marke = { fffe: 'utf-16le', feff: 'utf-16be' }[Buffer.from(bytes.subarray(0, 2)).toString('hex')];
  const sicher = dekodiert(bytes, marke ?? 'utf-8');
  if (sicher !== null) return { text: sicher, geraten: false };
  // Until its first letter of its own every encoding looks the same.
  const ab = Math.max(
    0,
    bytes.findIndex((byte) => byte > 127),
  );
  for (const { name, confidence } of analyse(bytes.subarray(ab, ab + PROBE))) {
    const text = confidence > RATLOS ? dekodiert(bytes, WIE_WINDOWS[name] ?? name) : null;
    if (text !== null) return { text, geraten: true };
  }
  return { text: dekodiert(bytes, 'windows-1252') ?? '', geraten: true };
}

export async function untertitelLesen(pfad: string): Promise<Untertiteltext> {
  if ((await dateistand(pfad)).size > HOECHSTENS) throw new Error('Das ist keine Untertiteldatei.');
  return untertitelText(await readFile(pfad));
}
