/**
 * An SVG filter as a value for CSS and for a canvas, for what their own filter functions can't do. The browser reads
 * it from the address itself, at once. Only canvas elements know such filters, an `OffscreenCanvas` ignores them.
 */
export function svgFilter(...primitive: string[]): string {
  const bild = `<svg xmlns='http://www.w3.org/2000/svg'><filter id='f' color-interpolation-filters='sRGB'>${primitive.join('')}</filter></svg>`;
  return `url("data:image/svg+xml,${bild.replace(/[<>#%]/g, encodeURIComponent)}#f")`;
}
