import type { Layoutkennung, Rahmenart } from '../../../lib/shorts/typen.ts';
import { editorStore } from '../../store/store.ts';
import { type ShortsEntwurf, setShortsEntwurf, shortsStore } from '../entwurf.ts';
import { layoutAnwenden } from '../layoutanwenden.ts';
import { gesetzteZonen, studioquelle } from '../quelle.ts';

/** What the user changes about a layout. A recording that shows it already follows at once. */

function aendern(felder: Partial<ShortsEntwurf>): void {
  const quelle = studioquelle();
  setShortsEntwurf(felder);
  if (!quelle) return;
  // Windows that nobody has moved stand where those of the layout do.
  if (shortsStore.getState().zonen.length) setShortsEntwurf({ zonen: gesetzteZonen(shortsStore.getState()) });
  if (quelle.gruppe.length && shortsStore.getState().layout !== 'wechsel') void layoutAnwenden();
}

export const layoutWaehlen = (layout: Layoutkennung): void => {
  // Tiles of the user's own would hide that another layout was chosen.
  const kacheln = layout === shortsStore.getState().layout ? shortsStore.getState().kacheln : null;
  // A short that follows at once shows itself again.
  aendern({ layout, kacheln, abschnitte: null, abschnittsStand: null, hinweis: null, ansicht: 'quelle' });
};

export const rahmenArtSetzen = (rahmenArt: Rahmenart): void => aendern({ rahmenArt });
export const abstandSetzen = (abstand: number): void => aendern({ abstand });

/** Goes for all windows, also for those whose tile had a setting of its own. */
export const fuellenSetzen = (fuellen: boolean): void => {
  const kacheln = shortsStore.getState().kacheln?.map(({ fuellen: _, ...ort }) => ort) ?? null;
  aendern({ fuellen, kacheln });
};

/** Puts the whole picture back in the place of the zones. */
export function shortsAufloesen(): void {
  const quelle = studioquelle();
  if (!quelle?.gruppe.length) return;
  const { shortsAufloesen: aufloesen, setStatus } = editorStore.getState();
  aufloesen(quelle.clip.id);
  setStatus('Shorts aufgelöst – der Clip zeigt wieder das ganze Bild.');
}
