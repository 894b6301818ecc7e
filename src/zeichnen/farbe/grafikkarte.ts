/*
 * Colours a picture on the graphics card: the source goes up as one texture, a chain of fragment
 * programs hands it on from step to step, and the last program draws on the surface that the
 * caller gets. Cubes are collected until a step needs the finished picture, then looked up
 * together. Sharpening, selections and windows read several earlier results at once, so no step
 * may write to a texture that is still needed. A program that the driver refuses ends the
 * computation with an error.
 */
import { fensterform, type VollesFenster } from '../../lib/farbe/fenster.ts';
import type { Korrekturstufe } from '../../lib/farbe/korrektur.ts';
import type { Farbangaben } from '../../lib/farbe/prozessor.ts';
import {
  detailRadius,
  istUnscharf,
  SCHAERFE_HUB,
  schaerfeRadius,
  UNSCHAERFE_AB,
  verkleinerung,
  weichRadius,
} from '../../lib/farbe/unschaerfe.ts';
import type { Farbwuerfel } from '../../lib/farbe/wuerfel.ts';
import type { Bildrechner, Rechenwerte } from '../gl/bildrechner.ts';

/** Between two steps colours are premultiplied; `klar` gives them as they are. */
const KOPF = `in vec2 ort;
out vec4 ausgabe;
uniform sampler2D bild;
vec3 klar(vec4 c) { return c.a > 0.0 ? c.rgb / c.a : vec3(0.0); }
vec4 gefaerbt(vec4 c, vec3 farbe) { return vec4(clamp(farbe, 0.0, 1.0) * c.a, c.a); }
`;

/** The picture through as many cubes as are named. */
const tabellen = (namen: readonly string[]) => `${KOPF}
${namen.map((name) => `uniform sampler3D ${name};`).join('\n')}
vec3 nachschlagen(sampler3D tabelle, vec3 c) {
  float n = float(textureSize(tabelle, 0).x);
  return texture(tabelle, (clamp(c, 0.0, 1.0) * (n - 1.0) + 0.5) / n).rgb;
}
void main() {
  vec4 c = texture(bild, ort);
  vec3 farbe = klar(c);
  ${namen.map((name) => `farbe = nachschlagen(${name}, farbe);`).join('\n  ')}
  ausgabe = gefaerbt(c, farbe);
}`;

/** A Gaussian blur in one direction. Each sample lies between two pixels, nearer to the one that counts more. */
const UNSCHARF = `${KOPF}
uniform vec2 pixel;
uniform float sigma;
float glocke(float x) { return exp(-0.5 * x * x / (sigma * sigma)); }
void main() {
  vec4 summe = texture(bild, ort);
  float gewicht = 1.0;
  for (float x = 1.0; x <= 3.0 * sigma + 1.0; x += 2.0) {
    float a = glocke(x), b = glocke(x + 1.0);
    vec2 weg = (x + b / max(a + b, 1e-9)) * pixel;
    summe += (a + b) * (texture(bild, ort + weg) + texture(bild, ort - weg));
    gewicht += 2.0 * (a + b);
  }
  ausgabe = summe / gewicht;
}`;

/** Adds what a picture has more than its blur. */
const DETAIL = `${KOPF}
uniform sampler2D unscharf;
uniform float schaerfe, mitten;
void main() {
  vec4 c = texture(bild, ort);
  vec3 farbe = klar(c);
  float l = dot(farbe, vec3(0.2126, 0.7152, 0.0722));
  float hub = schaerfe + mitten * 4.0 * l * (1.0 - l);
  ausgabe = gefaerbt(c, farbe + (farbe - klar(texture(unscharf, ort))) * hub);
}`;

/** Softened colours with the outline as it was. */
const WEICH = `${KOPF}
uniform sampler2D unscharf;
void main() { ausgabe = gefaerbt(texture(bild, ort), klar(texture(unscharf, ort))); }`;

/** Lays a picture over another one wherever a third is white. */
const AUSWAHL = `${KOPF}
uniform sampler2D oben, auswahl;
void main() { ausgabe = mix(texture(bild, ort), texture(oben, ort), klar(texture(auswahl, ort)).r); }`;

/** Lays a corrected picture over the one before, as far as the window reaches. */
const FENSTER = `${KOPF}
uniform sampler2D innen;
uniform vec2 mitte, halb, winkel;
uniform float seiten, rand, eckig, invert;
void main() {
  vec2 d = (ort - mitte) * vec2(seiten, 1.0);
  vec2 e = vec2(dot(d, winkel) / (halb.x * seiten), dot(d, vec2(-winkel.y, winkel.x)) / halb.y);
  float abstand = eckig > 0.5 ? max(abs(e.x), abs(e.y)) : length(e);
  float w = smoothstep(0.0, 1.0, (1.0 - abstand) / (1.0 - rand));
  ausgabe = mix(texture(bild, ort), texture(innen, ort), invert > 0.5 ? 1.0 - w : w);
}`;

/**
 * Removes a screen colour by the distance in Cb and Cr from ton, averaged over nine pixels. With
 * schwelle 0.2 and weich 0.1, a distance of 0.25 keeps half. Spill removal lowers green or blue
 * only by its excess over the mean of the other two channels: green 0.8 beside 0.3 and 0.5 becomes
 * 0.6 at entspillen 0.5. Colour and alpha shrink together because the result is premultiplied.
 */
const CHROMA = `${KOPF}
uniform vec2 ton, pixel;
uniform float schwelle, weich, gruen, entspillen, nurMaske;
float fremd(vec2 wo) {
  vec3 f = klar(texture(bild, wo));
  vec2 eigener = vec2(dot(f, vec3(-0.168736, -0.331264, 0.5)), dot(f, vec3(0.5, -0.418688, -0.081312)));
  return distance(eigener, ton) / sqrt(2.0);
}
void main() {
  vec4 c = texture(bild, ort);
  vec3 f = klar(c);
  float abstand = 0.0;
  for (int i = 0; i < 9; i++) abstand += fremd(ort + pixel * vec2(i % 3 - 1, i / 3 - 1)) / 9.0;
  float bleibt = abstand < schwelle ? 0.0 : weich > 0.0001 ? min(1.0, (abstand - schwelle) / weich) : 1.0;
  if (gruen > 0.5) f.g -= entspillen * max(0.0, f.g - 0.5 * (f.r + f.b));
  else f.b -= entspillen * max(0.0, f.b - 0.5 * (f.r + f.g));
  ausgabe = nurMaske > 0.5 ? vec4(vec3(bleibt), 1.0) : gefaerbt(c, f) * bleibt;
}`;

/**
 * The keys must match the uniforms of FENSTER, which tests the flags against 0.5. With innen at
 * 0.6, the window counts fully up to a distance of 0.6, half at 0.8 and not at all from 1 on.
 */
function fensterwerte(fenster: VollesFenster, zeit: number, seiten: number): Rechenwerte {
  const { x, y, a, e, cos, sin, innen, eckig, invert } = fensterform(fenster, zeit);
  return {
    mitte: [x, y],
    halb: [a, e],
    winkel: [cos, sin],
    seiten,
    rand: innen,
    eckig: Number(eckig),
    invert: Number(invert),
  };
}

/** One program after another, each on the picture that the one before it made. */
type Reihe = (programm: string, werte: Rechenwerte) => WebGLTexture;

/** Computes the colours of a picture on the graphics card. The next call draws on the same surface. */
export function farbenAufKarte(
  rechner: Bildrechner,
  quelle: HTMLCanvasElement,
  { eingang, stufen, zeit, chroma }: Farbangaben,
): OffscreenCanvas {
  const { width: breite, height: hoehe } = quelle;

  // The window shares one Bildrechner, so the prefix keeps these textures apart from those of its
  // other users.
  const schritt = (name: string, programm: string, werte: Rechenwerte, b = breite, h = hoehe) =>
    angenommen(rechner.schritt(`farbe ${name}`, programm, b, h, werte));
  // Alternates between two textures, ending in 0, 1, 0 and so on, because a program can't read the
  // texture it writes to. A result lasts until the second step after it in the same row.
  const reihe = (name: string): Reihe => {
    let nr = 0;
    return (programm, werte) => schritt(`${name} ${nr++ % 2}`, programm, werte);
  };
  // The program text depends only on the number of cubes, so each number is compiled once. They
  // apply in list order; an empty list gives a program that passes the picture through.
  const durch = (wuerfel: readonly Farbwuerfel[]): [programm: string, werte: Rechenwerte] => {
    const benannte = wuerfel.map((einer, i) => [`tabelle${i}`, rechner.wuerfel(einer)] as const);
    return [tabellen(benannte.map(([name]) => name)), Object.fromEntries(benannte)];
  };
  // Blurs across, then down, shrinking one side in each pass: at k = 4, 1920 by 1080 becomes 480
  // by 1080, then 480 by 270. Sigma and pixel still count in full-size pixels. With k in the name,
  // changing between reductions takes no new memory.
  const unscharf = (bild: WebGLTexture, sigma: number) => {
    const k = verkleinerung(sigma);
    const [b, h] = [Math.ceil(breite / k), Math.ceil(hoehe / k)];
    const quer = schritt(`quer ${k}`, UNSCHARF, { bild, sigma, pixel: [1 / breite, 0] }, b);
    return schritt(`unscharf ${k}`, UNSCHARF, { bild: quer, sigma, pixel: [0, 1 / hoehe] }, b, h);
  };
  const raeumlich = (bild: WebGLTexture, { weich, schaerfe, md }: Korrekturstufe, weiter: Reihe) => {
    let neues = bild;
    if (weich > UNSCHAERFE_AB)
      neues = weiter(WEICH, { bild: neues, unscharf: unscharf(neues, weichRadius(weich, breite)) });
    if (Math.abs(schaerfe) > UNSCHAERFE_AB) {
      const vergleich = unscharf(neues, schaerfeRadius(breite));
      neues = weiter(DETAIL, {
        bild: neues,
        unscharf: vergleich,
        schaerfe: SCHAERFE_HUB * schaerfe,
        mitten: 0,
      });
    }
    if (Math.abs(md) > UNSCHAERFE_AB) {
      const vergleich = unscharf(neues, detailRadius(breite));
      neues = weiter(DETAIL, { bild: neues, unscharf: vergleich, schaerfe: 0, mitten: md });
    }
    return neues;
  };

  /** The colours of a stage, and what it blurs and sharpens. */
  const gerechnet = (vorher: WebGLTexture, stufe: Korrekturstufe, weiter: Reihe) => {
    const [programm, werte] = durch(stufe.innen ? [stufe.innen] : []);
    const bild = weiter(programm, { bild: vorher, ...werte });
    if (!stufe.auswahl) return raeumlich(bild, stufe, weiter);
    const [waehlen, tabelle] = durch([stufe.auswahl]);
    // The selection looks at the colours from before the stage's own cube.
    const auswahl = schritt('auswahl', waehlen, { bild: vorher, ...tabelle });
    // The blurring steps need a row of their own: in weiter they would take the place of bild, or
    // make AUSWAHL write to a texture it reads.
    return weiter(AUSWAHL, { bild, oben: raeumlich(bild, stufe, reihe('oben')), auswahl });
  };

  const haupt = reihe('bild');
  let bild = rechner.textur('farbe', quelle);
  // Cubes that follow each other directly are looked up in one go.
  let offen = eingang ? [eingang] : [];
  // Brings bild up to date; whoever reads the picture itself must go through here, or the waiting
  // cubes would be missing.
  const gefaerbt = () => {
    const [programm, werte] = durch(offen);
    if (offen.length) bild = haupt(programm, { bild, ...werte });
    offen = [];
    return bild;
  };

  for (const stufe of stufen) {
    const { innen, aussen, fenster } = stufe;
    if (!fenster) {
      // gerechnet looks up innen itself, so it must not join the waiting cubes as well.
      if (stufe.auswahl) {
        bild = gerechnet(gefaerbt(), stufe, haupt);
        continue;
      }
      if (innen) offen.push(innen);
      // Blurs read neighbouring pixels, so the waiting cubes have to be applied first.
      if (istUnscharf(stufe)) bild = raeumlich(gefaerbt(), stufe, haupt);
      continue;
    }
    const vorher = gefaerbt();
    const fertig = gerechnet(vorher, stufe, reihe('innen'));
    if (aussen) offen.push(aussen);
    // Outside the window the picture shows aussen, or stays as it was without one. gefaerbt runs
    // before haupt picks its target, so the two never share a texture.
    bild = haupt(FENSTER, {
      bild: gefaerbt(),
      innen: fertig,
      ...fensterwerte(fenster, zeit, breite / hoehe),
    });
  }
  if (!chroma) {
    // This runs even with no cube waiting, since the result has to get from a texture onto the
    // surface.
    const [programm, werte] = durch(offen);
    return angenommen(rechner.rechne(programm, breite, hoehe, { bild, ...werte }));
  }
  const { cb, cr, schwelle, weich, gruen, entspillen, nurMaske } = chroma;
  // The key measures the corrected colours, so the waiting cubes can't be merged into this last
  // program.
  return angenommen(
    rechner.rechne(CHROMA, breite, hoehe, {
      bild: gefaerbt(),
      ton: [cb, cr],
      pixel: [1 / breite, 1 / hoehe],
      schwelle,
      weich,
      gruen: Number(gruen),
      entspillen,
      nurMaske: Number(nurMaske),
    }),
  );
}

/**
 * Turns a refusal into an error, so that no later step receives null as a texture.
 */
function angenommen<T>(ergebnis: T | null): T {
  if (ergebnis === null) throw new Error('Die Grafikkarte nimmt ein Farbprogramm nicht an.');
  return ergebnis;
}
