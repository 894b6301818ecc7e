import type { Projektfarbe, Quellfarbe } from '../projekt/farbtypen.ts';
import { istHdr } from './eingang.ts';

/** What the user reads about the colours of a file and of the finished film. */

const FELDNAMEN: Record<string, string> = {
  primaer: 'Farbumfang',
  transfer: 'Gammakurve',
  matrix: 'Farbmatrix',
  bereich: 'Wertebereich',
  bits: 'Bittiefe',
  pixelSeite: 'Pixelform',
};

/** Names what a file doesn't say about its colours; null when it says all or the user has set them. */
export function annahmeText({ angenommen, vonHand }: Quellfarbe): string | null {
  if (vonHand || !angenommen.length) return null;
  const felder = angenommen.map((feld) => FELDNAMEN[feld] ?? feld).join(', ');
  return `In der Datei fehlt: ${felder}. Velmo nimmt den üblichen Fall an.`;
}

/** Says that the monitor can't show HDR material as the export writes it; null for all other. */
export const vorschauWeicht = ({ transfer }: Quellfarbe): string | null =>
  istHdr(transfer)
    ? 'HDR-Material: Vorschau und Export rechnen es in normale Farben um (SDR). Solange die Arbeitskopie fehlt, kann die Vorschau noch anders aussehen.'
    : null;

/** The colours of the finished film. */
export const ausgabeText = ({ ausgabe }: Projektfarbe): string =>
  `Rec.709 · ${ausgabe === 'srgb' ? 'sRGB-Gamma' : 'BT.709-Gamma'} · begrenzter Wertebereich (16–235)`;
