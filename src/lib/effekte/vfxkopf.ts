import { ZUFALL_GLSL } from './vfxzufall.ts';

/**
 * What every pass of a graphics-card effect begins with. Colours are premultiplied by their alpha, so that a blur
 * spreads the colour of a title and not the emptiness around it. `ort` is the place in the picture from its top left,
 * `aufl` its size in pixels of the project's frame however small it is computed, `original` the picture before the
 * first pass of the effect, and `p0` to `p5` are the sliders in their order. With five of them at most, `p5` says
 * whether it is a later pass than the first.
 */
export const VFX_KOPF = `in vec2 ort;
out vec4 ausgabe;
uniform sampler2D quelle, original;
uniform vec2 aufl;
uniform float zeit, p0, p1, p2, p3, p4, p5;
#define sv (aufl.x / max(1.0, aufl.y))

vec4 hol(vec2 p) { return texture(quelle, clamp(p, 0.0005, 0.9995)); }
vec4 holRoh(vec2 p) { return texture(original, clamp(p, 0.0005, 0.9995)); }
float luma(vec3 c) { return dot(c, vec3(0.2126, 0.7152, 0.0722)); }
${ZUFALL_GLSL}
// The colour of a pixel however transparent it is, and that pixel in another colour.
vec3 klar(vec4 c) { return c.a > 0.0 ? c.rgb / c.a : vec3(0.0); }
vec4 gefaerbt(vec4 c, vec3 farbe) { return vec4(clamp(farbe, 0.0, 1.0) * c.a, c.a); }
// Light also shows where the picture is transparent.
vec4 leuchtend(vec3 licht, float deckung) {
  licht = clamp(licht, 0.0, 1.0);
  return vec4(licht, max(deckung, max(licht.r, max(licht.g, licht.b))));
}
// What of a pixel is brighter than a threshold.
vec3 helles(vec4 c, float ab) { return max(klar(c) - ab, 0.0) / max(1.0 - ab, 0.001) * c.a; }
`;

/**
 * A Gaussian blur in one direction, the first pass across and the second one down; `radius` in heights of the picture.
 * It needs no more samples than there are pixels on the way.
 */
export const weichDurchgang = (radius: string): string => `void main() {
  float r = ${radius};
  vec2 richtung = p5 < 0.5 ? vec2(r / sv, 0.0) : vec2(0.0, r);
  vec4 summe = texture(quelle, ort);
  float gewicht = 1.0;
  int n = clamp(int(r * float(textureSize(quelle, 0).y)), 4, 24);
  for (int i = 1; i <= n; i++) {
    float f = float(i) / float(n), g = exp(-2.0 * f * f);
    summe += (hol(ort + richtung * f) + hol(ort - richtung * f)) * g;
    gewicht += 2.0 * g;
  }
  ausgabe = summe / gewicht;
}`;
