import type { ComponentType } from 'react';
import type { EditorStore } from '../store/store.ts';
import { Fenstergriffe } from './fenster/Fenstergriffe.tsx';
import { Anfasser } from './griffe/Anfasser.tsx';
import { Maskenpunkte } from './griffe/Maskenpunkte.tsx';
import { Pipettenflaeche } from './Pipettenflaeche.tsx';
import { SichereFlaeche } from './SichereFlaeche.tsx';
import { Skope } from './Skope.tsx';

/** Something that lies over the monitor's picture, as large as it is shown: handles, guides, warnings. */
export interface Auflage {
  name: string;
  zeigen: (stand: EditorStore) => boolean;
  Flaeche: ComponentType;
  /** Keeps to the edges of the stage, beside the picture where that leaves room. */
  amRand?: boolean;
}

/** Everything that lies over the picture, the lowest first. */
export const AUFLAGEN: readonly Auflage[] = [
  {
    name: 'sichereFlaeche',
    zeigen: ({ hilfslinien, project: { settings } }) => hilfslinien && settings.height > settings.width,
    Flaeche: SichereFlaeche,
  },
  { name: 'anfasser', zeigen: ({ bereich, pipette }) => bereich !== 'farbe' && !pipette, Flaeche: Anfasser },
  { name: 'maskenpunkte', zeigen: ({ maskeGewaehlt }) => maskeGewaehlt !== null, Flaeche: Maskenpunkte },
  { name: 'skope', zeigen: ({ bereich }) => bereich === 'farbe', Flaeche: Skope, amRand: true },
  { name: 'fenster', zeigen: ({ fensterAnzeige }) => fensterAnzeige !== null, Flaeche: Fenstergriffe },
  { name: 'pipette', zeigen: ({ pipette }) => pipette, Flaeche: Pipettenflaeche },
];
