import { ANIMATION_STANDARD } from '../animation/standard.ts';
import { neueId } from '../projekt/id.ts';
import { STANDARD_TEXTSTIL } from '../projekt/standard.ts';
import type { StickerStil, TextStil } from '../projekt/stile.ts';
import type { Clip, Medium, Projekt, Spurart } from '../projekt/typen.ts';
import { STICKER_STANDARD } from '../sticker/standard.ts';
import { CLIP_GRUNDWERTE, CLIPFARBE, medienFarbe } from './standard.ts';

/** Seconds that a new title takes. */
export const TEXT_DAUER = 4;

/** Seconds that a new sticker takes. */
export const STICKER_DAUER = 3;

/** Where a new clip stands. */
export type Clipplatz = Pick<Clip, 'trackId' | 'start'>;

type Clipangaben = Clipplatz & Pick<Clip, 'type' | 'out' | 'label' | 'color'> & Partial<Clip>;

/** A clip with an id of its own and the default of every field that isn't given. */
export function neuerClip(angaben: Clipangaben): Clip {
  return {
    id: neueId('clip'),
    assetId: null,
    ...CLIP_GRUNDWERTE,
    ...angaben,
    start: Math.max(0, angaben.start),
  };
}

/** A clip of a whole imported file. */
export function medienClip(assets: Projekt['assets'], medium: Medium, platz: Clipplatz): Clip {
  return neuerClip({
    ...platz,
    type: 'media',
    assetId: medium.id,
    out: medium.duration,
    label: medium.name,
    color: medienFarbe(Object.keys(assets).indexOf(medium.id)),
  });
}

/** A title in the standard look, with the given one over it. */
export function textClip(platz: Clipplatz, stil: Partial<TextStil> = {}): Clip {
  return neuerClip({
    ...platz,
    type: 'text',
    out: TEXT_DAUER,
    muted: true,
    label: 'Text',
    color: CLIPFARBE.text,
    text: { ...STANDARD_TEXTSTIL, ...stil },
  });
}

/** A sticker in the standard look, with the given values over it. */
export function stickerClip(platz: Clipplatz, werte: Partial<StickerStil> = {}): Clip {
  return neuerClip({
    ...platz,
    type: 'sticker',
    out: STICKER_DAUER,
    muted: true,
    label: 'Aufkleber',
    color: CLIPFARBE.sticker,
    sticker: { ...STICKER_STANDARD, ...werte },
    animation: { ...ANIMATION_STANDARD },
  });
}

/** Whether a file can be shown on a video track. */
export function hatBild(medium: Medium): boolean {
  return medium.hasVideo || medium.kind === 'image';
}

/** The kind of track that a file belongs on when nobody chose one. */
export function spurartFuer(medium: Medium): Spurart {
  return hatBild(medium) ? 'video' : 'audio';
}
