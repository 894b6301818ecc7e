import type { Messungen, Regieeingabe } from '../lib/regie/regielauf.ts';

/**
 * What a panel offers to others while it is shown. A caller checks that it is there and does nothing otherwise.
 */
declare global {
  interface Window {
    /** Zooms the timeline about the point under the hand. */
    __velmoZoomen?: (zoom: number) => void;
    /** Fits the whole timeline into view. */
    __velmoEinpassen?: () => void;
    __velmoAuswahlEinpassen?: () => void;
    /** Brings a clip of the timeline into sight. */
    __velmoClipZeigen?: (clipId: string) => void;
    /** Sets a mark of the source monitor at the place that it shows. */
    __velmoQuellmarke?: (seite: 'anfang' | 'ende') => void;
    /** Measures recordings in the place of the ad director's own ears and eyes. */
    __velmoRegieMessen?: (assetIds: readonly string[]) => Promise<Messungen>;
    /** Asks recordings what they show, in the place of the picture model. */
    __velmoRegieSzenenFragen?: NonNullable<Regieeingabe['szenenFragen']>;
    /** Turns a German sentence into the caption of a picture, in the place of the local language model. */
    __velmoRegieUebersetzen?: (satz: string) => Promise<string>;
    /** Milliseconds that the local language model may judge for in one run of the ad director. */
    __velmoSprachZeit?: number;
    /** The monitor's picture as a JPEG data address; null when it is nearly black. */
    __velmoFrame?: (breite?: number) => string | null;
  }
}
