import type {} from '../haken.ts';
import type { Achse } from './achse.ts';
import { allesEinpassen, auswahlEinpassen, clipZeigen } from './einpassen.ts';
import type { Zoomanker } from './geometrie/sicht.ts';

declare global {
  interface Window {
    /** The time that the next zoom of the timeline holds in its place; null when none is under way. */
    __velmoZoomAnker?: () => Zoomanker | null;
  }
}

/** Offers the panel's zoom to menus and keys; gives the way to withdraw it. */
export function achsenhakenSetzen(achse: Achse): () => void {
  const { blick } = achse;
  window.__velmoZoomen = blick.zoomUmAnker;
  window.__velmoZoomAnker = blick.wartenderAnker;
  window.__velmoEinpassen = () => allesEinpassen(blick);
  window.__velmoAuswahlEinpassen = () => auswahlEinpassen(blick);
  window.__velmoClipZeigen = (clipId) => clipZeigen(achse, clipId);
  return () => {
    window.__velmoZoomen = undefined;
    window.__velmoEinpassen = undefined;
    window.__velmoAuswahlEinpassen = undefined;
    window.__velmoClipZeigen = undefined;
  };
}
