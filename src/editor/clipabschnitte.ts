import type { ComponentType } from 'react';
import type { Clip, Medium } from '../lib/projekt/typen.ts';
import { AeAbschnitt } from './aftereffects/AeAbschnitt.tsx';
import { AnimationsAbschnitt, Animationsseite } from './inspektor/AnimationsAbschnitt.tsx';
import { Equalizer } from './inspektor/audio/Equalizer.tsx';
import { Lautstaerke } from './inspektor/audio/Lautstaerke.tsx';
import { Tonschalter } from './inspektor/audio/Tonschalter.tsx';
import { EffektKette } from './inspektor/effekte/EffektKette.tsx';
import { Farbe } from './inspektor/farbe/Farbe.tsx';
import { MaskenPanel } from './inspektor/masken/MaskenPanel.tsx';
import { SpurmattePanel } from './inspektor/masken/SpurmattePanel.tsx';
import { AufkleberAbschnitt } from './inspektor/sticker/AufkleberAbschnitt.tsx';
import { Tempo } from './inspektor/tempo/Tempo.tsx';
import { Aufbau } from './inspektor/text/Aufbau.tsx';
import { Text } from './inspektor/text/Text.tsx';
import { TextProfiAbschnitt } from './inspektor/text/TextProfiAbschnitt.tsx';
import { Greenscreen } from './inspektor/video/Greenscreen.tsx';
import { Lage } from './inspektor/video/Lage.tsx';
import { MehrZurLage } from './inspektor/video/MehrZurLage.tsx';
import { SchnelleEffekte } from './inspektor/video/SchnelleEffekte.tsx';
import { ShortsAusschnittAbschnitt } from './inspektor/video/ShortsAusschnitt.tsx';
import { StabilisierenAbschnitt } from './inspektor/video/Stabilisieren.tsx';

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
  { name: 'text', seiten: ['text'], Inhalt: Text },
  { name: 'aufbau', seiten: ['text'], Inhalt: Aufbau },
  { name: 'textProfi', seiten: ['text'], Inhalt: TextProfiAbschnitt },
  { name: 'aufkleber', seiten: ['sticker'], Inhalt: AufkleberAbschnitt },

  { name: 'lage', seiten: ['video', 'text', 'sticker'], Inhalt: Lage },
  { name: 'mehrZurLage', seiten: ['video', 'text', 'sticker'], Inhalt: MehrZurLage },
  { name: 'greenscreen', seiten: ['video'], Inhalt: Greenscreen },
  { name: 'masken', seiten: ['video'], Inhalt: MaskenPanel },
  { name: 'spurmatte', seiten: ['video'], Inhalt: SpurmattePanel },
  { name: 'effektkette', seiten: ['video', 'text', 'sticker'], Inhalt: EffektKette },
  { name: 'schnelleEffekte', seiten: ['video'], Inhalt: SchnelleEffekte },
  { name: 'shortsAusschnitt', seiten: ['video'], Inhalt: ShortsAusschnittAbschnitt },
  {
    name: 'stabilisieren',
    seiten: ['video'],
    fuer: (_, medium) => medium?.kind === 'video',
    Inhalt: StabilisierenAbschnitt,
  },
  {
    name: 'afterEffects',
    seiten: ['video'],
    fuer: (_, medium) => medium !== undefined,
    Inhalt: AeAbschnitt,
  },
  { name: 'animation', seiten: ['text', 'sticker'], Inhalt: AnimationsAbschnitt },

  { name: 'lautstaerke', seiten: ['audio'], Inhalt: Lautstaerke },
  { name: 'equalizer', seiten: ['audio'], Inhalt: Equalizer },
  { name: 'tonschalter', seiten: ['audio'], Inhalt: Tonschalter },

  { name: 'tempo', seiten: ['tempo'], Inhalt: Tempo },
  { name: 'animationsseite', seiten: ['animation'], Inhalt: Animationsseite },
  { name: 'farbe', seiten: ['anpassen'], Inhalt: Farbe },
];
