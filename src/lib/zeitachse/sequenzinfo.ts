import { minSek } from '../medien/text.ts';
import type { Sequenz } from '../projekt/typen.ts';
import { letztesEnde } from '../tempo/dauer.ts';

/** Format, number of clips and length of a timeline: "1920×1080 · 3 Clips · 1:05". */
export function sequenzInfo({ settings, clips }: Pick<Sequenz, 'settings' | 'clips'>): string {
  const anzahl = `${clips.length} ${clips.length === 1 ? 'Clip' : 'Clips'}`;
  return `${settings.width}×${settings.height} · ${anzahl} · ${minSek(letztesEnde(clips))}`;
}
