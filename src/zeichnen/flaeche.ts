/**
 * A surface that a drawing function keeps for itself. Each call gives it back clear, at the size asked for; what the
 * last one drew is gone. It is a canvas element, since only those know every filter of the looks. One that is `gelesen`
 * keeps its pixels where the processor gets at them.
 */
export function arbeitsflaeche(gelesen = false): (breite: number, hoehe: number) => CanvasRenderingContext2D {
  let stift: CanvasRenderingContext2D | null = null;
  return (breite, hoehe) => {
    stift ??= document.createElement('canvas').getContext('2d', { willReadFrequently: gelesen })!;
    const { canvas } = stift;
    // A new size clears, too, but takes new memory.
    if (canvas.width === breite && canvas.height === hoehe) stift.reset();
    else Object.assign(canvas, { width: breite, height: hoehe });
    return stift;
  };
}
