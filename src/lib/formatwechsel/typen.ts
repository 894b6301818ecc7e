import type { Bildpunkt } from '../medien/lage.ts';
import type { Sekunden } from '../sekunden.ts';

/** How a finished cut gets a frame of another shape. */
export interface Formatwahl {
  breite: number;
  hoehe: number;
  /** Pictures cover the frame; otherwise they show whole. */
  fuellen: boolean;
  /** Where the subject moves, the picture moves with it. */
  folgen: boolean;
}

/** Where the subject of a file's picture is, in shares of it; null where none was found. */
export interface Motivfund {
  assetId: string;
  zeit: Sekunden<'datei'>;
  punkt: Bildpunkt | null;
}
