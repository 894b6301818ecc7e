/*
 * Maps each page of the clip inspector to the groups of settings on it, as one flat, ordered
 * table. A row pairs a component with the pages that carry it and, where not every clip qualifies,
 * a test on the clip and its medium. The content of a page is thus the rows that list it and whose
 * test passes, from top to bottom. Since a row may list several pages, moving it changes its place
 * on each of them.
 */
import type { ComponentType } from 'react';
import type { Clip, Medium } from '../lib/projekt/typen.ts';
import { AeAbschnitt } from './aftereffects/AeAbschnitt.tsx';
import { AnimationsAbschnitt, OffenerAnimationsAbschnitt } from './inspektor/AnimationsAbschnitt.tsx';
import { BeatAbschnitt } from './inspektor/audio/BeatAbschnitt.tsx';
import { EqualizerAbschnitt } from './inspektor/audio/EqualizerAbschnitt.tsx';
import { LautstaerkeAbschnitt } from './inspektor/audio/LautstaerkeAbschnitt.tsx';
import { TonschalterAbschnitt } from './inspektor/audio/TonschalterAbschnitt.tsx';
import { EffektKette } from './inspektor/effekte/EffektKette.tsx';
import { FarbeAbschnitt } from './inspektor/farbe/FarbeAbschnitt.tsx';
import { HintergrundAbschnitt } from './inspektor/hintergrund/HintergrundAbschnitt.tsx';
import { MaskenPanel } from './inspektor/masken/MaskenPanel.tsx';
import { SpurmattePanel } from './inspektor/masken/SpurmattePanel.tsx';
import { AufkleberAbschnitt } from './inspektor/sticker/AufkleberAbschnitt.tsx';
import { TempoAbschnitt } from './inspektor/tempo/TempoAbschnitt.tsx';
import { AufbauAbschnitt } from './inspektor/text/AufbauAbschnitt.tsx';
import { TextAbschnitt } from './inspektor/text/TextAbschnitt.tsx';
import { TextProfiAbschnitt } from './inspektor/text/TextProfiAbschnitt.tsx';
import { LageAbschnitt } from './inspektor/video/LageAbschnitt.tsx';
import { MehrZurLageAbschnitt } from './inspektor/video/MehrZurLageAbschnitt.tsx';
import { SchnelleEffekteAbschnitt } from './inspektor/video/SchnelleEffekteAbschnitt.tsx';
import { ShortsAusschnittAbschnitt } from './inspektor/video/ShortsAusschnittAbschnitt.tsx';
import { StabilisierenAbschnitt } from './inspektor/video/StabilisierenAbschnitt.tsx';

/** A page of the inspector: a tab of a media clip, or all that there is for a title or sticker. */
export type Seitenname = 'video' | 'audio' | 'tempo' | 'animation' | 'anpassen' | 'text' | 'sticker';

/** A group of settings of a clip. */
export interface Clipabschnitt {
  /**
   * Unique among the rows, though the type doesn't check that, and not to be confused with a page:
   * the row 'animation' sits on the text and sticker pages, while the page 'animation' is filled
   * by the row 'animationsseite'.
   */
  name: string;
  /**
   * A section on several pages stays one row. The sticker page, for example, collects 'aufkleber',
   * 'effektkette' and 'animation', in that order, from rows that stand far apart.
   */
  seiten: readonly Seitenname[];
  /** Which clips have it; all of them when missing. */
  fuer?: (clip: Clip, medium: Medium | undefined) => boolean;
  /**
   * Gets the clip alone, not the medium that the test above sees, so a section that needs the
   * medium has to look it up itself.
   */
  Inhalt: ComponentType<{ clip: Clip }>;
}

/** Every section of the inspector, in the order in which its pages show them. A new one appears by one row. */
export const CLIPABSCHNITTE: readonly Clipabschnitt[] = [
  { name: 'text', seiten: ['text'], Inhalt: TextAbschnitt },
  { name: 'aufbau', seiten: ['text'], Inhalt: AufbauAbschnitt },
  { name: 'textProfi', seiten: ['text'], Inhalt: TextProfiAbschnitt },
  { name: 'aufkleber', seiten: ['sticker'], Inhalt: AufkleberAbschnitt },

  { name: 'lage', seiten: ['video', 'text'], Inhalt: LageAbschnitt },
  { name: 'mehrZurLage', seiten: ['video', 'text'], Inhalt: MehrZurLageAbschnitt },
  { name: 'hintergrund', seiten: ['video'], Inhalt: HintergrundAbschnitt },
  { name: 'masken', seiten: ['video'], Inhalt: MaskenPanel },
  { name: 'spurmatte', seiten: ['video'], Inhalt: SpurmattePanel },
  { name: 'effektkette', seiten: ['video', 'text', 'sticker'], Inhalt: EffektKette },
  { name: 'schnelleEffekte', seiten: ['video'], Inhalt: SchnelleEffekteAbschnitt },
  { name: 'shortsAusschnitt', seiten: ['video'], Inhalt: ShortsAusschnittAbschnitt },
  {
    name: 'stabilisieren',
    seiten: ['video'],
    // A clip without a medium yields undefined here, which isn't 'video', so it fails the test
    // just as a medium of another kind does.
    fuer: (_, medium) => medium?.kind === 'video',
    Inhalt: StabilisierenAbschnitt,
  },
  {
    name: 'afterEffects',
    seiten: ['video'],
    // Wider than the test for 'stabilisieren': a medium of any kind will do, and only clips
    // without one drop out.
    fuer: (_, medium) => medium !== undefined,
    Inhalt: AeAbschnitt,
  },
  { name: 'animation', seiten: ['text', 'sticker'], Inhalt: AnimationsAbschnitt },

  { name: 'lautstaerke', seiten: ['audio'], Inhalt: LautstaerkeAbschnitt },
  { name: 'equalizer', seiten: ['audio'], Inhalt: EqualizerAbschnitt },
  { name: 'tonschalter', seiten: ['audio'], Inhalt: TonschalterAbschnitt },
  { name: 'beats', seiten: ['audio'], fuer: (_, medium) => medium?.hasAudio === true, Inhalt: BeatAbschnitt },

  { name: 'tempo', seiten: ['tempo'], Inhalt: TempoAbschnitt },
  { name: 'animationsseite', seiten: ['animation'], Inhalt: OffenerAnimationsAbschnitt },
  { name: 'farbe', seiten: ['anpassen'], Inhalt: FarbeAbschnitt },
];
