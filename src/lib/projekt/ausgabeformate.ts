import type { Projekteinstellungen } from './typen.ts';

/** The frames in which films are published. */
export const AUSGABEFORMATE = [
  { name: '9:16', info: 'TikTok · Reels · Shorts', w: 1080, h: 1920 },
  { name: '16:9', info: 'YouTube · Web', w: 1920, h: 1080 },
  { name: '1:1', info: 'Feed · Anzeigen', w: 1080, h: 1080 },
  { name: '4:5', info: 'Instagram-Feed', w: 1080, h: 1350 },
] as const;

/** The frame size of a format; nothing for an unknown one. */
export function formatGroesse(
  name: string | null | undefined,
): Partial<Pick<Projekteinstellungen, 'width' | 'height'>> {
  const format = AUSGABEFORMATE.find((eines) => eines.name === name);
  return format ? { width: format.w, height: format.h } : {};
}
