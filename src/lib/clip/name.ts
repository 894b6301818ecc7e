import type { Clip, Medium } from '../projekt/typen.ts';
import { clipEnde } from '../tempo/dauer.ts';
import { zeitMinSek } from '../zeitachse/zeittext.ts';

/** What a clip is called on its tile. */
export function clipName(clip: Clip, medium: Medium | undefined): string {
  if (clip.type === 'text') return clip.text?.content.trim().split('\n')[0] || 'Text';
  if (clip.sticker?.art === 'emoji') return clip.sticker.zeichen;
  return medium?.name ?? clip.label;
}

/** The same with its time, for those who don't see where it lies. */
export const clipOrt = (clip: Clip, medium: Medium | undefined): string =>
  `${clipName(clip, medium)}, ${zeitMinSek(clip.start)} bis ${zeitMinSek(clipEnde(clip))}`;
