import { begrenzt } from '../../../src/lib/begrenzt.ts';
import type { Linkladestand } from '../../../src/lib/link/typen.ts';

/** How yt-dlp shall write its progress, so that we can read it. */
export const FORTSCHRITT_VORLAGE =
  'VELMO %(progress._percent_str)s %(progress._downloaded_bytes_str)s %(progress._total_bytes_estimate_str)s %(progress._speed_str)s %(progress._eta_str)s';

/** Its words for what it doesn't know. */
const UNBEKANNT = new Set(['Unknown', 'N/A', 'NA']);
const bekannt = (wort: string) => (UNBEKANNT.has(wort) ? '' : wort);

/** Reads a line of progress; null for any other line. */
export function fortschrittLesen(zeile: string): Linkladestand | null {
  if (!zeile.startsWith('VELMO ')) return null;
  const [, prozent = '', geladen = '', gesamt = '', tempo = '', rest = ''] = zeile
    .replace('Unknown B/s', 'Unknown')
    .trim()
    .split(/\s+/);
  const zahl = Number.parseFloat(prozent.replace('%', ''));
  return {
    anteil: Number.isNaN(zahl) ? null : begrenzt(zahl, 0, 100),
    geladen: bekannt(geladen),
    gesamt: bekannt(gesamt),
    tempo: bekannt(tempo),
    rest: bekannt(rest),
  };
}
