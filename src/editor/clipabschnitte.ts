import type { ComponentType } from 'react';
import type { Clip, Medium } from '../lib/projekt/typen.ts';
import { Lage } from './inspektor/lage/Lage.tsx';
import { MehrZurLage } from './inspektor/lage/MehrZurLage.tsx';

/** A page of the inspector: a tab of a media clip, or all that there is for a title or sticker. */
export type Seitenname = 'video' | 'audio' | 'tempo' | 'animation' | 'anpassen' | 'text' | 'sticker';

/** A group of settings of a clip. */
export interface Clipabschnitt {
  name: string;
  seiten: readonly Seitenname[];
  /** Which clips have it; all of them when missing. */
  fuer?: (clip: Clip, medium: Medium | undefined) => boolean;
  Inhalt: ComponentType<{ clip: Clip }>;
}

/** Every section of the inspector, in the order in which its pages show them. A new one appears by one row. */
export const CLIPABSCHNITTE: readonly Clipabschnitt[] = [
  { name: 'lage', seiten: ['video'], Inhalt: Lage },
  { name: 'mehrZurLage', seiten: ['video'], Inhalt: MehrZurLage },
];
