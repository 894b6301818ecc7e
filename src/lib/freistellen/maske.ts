/** What of a picture belongs to its subject: one value for each pixel, row by row, 255 stays and 0 goes. */
export interface MaskenAlpha {
  breite: number;
  hoehe: number;
  alpha: Uint8ClampedArray;
}
