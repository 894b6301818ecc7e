import { PROJEKT_VORGABEN, type Vorgabename } from '../projekt/neu.ts';
import type { Medium, Projekteinstellungen } from '../projekt/typen.ts';

/** A format that the start page offers for a new project. */
export interface Formatkarte {
  vorgabe: Vorgabename;
  name: string;
  /** Where such videos go. */
  zweck: string;
}

export const formatKarten: readonly Formatkarte[] = [
  { vorgabe: 'Reels / TikTok 1080x1920', name: 'TikTok 9:16', zweck: 'Reels · TikTok · Shorts' },
  { vorgabe: 'YouTube 1080p 30', name: 'YouTube 16:9', zweck: 'YouTube · Web' },
  { vorgabe: 'Instagram 4:5 1080x1350', name: 'Instagram 4:5', zweck: 'Feed · Karussell' },
  { vorgabe: 'Quadrat 1080x1080', name: 'Quadrat 1:1', zweck: 'Feed · Anzeigen' },
  { vorgabe: 'YouTube 4K 30', name: '4K', zweck: 'Große Auflösung' },
];

/** The format of a new project until the user has chosen a standard one. */
export const START_FORMAT: Vorgabename = 'Reels / TikTok 1080x1920';

/** The longest side and the frame rates that a new project gets by itself. */
const LAENGSTE_SEITE = 3840;
const BILDRATEN = [24, 25, 30, 50, 60];

/** The format of a project in which a video fills the frame and plays picture by picture. */
export function formatVon({
  width,
  height,
  fps,
}: Pick<Medium, 'width' | 'height' | 'fps'>): Pick<Projekteinstellungen, 'width' | 'height' | 'fps'> {
  const anteil = Math.min(1, LAENGSTE_SEITE / Math.max(width, height));
  // Most video formats take even sizes only.
  const gerade = (seite: number) => Math.max(2, Math.round((seite * anteil) / 2) * 2);
  return { width: gerade(width), height: gerade(height), fps: bildrate(fps) };
}

const bildrate = (fps: number): number =>
  BILDRATEN.toSorted((a, b) => Math.abs(a - fps) - Math.abs(b - fps))[0]!;

/** The frame rate that suits most videos; where several do alike, the one that came first. */
export function haeufigsteBildrate(videos: readonly Pick<Medium, 'fps'>[]): number {
  const anzahl = new Map<number, number>();
  for (const { fps } of videos) anzahl.set(bildrate(fps), (anzahl.get(bildrate(fps)) ?? 0) + 1);
  return [...anzahl].toSorted(([, a], [, b]) => b - a)[0]![0];
}

/** Width and height of a format's drawing in pixels: its proportions at one size for all. */
export function formatZeichnung(vorgabe: Vorgabename): { breite: number; hoehe: number } {
  const { width, height } = PROJEKT_VORGABEN[vorgabe];
  const seiten = width / height;
  if (Math.abs(seiten - 1) < 0.01) return { breite: 20, hoehe: 20 };
  return seiten < 1 ? { breite: 24 * seiten, hoehe: 24 } : { breite: 30, hoehe: 30 / seiten };
}
