import { nameAusPfad } from '../../../lib/medien/pfad.ts';
import type { Clip, Projekt } from '../../../lib/projekt/typen.ts';

/** The first characters of a text, none of them cut in half. */
const anfang = (text: string, laenge: number) => Array.from(text).slice(0, laenge).join('');

/** Names a clip by what it shows. */
export function clipTitel(clip: Clip, assets: Projekt['assets']): string {
  if (clip.type === 'text') return `Titel „${anfang(clip.text?.content ?? '', 20) || 'ohne Text'}"`;
  if (clip.type === 'sticker') return 'Aufkleber';
  const medium = assets[clip.assetId ?? ''];
  const name = medium && (medium.name || nameAusPfad(medium.path));
  if (!name) return 'Clip';
  return name.length > 28 ? `${anfang(name, 27)}…` : name;
}
