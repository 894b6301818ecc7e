import { Captions, Film, Music, Orbit } from 'lucide-react';
import type { ComponentType } from 'react';
import type { IconBild } from '../../ui/Icon.tsx';
import { AnimationenReiter } from './AnimationenReiter.tsx';
import { AudioReiter } from './AudioReiter.tsx';
import { MedienReiter } from './MedienReiter.tsx';
import { UntertitelReiter } from './UntertitelReiter.tsx';

/** A tab of the library panel. */
export interface Bibliotheksreiter {
  /** The value of `leftTab` that shows it. */
  id: string;
  /** Word on the tool tab. */
  name: string;
  /** Title over the panel. */
  titel: string;
  /** Says more than the name. */
  tipp?: string;
  icon: IconBild;
  /** Gets the text of the panel's search field. */
  Inhalt: ComponentType<{ suche: string }>;
}

/** The tabs that exist, in their order. Tool tabs and panel read this table, so a new tab appears by one row. */
export const REITER: readonly [Bibliotheksreiter, ...Bibliotheksreiter[]] = [
  { id: 'medien', name: 'Medien', titel: 'Medien-Pool', icon: Film, Inhalt: MedienReiter },
  { id: 'audio', name: 'Audio', titel: 'Audio', icon: Music, Inhalt: AudioReiter },
  { id: 'untertitel', name: 'Untertitel', titel: 'Untertitel', icon: Captions, Inhalt: UntertitelReiter },
  { id: 'animation', name: 'Animation', titel: 'Animation', icon: Orbit, Inhalt: AnimationenReiter },
];
