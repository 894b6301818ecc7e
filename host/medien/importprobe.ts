import { basename } from 'node:path';
import type { Probeantwort, Probeergebnis } from '../../src/lib/medien/typen.ts';
import { probe } from './probe.ts';
import { thumbnail } from './vorschau.ts';

const HOEHE = 320;

/** Recordings of phones begin nearly black, so the frame is taken a little way in. */
export function kachelzeit({ kind, duration }: Pick<Probeergebnis, 'kind' | 'duration'>): number {
  return kind === 'image' || duration <= 2 ? 0 : Math.min(3, 0.12 * duration);
}

async function kachelbild(datei: string, ergebnis: Probeergebnis): Promise<string | null> {
  if (!ergebnis.hasVideo) return null;
  const zeit = kachelzeit(ergebnis);
  const bild = await thumbnail(datei, zeit, HOEHE).catch(() => null);
  return bild ?? (zeit > 0 ? thumbnail(datei, 0, HOEHE).catch(() => null) : null);
}

/** What a file is, with the picture for its tile; fails only when the file can't be read. */
export async function probeMitBild(datei: string): Promise<Probeantwort> {
  const ergebnis = await probe(datei);
  return { ...ergebnis, thumb: await kachelbild(datei, ergebnis), path: datei, name: basename(datei) };
}
