import type { Vorgabename } from '../projekt/neu.ts';

/** A project that is already set up. */
export interface Projektvorlage {
  name: string;
  vorgabe: Vorgabename;
  /** Title that stands in it; none leaves the project empty. */
  titel?: { text: string; lage: 'unten' | 'mitte' };
  info: string;
  farbe: 'a' | 'b' | 'c' | 'd';
}

export const projektVorlagen: readonly Projektvorlage[] = [
  {
    name: 'Reel mit Hook',
    vorgabe: 'Reels / TikTok 1080x1920',
    titel: { text: 'Dein Hook hier', lage: 'unten' },
    info: '9:16 · Titel unten',
    farbe: 'a',
  },
  { name: 'Reel ohne Titel', vorgabe: 'Reels / TikTok 1080x1920', info: '9:16 · leer', farbe: 'b' },
  { name: 'YouTube-Video', vorgabe: 'YouTube 1080p 30', info: '16:9 · leer', farbe: 'c' },
  {
    name: 'Produktclip',
    vorgabe: 'Quadrat 1080x1080',
    titel: { text: 'Jetzt sparen', lage: 'mitte' },
    info: '1:1 · Titel mittig',
    farbe: 'd',
  },
];
