import {
  ArrowLeftRight,
  Blend,
  Captions,
  Clapperboard,
  Film,
  FolderHeart,
  LayoutTemplate,
  Music,
  Orbit,
  SlidersHorizontal,
  Sparkles,
  Sticker,
  Type,
  WandSparkles,
} from 'lucide-react';
import type { ComponentType } from 'react';
import type { IconBild } from '../../ui/Icon.tsx';
import { AnimationenReiter } from './AnimationenReiter.tsx';
import { AudioReiter } from './AudioReiter.tsx';
import { AnpassungReiter } from './looks/AnpassungReiter.tsx';
import { EffekteReiter } from './looks/EffekteReiter.tsx';
import { FilterReiter } from './looks/FilterReiter.tsx';
import { MedienReiter } from './MedienReiter.tsx';
import { BibliotheksPanel } from './ordner/BibliotheksPanel.tsx';
import { RegieOrdner } from './regie/RegieOrdner.tsx';
import { StickerReiter } from './sticker/StickerReiter.tsx';
import { TextVorlagenPanel } from './text/TextVorlagenPanel.tsx';
import { UntertitelReiter } from './UntertitelReiter.tsx';
import { UebergaengeReiter } from './uebergaenge/UebergaengeReiter.tsx';
import { VorlagenReiter } from './vorlagen/VorlagenReiter.tsx';
import { WerkzeugReiter } from './WerkzeugReiter.tsx';

/** A tab of the library panel. */
export interface Bibliotheksreiter {
  /** The value of `leftTab` that shows it. */
  id: string;
  /** Word on the tool tab. */
  name: string;
  /** Title over the panel; missing where the tab brings its own. */
  titel?: string;
  /** Says more than the name. */
  tipp?: string;
  icon: IconBild;
  /** Another place leads there: the row of tool tabs has no room for it, and nothing is imported in it. */
  ohneKachel?: true;
  /** Gets the text of the panel's search field. */
  Inhalt: ComponentType<{ suche: string }>;
}

/** The tabs that exist, in their order. Tool tabs and panel read this table, so a new tab appears by one row. */
export const BIBLIOTHEKSREITER: readonly [Bibliotheksreiter, ...Bibliotheksreiter[]] = [
  { id: 'medien', name: 'Medien', titel: 'Medien-Pool', icon: Film, Inhalt: MedienReiter },
  {
    id: 'bibliothek',
    name: 'Bibliothek',
    titel: 'Bibliothek',
    tipp: 'Deine eigenen Ordner mit Musik, Clips und Bildern, in jedem Projekt',
    icon: FolderHeart,
    Inhalt: BibliotheksPanel,
  },
  { id: 'audio', name: 'Audio', titel: 'Audio', icon: Music, Inhalt: AudioReiter },
  { id: 'text', name: 'Text', titel: 'Text', icon: Type, Inhalt: TextVorlagenPanel },
  { id: 'untertitel', name: 'Untertitel', titel: 'Untertitel', icon: Captions, Inhalt: UntertitelReiter },
  { id: 'sticker', name: 'Sticker', titel: 'Sticker', icon: Sticker, Inhalt: StickerReiter },
  { id: 'vorlagen', name: 'Vorlagen', titel: 'Vorlagen', icon: LayoutTemplate, Inhalt: VorlagenReiter },
  { id: 'effekte', name: 'Effekte', titel: 'Effekte', icon: Sparkles, Inhalt: EffekteReiter },
  { id: 'filter', name: 'Filter', titel: 'Filter', icon: Blend, Inhalt: FilterReiter },
  {
    id: 'uebergaenge',
    name: 'Übergänge',
    titel: 'Übergänge',
    icon: ArrowLeftRight,
    Inhalt: UebergaengeReiter,
  },
  { id: 'animation', name: 'Animation', titel: 'Animation', icon: Orbit, Inhalt: AnimationenReiter },
  {
    id: 'bausteine',
    name: 'Ordner',
    titel: 'Regie-Ordner',
    tipp: 'Regie-Ordner: Hook · Mainpart · CTA · B-Rolls',
    icon: Clapperboard,
    ohneKachel: true,
    Inhalt: RegieOrdner,
  },
  {
    id: 'werkzeuge',
    name: 'Werkzeuge',
    tipp: 'Alle Automatiken an einem Ort — mit „kann" und „weiß nicht"',
    icon: WandSparkles,
    ohneKachel: true,
    Inhalt: WerkzeugReiter,
  },
  {
    id: 'anpassung',
    name: 'Anpassung',
    titel: 'Anpassung',
    icon: SlidersHorizontal,
    Inhalt: AnpassungReiter,
  },
];
