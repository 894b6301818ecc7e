/**
 * Frames of videos at half their size, before the browser makes colours of them: that saves it most of its work. They are
 * in the form "I420": all of the brightness, then each of the two colours at half its size.
 */

/** Each half of a number holds a byte. */
const JEDES_ZWEITE = 0x00ff00ff;
const AUFRUNDEN = 0x00020002;

/** Writes the means of two by two bytes of a plane, four bytes of a row at once. */
function ebeneHalbieren(von: Uint32Array, nach: Uint16Array, zeile: number): void {
  let i = 0;
  for (let oben = 0; i < nach.length; oben += zeile)
    for (const ende = oben + zeile; oben < ende; oben++) {
      const a = von[oben]!;
      const b = von[oben + zeile]!;
      const gerade = (a & JEDES_ZWEITE) + (b & JEDES_ZWEITE);
      const ungerade = ((a >>> 8) & JEDES_ZWEITE) + ((b >>> 8) & JEDES_ZWEITE);
      const summe = gerade + ungerade + AUFRUNDEN;
      nach[i++] = ((summe >>> 2) & 0xff) | ((summe >>> 10) & 0xff00);
    }
}

/** Whether all planes of a frame have rows that can be halved. */
export const halbierbar = (b: number, h: number): boolean => b % 8 === 0 && h % 4 === 0;

/** Makes a frame of `b` by `h` pixels half as large, in its own memory: new memory takes longer than the work. */
export function halbieren(pixel: ArrayBuffer, b: number, h: number): void {
  let ort = 0;
  for (const [breite, hoehe] of [
    [b, h],
    [b / 2, h / 2],
    [b / 2, h / 2],
  ] as const) {
    const laenge = breite * hoehe;
    // No byte is written before it was read.
    const nach = new Uint16Array(pixel, ort / 4, laenge / 8);
    ebeneHalbieren(new Uint32Array(pixel, ort, laenge / 4), nach, breite / 4);
    ort += laenge;
  }
}
