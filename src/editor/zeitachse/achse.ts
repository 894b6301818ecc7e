import { createContext, useContext, useSyncExternalStore } from 'react';
import { useStore } from 'zustand';
import { createStore } from 'zustand/vanilla';
import { type GeltenderUebergang, geltendeUebergaenge } from '../../lib/bild/uebergang.ts';
import type { Clip, Spurart } from '../../lib/projekt/typen.ts';
import type { Naht } from '../../lib/uebergaenge/naht.ts';
import type { Bahnmass } from '../../lib/zeitachse/masse.ts';
import type { Platzierung } from '../../lib/zeitachse/platzierung.ts';
import { editorStore } from '../store/store.ts';
import { Achsenblick } from './blick.ts';
import type { Auswahlrahmen } from './geometrie/auswahlrahmen.ts';
import { clipBei, uebergangBei } from './geometrie/clipbei.ts';

/** Where a clip in the hand would land. */
export interface Landeplatz extends Platzierung {
  art: Spurart;
}

/** What a running gesture shows over the lanes. Only the overlays read it, so a gesture draws no lane for it. */
export interface Gestenanzeige {
  /** The clip under the pointer; it offers its handles. */
  schwebend: string | null;
  /** Whether the hand holds its volume line. */
  lautstaerke: boolean;
  /** The time at which the hand just snapped. */
  rastlinie: number | null;
  /** What the gesture has done so far, beside the pointer. */
  zugmass: { x: number; y: number; text: string } | null;
  rahmen: Auswahlrahmen | null;
  /** The track under a dragged tile. */
  ablageSpur: string | null;
  /** Where clips would land, the one in the hand first. */
  ablageZiele: readonly Landeplatz[];
  /** The seam that a dropped transition would take. */
  nahtZiel: Naht | null;
}

const NICHTS: Gestenanzeige = {
  schwebend: null,
  lautstaerke: false,
  rastlinie: null,
  zugmass: null,
  rahmen: null,
  ablageSpur: null,
  ablageZiele: [],
  nahtZiel: null,
};

/** One timeline panel: its view, its overlays, and where its lanes lie. */
export function neueAchse() {
  return {
    blick: new Achsenblick(),
    anzeige: createStore<Gestenanzeige>()(() => NICHTS),
    /** The lanes as they were last laid out. */
    bahnen: [] as readonly Bahnmass[],
    /** The clip that the open menu is about. */
    menueClip: null as string | null,
  };
}

type Zeigerort = Pick<MouseEvent, 'clientX' | 'clientY'>;

/** The clip under the pointer. */
export function clipUnter({ blick, bahnen }: Achse, zeiger: Zeigerort): Clip | undefined {
  const { project, selectedClipIds } = editorStore.getState();
  return clipBei(project.clips, bahnen, blick.ort(zeiger), blick.zoom(), selectedClipIds);
}

/** The transition under the pointer; it lies over its clips. */
export function uebergangUnter({ blick, bahnen }: Achse, zeiger: Zeigerort): GeltenderUebergang | undefined {
  const geltende = geltendeUebergaenge(editorStore.getState().project);
  return uebergangBei(geltende, bahnen, blick.ort(zeiger), blick.zoom());
}

export type Achse = ReturnType<typeof neueAchse>;

/** Gives the parts of a timeline the panel around them. */
export const AchsenKontext = createContext<Achse | null>(null);

/** The panel around a component. */
export function useAchse(): Achse {
  const achse = useContext(AchsenKontext);
  if (!achse) throw new Error('Dieser Baustein gehört in eine Zeitachse.');
  return achse;
}

/** The part of a gesture's display that a component draws. */
export function useAnzeige<T>(ausschnitt: (anzeige: Gestenanzeige) => T): T {
  return useStore(useAchse().anzeige, ausschnitt);
}

/** The zoom as it stands on the screen, for the few things that can't be stretched. */
export function useZoom(): number {
  const { blick } = useAchse();
  return useSyncExternalStore(blick.abonnieren, blick.zoom);
}
