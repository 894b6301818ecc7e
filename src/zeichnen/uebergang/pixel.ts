import { arbeitsflaeche } from '../flaeche.ts';
import type { Bildrechner } from '../gl/bildrechner.ts';

/**
 * What the pixels of a transition are written with. All lengths are pixels of the project's frame, so that a small
 * monitor shows what a large export has; A and B are the outgoing and the incoming picture at this place.
 */
const NAMEN = `
uniform sampler2D bildA, bildB, rauschen;
uniform vec2 rahmen, flaeche;
uniform float P;
out vec4 farbe;
const float PI = 3.14159265;
const vec4 SCHWARZ = vec4(0.0, 0.0, 0.0, 1.0);

// Size of the frame, this place in pixels and in shares from the left, the top, the right and the bottom, its
// distance from the middle in shares of the corners', and the progress; P is what is left of it.
float W, H, X, Y, x, y, rx, ry, mitte, p;
vec4 A, B;

vec4 lies(sampler2D bild, vec2 ort) {
  return texelFetch(bild, ivec2(clamp((ort + 0.5) * flaeche / rahmen, vec2(0.0), flaeche - 1.0)), 0);
}
vec4 a(float X, float Y) { return lies(bildA, vec2(X, Y)); }
vec4 b(float X, float Y) { return lies(bildB, vec2(X, Y)); }
float zufall(float X, float Y) { return texelFetch(rauschen, ivec2(X + 0.5, Y + 0.5), 0).r; }

vec4 weich(float anteil) { return mix(A, B, smoothstep(0.0, 1.0, anteil)); }
vec4 grau(vec4 f) { return vec4(vec3(f.r + f.g + f.b) / 3.0, f.a); }
vec4 lamelle(float x) { return smoothstep(-0.5, 0.0, x - 1.5 * P) <= fract(10.0 * x) ? A : B; }
vec4 wind(float x, float boee) { return weich(6.0 * p - 4.0 * x - boee); }
float quetschen(float x) { return 0.5 + (x - 0.5) / P; }
bool gequetscht(float x) { return quetschen(x) >= 0.0 && quetschen(x) <= 1.0; }
float heran(float x) { return 0.5 + (x - 0.5) * smoothstep(0.5, 1.0, P); }
vec4 rechts(sampler2D bild) {
  ivec2 ort = ivec2(gl_FragCoord.x, flaeche.y - gl_FragCoord.y);
  int anzahl = clamp(int((1.0 + W * min(P, 1.0 - P)) * flaeche.x / W + 0.5), 1, int(flaeche.x) - ort.x);
  vec4 alle = vec4(0.0);
  for (int i = 0; i < anzahl; i++) alle += texelFetch(bild, ort + ivec2(i, 0), 0);
  return alle / float(anzahl);
}
float block(float X) {
  float kante = 2.0 * ceil(min(P, 1.0 - P) * 50.0) / 50.0 * min(W, H) / 20.0;
  return kante > 0.0 ? floor((floor(X / kante) + 0.5) * kante) : X;
}

void main() {
  W = rahmen.x;
  H = rahmen.y;
  X = gl_FragCoord.x * W / flaeche.x - 0.5;
  Y = (flaeche.y - gl_FragCoord.y) * H / flaeche.y - 0.5;
  x = X / W;
  y = Y / H;
  rx = (W - 1.0 - X) / W;
  ry = (H - 1.0 - Y) / H;
  mitte = length(vec2(X, Y) - 0.5 * rahmen) / (0.5 * length(rahmen));
  p = 1.0 - P;
  A = a(X, Y);
  B = b(X, Y);
  farbe = `;

/** No channel may be brighter than its pixel is opaque. */
const SCHLUSS = `;
  farbe.a = max(farbe.a, max(farbe.r, max(farbe.g, farbe.b)));
}`;

/** The noise of FFmpeg's transitions, in the same steps of single precision: in others it is another noise. */
function rauschen(breite: number, hoehe: number): Float32Array {
  const { fround, sin, floor } = Math;
  const feld = new Float32Array(breite * hoehe);
  const jeSpalte = Float32Array.from({ length: breite }, (_, x) => x * fround(12.9898));
  for (let y = 0, i = 0; y < hoehe; y++) {
    const zeile = fround(y * fround(78.233));
    for (let x = 0; x < breite; x++, i++) {
      const wert = fround(fround(sin(fround(jeSpalte[x]! + zeile))) * fround(43758.545));
      feld[i] = wert - floor(wert);
    }
  }
  return feld;
}

/** Pixels of which a blurred one is the mean at most. */
const WISCHPROBEN = 32;

const schmale = [arbeitsflaeche(), arbeitsflaeche()] as const;

function schmaler(bild: HTMLCanvasElement, spalten: number, seite: 0 | 1): HTMLCanvasElement {
  if (bild.width === spalten) return bild;
  const stift = schmale[seite](spalten, bild.height);
  stift.imageSmoothingQuality = 'high';
  stift.drawImage(bild, 0, 0, spalten, bild.height);
  return stift.canvas;
}

/**
 * Computes a transition whose pixels are given in GLSL. `breite` and `hoehe` are those of the project's frame;
 * the result may have to be stretched over it.
 */
export function pixelUebergang(
  rechner: Bildrechner,
  pixel: string,
  fortschritt: number,
  breite: number,
  hoehe: number,
  a: HTMLCanvasElement,
  b: HTMLCanvasElement,
): OffscreenCanvas | null {
  // The wider the blur, the narrower the pictures may be on which it is computed.
  const wischbreite = pixel.includes('rechts(') ? a.width * Math.min(fortschritt, 1 - fortschritt) : 0;
  const spalten = Math.ceil(a.width / Math.max(1, wischbreite / WISCHPROBEN));
  const werte = {
    bildA: rechner.textur('uebergang a', schmaler(a, spalten, 0)),
    bildB: rechner.textur('uebergang b', schmaler(b, spalten, 1)),
    rahmen: [breite, hoehe],
    flaeche: [spalten, a.height],
    // Single precision from the start: edges that fall on a pixel then fall on FFmpeg's.
    P: Math.fround(1 - Math.fround(fortschritt)),
  } as const;
  const mitRauschen = pixel.includes('zufall') && {
    rauschen: rechner.zahlen(`rauschen ${breite} ${hoehe}`, breite, hoehe, () => rauschen(breite, hoehe)),
  };
  return rechner.rechne(NAMEN + pixel + SCHLUSS, spalten, a.height, { ...werte, ...mitRauschen });
}
