import { begrenzt } from '../../../lib/begrenzt.ts';
import type { Clip } from '../../../lib/projekt/typen.ts';
import { clipDauer } from '../../../lib/tempo/dauer.ts';

/** The fields of a clip that hold the seconds of a fade. */
export type Blendenfeld = 'bildEin' | 'bildAus' | 'fadeIn' | 'fadeOut';

/** What each fade does, in words, and the fade at the clip's other end, which it must leave room for. */
export const BLENDEN = {
  bildEin: { was: 'Bild einblenden', ende: 'ein', andere: 'bildAus' },
  bildAus: { was: 'Bild ausblenden', ende: 'aus', andere: 'bildEin' },
  fadeIn: { was: 'Ton einblenden', ende: 'ein', andere: 'fadeOut' },
  fadeOut: { was: 'Ton ausblenden', ende: 'aus', andere: 'fadeIn' },
} as const satisfies Record<Blendenfeld, { was: string; ende: 'ein' | 'aus'; andere: Blendenfeld }>;

/** Seconds of a fade. */
export function blendenDauer(clip: Clip, feld: Blendenfeld): number {
  return Math.max(0, clip[feld] ?? 0);
}

/** The fade after its handle moved by `sekunden` from where the clip had it. */
export function blendeGezogen(vorher: Clip, feld: Blendenfeld, sekunden: number): number {
  const { ende, andere } = BLENDEN[feld];
  const gewuenscht = blendenDauer(vorher, feld) + (ende === 'ein' ? sekunden : -sekunden);
  const platz = Math.max(0, clipDauer(vorher) - blendenDauer(vorher, andere));
  return Math.round(begrenzt(gewuenscht, 0, platz) * 100) / 100;
}
