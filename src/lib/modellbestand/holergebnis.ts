import type { Fortschritt } from '../arbeit.ts';

/** How the fetch of a model ended. */
export type Holergebnis =
  | {
      ok: true;
      /** Files that were downloaded. */
      geholt: number;
      /** The model was complete before. */
      schonDa?: true;
    }
  | {
      ok: false;
      geholt: number;
      grund: string;
      /** The user doesn't want the model, so that nobody else may fetch it either. */
      abgelehnt?: true;
    };

/** How far the fetch of a model is. */
export interface Holfortschritt extends Fortschritt {
  modell: string;
}
