import type { ComponentType } from 'react';
import type { EditorStore } from '../store/store.ts';
import { Anfasser } from './griffe/Anfasser.tsx';
import { Pipettenflaeche } from './Pipettenflaeche.tsx';
import { Skope } from './Skope.tsx';

/** Something that lies over the monitor's picture, as large as it is shown: handles, guides, warnings. */
export interface Auflage {
  name: string;
  zeigen: (stand: EditorStore) => boolean;
  Flaeche: ComponentType;
}

/** Everything that lies over the picture, the lowest first. */
export const AUFLAGEN: readonly Auflage[] = [
  { name: 'anfasser', zeigen: ({ bereich, pipette }) => bereich !== 'farbe' && !pipette, Flaeche: Anfasser },
  { name: 'skope', zeigen: ({ bereich }) => bereich === 'farbe', Flaeche: Skope },
  { name: 'pipette', zeigen: ({ pipette }) => pipette, Flaeche: Pipettenflaeche },
];
