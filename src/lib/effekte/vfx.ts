/*
 * Describes picture effects twice over: as GLSL programs for the graphics card and as FFmpeg
 * filters that should give the same picture. Both read one set of sliders by key, so a changed
 * factor in a program has to change in `ffmpeg` and often in `umkreis` as well. The programs in
 * the table use slider names that GLSL doesn't know yet; the last step puts definitions before
 * them, numbered by the sliders' position. Lengths are mostly shares of the picture's height,
 * which the FFmpeg side turns into pixels of the picture it is given.
 */
import type { Pixelmass } from '../bild/zelle.ts';
import { schritteFfmpeg } from './filterschritte.ts';
import { abgedunkelt } from './schichtwerte.ts';
import {
  glocke,
  helles,
  jeFarbe,
  type Kopie,
  kopiert,
  kornbild,
  type Vfxbild,
  verformt,
  vergroessert,
  vormultipliziert,
  weicheKopie,
} from './vfxfilter.ts';
import { weichDurchgang } from './vfxkopf.ts';
import { KORNVERSATZ, zufallFfmpeg } from './vfxzufall.ts';
import { mischer, zweige } from './zweige.ts';

/** A slider of an effect. */
export interface VfxRegler {
  /**
   * Becomes a `#define` in front of the effect's programs, so it has to be a valid GLSL name and
   * must not be one that those programs declare themselves.
   */
  key: string;
  name: string;
  min: number;
  max: number;
  schritt: number;
  standard: number;
  /** How the value is shown: "%" as a share of 1, "°" in degrees, "x" as a factor. */
  einheit?: '%' | '°' | 'x';
}

/** The groups of effects in display order. */
export const VFX_GRUPPEN = [
  { id: 'weich', name: 'Unschärfe' },
  { id: 'scharf', name: 'Schärfe' },
  { id: 'licht', name: 'Licht' },
  { id: 'verzerren', name: 'Verzerren' },
  { id: 'stil', name: 'Stil' },
] as const;

/** An effect that the graphics card computes, in the monitor and for the film. */
export interface VfxEffekt {
  /**
   * Unique among the effects, not beyond them: `weich` and `vignette` are also ids of quick looks,
   * and `weich` is a group as well.
   */
  id: string;
  name: string;
  gruppe: (typeof VFX_GRUPPEN)[number]['id'];
  hinweis: string;
  /**
   * The order counts: the first slider is read as p0, the second as p1 and so on.
   */
  regler: readonly VfxRegler[];
  /** GLSL programs that follow `VFX_KOPF`, one after the other; they read each slider under its key. */
  paesse: readonly string[];
  /**
   * How far from a pixel it looks for what shows there, in heights of a picture that is `form` times as wide as high;
   * without it anywhere.
   */
  umkreis?: (werte: Readonly<Record<string, number>>, form: number) => number;
  /** It leaves no detail finer than that, so where it is wide half as many pixels each way are enough. */
  verwischt?: true;
  /** It can leave places of the picture transparent. */
  loecher?: true;
  /** The same for a film as FFmpeg filters, which is many times as fast as through the page where no card helps. */
  ffmpeg: (werte: Readonly<Record<string, number>>, bild: Vfxbild) => string[];
  /** They do the same everywhere, or know where they are, so that they may also get a part of the picture. */
  ffmpegUeberallGleich?: true;
  /** Only for pictures without transparent places. */
  ffmpegNurDeckend?: true;
}

/**
 * A value that is missing falls back to the default in the function's own parameters, not to the
 * slider's `standard`: without `staerke` the first effect reads 0, not 0.2.
 */
const TABELLE: readonly VfxEffekt[] = [
  {
    id: 'weich',
    name: 'Weichzeichnen',
    gruppe: 'weich',
    hinweis: 'Gleichmäßig unscharf. Für Hintergründe und zum Abmildern von Kanten.',
    regler: [{ key: 'staerke', name: 'Stärke', min: 0, max: 1, schritt: 0.01, standard: 0.2, einheit: '%' }],
    // The same 0.12 stands in both programs and in `ffmpeg`. At strength 0.2 it makes 0.024 of the
    // height, about 26 pixels of 1080.
    umkreis: ({ staerke = 0 }) => 0.12 * staerke,
    verwischt: true,
    paesse: [weichDurchgang('staerke * 0.12'), weichDurchgang('staerke * 0.12')],
    // No strength gives an empty list, so that `glocke` isn't asked for a blur of width 0.
    ffmpeg: ({ staerke = 0 }, { hoehe, deckend }) =>
      staerke > 0 ? glocke(0.12 * staerke * hoehe, deckend) : [],
    ffmpegUeberallGleich: true,
  },
  {
    id: 'richtungsweich',
    name: 'Bewegungsunschärfe',
    gruppe: 'weich',
    hinweis: 'Zieht das Bild in eine Richtung – wie eine lange Belichtung.',
    regler: [
      { key: 'laenge', name: 'Länge', min: 0, max: 1, schritt: 0.01, standard: 0.18, einheit: '%' },
      { key: 'winkel', name: 'Winkel', min: 0, max: 360, schritt: 1, standard: 0, einheit: '°' },
    ],
    // Half of the 0.25 in the program, whose samples run from half the stretch before the pixel to
    // half of it behind.
    umkreis: ({ laenge = 0 }) => 0.125 * laenge,
    paesse: [
      `void main() {
  vec2 strecke = laenge * 0.25 * vec2(cos(radians(winkel)) / sv, sin(radians(winkel)));
  vec4 summe = vec4(0.0);
  for (int i = 0; i < 25; i++) summe += hol(ort + strecke * (float(i) / 24.0 - 0.5));
  ausgabe = summe / 25.0;
}`,
    ],
    ffmpeg({ laenge = 0, winkel = 0 }, bild) {
      // 25 copies in a row are five in a row of five in a row.
      const schritt = (laenge * 0.25 * bild.hoehe) / 24;
      // Five copies in a line, `weite` steps apart and centred on the pixel. Each weighs 0.2, so
      // that the brightness stays.
      const fuenf = (weite: number) =>
        [-2, -1, 0, 1, 2].map((nr): Kopie => {
          const ort = nr * weite * schritt;
          const bogen = (winkel * Math.PI) / 180;
          // Copies move by whole pixels. At length 0.18 and height 1080 one step is 2.025 pixels,
          // so the outermost copy of the wide row, ten steps away, is moved by 20.25 and lands on
          // 20 at an angle of 0.
          return [Math.round(ort * Math.cos(bogen)), Math.round(ort * Math.sin(bogen)), 0.2];
        });
      // The wide row lies at -10, -5, 0, 5 and 10 steps, the narrow one at -2 to 2. Their sums
      // meet each step from -12 to 12 exactly once, with a weight of 0.2 * 0.2 = 1/25 as in the
      // program.
      return kopiert(bild, fuenf(5), fuenf(1));
    },
    ffmpegUeberallGleich: true,
  },
  {
    id: 'radialweich',
    name: 'Zoom-Unschärfe',
    gruppe: 'weich',
    hinweis: 'Zieht das Bild von der Mitte nach außen – gibt Tempo.',
    regler: [
      { key: 'staerke', name: 'Stärke', min: 0, max: 1, schritt: 0.01, standard: 0.25, einheit: '%' },
      { key: 'mitteX', name: 'Mitte waagerecht', min: 0, max: 1, schritt: 0.01, standard: 0.5 },
      { key: 'mitteY', name: 'Mitte senkrecht', min: 0, max: 1, schritt: 0.01, standard: 0.5 },
    ],
    // The last sample lies 0.3 * `staerke` of the way towards the centre. Along one axis that way
    // is at most the longer side: `form` heights in a wide picture, 1 in a tall one.
    umkreis: ({ staerke = 0 }, form) => 0.3 * staerke * Math.max(1, form),
    paesse: [
      `void main() {
  vec2 mitte = vec2(mitteX, mitteY);
  vec4 summe = vec4(0.0);
  float weite = 1.0, gewicht = 0.0;
  for (int i = 0; i < 20; i++) {
    summe += hol(mitte + (ort - mitte) * weite) * weite;
    gewicht += weite;
    weite *= pow(1.0 - staerke * 0.3, 1.0 / 19.0);
  }
  ausgabe = summe / gewicht;
}`,
    ],
    ffmpeg({ staerke = 0, mitteX = 0.5, mitteY = 0.5 }, { mass, deckend, marke }) {
      // 20 steps are five after each of four.
      const schritt = (1 - 0.3 * staerke) ** (1 / 19);
      // One stage mixes `anzahl` enlargements whose exponents lie `weite` apart. Each counts by
      // its own scale factor, as in the program, where `weite` is both the scale and the weight.
      const stufe = (anzahl: number, weite: number) => {
        const anteile = Array.from({ length: anzahl }, (_, i) => schritt ** (i * weite));
        // The shares are divided by their sum, as the program divides by `gewicht`; otherwise the
        // stage would brighten the picture.
        const summe = anteile.reduce((a, b) => a + b, 0);
        const reihen = anteile.map((anteil) => vergroessert(mass, [mitteX, mitteY], anteil));
        return zweige(
          marke,
          reihen,
          mischer(
            anteile.map((anteil) => anteil / summe),
            deckend ? 7 : 15,
          ),
        );
      };
      // Both stages scale about the same centre, so their factors multiply and their exponents add
      // up: 0, 5, 10 or 15 plus 0 to 4 gives each number from 0 to 19 once. The last one is 1 -
      // 0.3 * `staerke`, which is 0.925 at strength 0.25.
      return vormultipliziert([stufe(4, 5), stufe(5, 1)], deckend);
    },
  },
  {
    id: 'schaerfen',
    name: 'Schärfen',
    gruppe: 'scharf',
    hinweis: 'Hebt Kanten hervor. Sparsam einsetzen – zu viel sieht hart aus.',
    regler: [
      { key: 'staerke', name: 'Stärke', min: 0, max: 2, schritt: 0.05, standard: 0.6, einheit: 'x' },
      { key: 'radius', name: 'Radius', min: 0.2, max: 4, schritt: 0.1, standard: 1, einheit: 'x' },
    ],
    // A fixed bound in place of the radius: the slider ends at 4 pixels, which is 0.02 of a height
    // of 200 and less of a taller picture.
    umkreis: () => 0.02,
    paesse: [
      `void main() {
  vec4 hier = texture(quelle, ort);
  vec2 e = radius / aufl;
  vec4 weich = 0.2 * (hier + hol(ort + vec2(e.x, 0.0)) + hol(ort - vec2(e.x, 0.0))
    + hol(ort + vec2(0.0, e.y)) + hol(ort - vec2(0.0, e.y)));
  ausgabe = gefaerbt(hier, klar(hier) + (klar(hier) - klar(weich)) * staerke * 2.0);
}`,
    ],
    ffmpeg({ staerke = 0, radius = 0 }, bild) {
      const r = radius * bild.pixel;
      const orte = [
        [0, 0],
        [r, 0],
        [-r, 0],
        [0, r],
        [0, -r],
      ] as const;
      // The pixel and its four neighbours at 0.2 each, the same cross as in the program. `radius`
      // can put them between pixels, hence `weicheKopie` and not a rounded offset.
      const weich = kopiert(
        bild,
        orte.flatMap(([x, y]) => weicheKopie(x, y, 0.2)),
      );
      // Adds twice `staerke` times the difference from the blurred picture. The weights sum to 1,
      // so even areas stay as they are. At 0.6 they are 2.2 and -1.2: a pixel of 100 whose
      // surroundings average 90 becomes 220 - 108 = 112.
      return [zweige(bild.marke, [[], weich], mischer([1 + 2 * staerke, -2 * staerke]))];
    },
    ffmpegUeberallGleich: true,
  },
  {
    id: 'gluehen',
    name: 'Glühen',
    gruppe: 'licht',
    hinweis: 'Helle Stellen strahlen weich aus. Der Griff für Neon, Kerzen und Gegenlicht.',
    regler: [
      { key: 'staerke', name: 'Stärke', min: 0, max: 2, schritt: 0.05, standard: 0.7, einheit: 'x' },
      {
        key: 'schwelle',
        name: 'Ab welcher Helligkeit',
        min: 0,
        max: 1,
        schritt: 0.02,
        standard: 0.6,
        einheit: '%',
      },
      { key: 'radius', name: 'Radius', min: 0, max: 1, schritt: 0.01, standard: 0.3, einheit: '%' },
    ],
    // The lower bound is the one in the programs and in `ffmpeg`; it keeps the blur wider than 0
    // when the radius is 0.
    umkreis: ({ radius = 0 }) => Math.max(0.001, 0.1 * radius),
    paesse: [
      `void main() {
  vec2 schritt = vec2(max(radius * 0.1, 0.001) / sv, 0.0);
  vec3 summe = vec3(0.0);
  float gewicht = 0.0;
  for (int i = -12; i <= 12; i++) {
    float f = float(i) / 12.0, g = exp(-2.0 * f * f);
    summe += helles(hol(ort + schritt * f), schwelle) * g;
    gewicht += g;
  }
  ausgabe = vec4(summe / gewicht, 1.0);
}`,
      `void main() {
  vec2 schritt = vec2(0.0, max(radius * 0.1, 0.001));
  vec3 summe = vec3(0.0);
  float gewicht = 0.0;
  for (int i = -12; i <= 12; i++) {
    float f = float(i) / 12.0, g = exp(-2.0 * f * f);
    summe += hol(ort + schritt * f).rgb * g;
    gewicht += g;
  }
  vec4 roh = texture(original, ort);
  ausgabe = leuchtend(roh.rgb + summe / gewicht * staerke, roh.a);
}`,
    ],
    ffmpeg({ staerke = 0, schwelle = 0, radius = 0 }, { hoehe, marke }) {
      // `true` treats the picture as opaque, which relies on `ffmpegNurDeckend` below.
      const weich = glocke(Math.max(0.001, 0.1 * radius) * hoehe, true);
      // Bright parts are picked out before the blur, as in the first program, and then added on
      // top: the picture keeps its full weight of 1, so the sum can only get brighter.
      return [zweige(marke, [[], [helles(schwelle), ...weich]], mischer([1, staerke]))];
    },
    ffmpegNurDeckend: true,
    ffmpegUeberallGleich: true,
  },
  {
    id: 'vignette',
    name: 'Vignette',
    gruppe: 'licht',
    hinweis: 'Dunkelt die Ränder ab und zieht den Blick in die Mitte.',
    regler: [
      { key: 'staerke', name: 'Stärke', min: 0, max: 1, schritt: 0.02, standard: 0.45, einheit: '%' },
      { key: 'weite', name: 'Weite', min: 0.1, max: 1.4, schritt: 0.02, standard: 0.75, einheit: 'x' },
      { key: 'kante', name: 'Kante weich', min: 0.05, max: 1, schritt: 0.02, standard: 0.45, einheit: '%' },
    ],
    // 0 says that a pixel needs nothing but itself. Leaving the function out would say the
    // opposite, that it looks anywhere.
    umkreis: () => 0,
    paesse: [
      `void main() {
  vec4 hier = texture(quelle, ort);
  float d = length(vec2((ort.x - 0.5) * sv, ort.y - 0.5)) / max(0.05, weite);
  float f = 1.0 - staerke * smoothstep(1.0 - kante, 1.0 + 0.4 * kante, d);
  ausgabe = vec4(hier.rgb * clamp(f, 0.0, 1.0), hier.a);
}`,
    ],
    // `weite` and `kante` default to 1 and not to 0 because both end up as divisors.
    ffmpeg({ staerke = 0, weite = 1, kante = 1 }, { marke }) {
      // Distance from the middle in heights of the picture for both axes, so the vignette is round
      // and not stretched to the picture's shape. The 0.5 takes the middle of a pixel, as the
      // program does.
      const abstand = `hypot(X+0.5-W/2,Y+0.5-H/2)/H/${Math.max(0.05, weite)}`;
      // Runs from 0 to 1 between 1 - `kante` and 1 + 0.4 * `kante`, a width of 1.4 * `kante`. At
      // 0.45 that is from 0.55 to 1.18.
      const t = `clip((${abstand}-${1 - kante})/${1.4 * kante},0,1)`;
      // GLSL's `smoothstep` written out. Halfway, t = 0.5 gives 0.25 * 2 = 0.5, so at strength
      // 0.45 the pixel keeps 0.775 of its light.
      return [abgedunkelt(`1-${staerke}*${t}*${t}*(3-2*${t})`, marke)];
    },
  },
  {
    id: 'strahlen',
    name: 'Lichtstrahlen',
    gruppe: 'licht',
    hinweis: 'Helle Stellen ziehen Strahlen nach außen – Sonne durch Blätter, Scheinwerfer.',
    regler: [
      { key: 'staerke', name: 'Stärke', min: 0, max: 2, schritt: 0.05, standard: 0.8, einheit: 'x' },
      {
        key: 'schwelle',
        name: 'Ab welcher Helligkeit',
        min: 0,
        max: 1,
        schritt: 0.02,
        standard: 0.7,
        einheit: '%',
      },
      { key: 'laenge', name: 'Länge', min: 0, max: 1, schritt: 0.02, standard: 0.5, einheit: '%' },
      { key: 'mitteX', name: 'Mitte waagerecht', min: 0, max: 1, schritt: 0.01, standard: 0.5 },
      { key: 'mitteY', name: 'Mitte senkrecht', min: 0, max: 1, schritt: 0.01, standard: 0.45 },
    ],
    // The 28 steps together cover 0.9 * `laenge` of the way to the centre, which along one axis is
    // at most the longer side.
    umkreis: ({ laenge = 0 }, form) => 0.9 * laenge * Math.max(1, form),
    paesse: [
      `void main() {
  vec4 roh = texture(quelle, ort);
  vec2 schritt = (ort - vec2(mitteX, mitteY)) * laenge * 0.9 / 28.0;
  vec2 p = ort;
  float daempfung = 1.0;
  vec3 summe = vec3(0.0);
  for (int i = 0; i < 28; i++) {
    p -= schritt;
    summe += helles(hol(p), schwelle) * daempfung;
    daempfung *= 0.93;
  }
  ausgabe = leuchtend(roh.rgb + summe / 28.0 * staerke * 4.0, roh.a);
}`,
    ],
    ffmpeg({ staerke = 0, schwelle = 0, laenge = 0, mitteX = 0.5, mitteY = 0.5 }, { mass, marke }) {
      // Rays are soft: half as many pixels each way are enough for them.
      const halb = { b: Math.ceil(mass.b / 2), h: Math.ceil(mass.h / 2) };
      // Counts from 1 because the program steps towards the centre before it takes its first
      // sample.
      const schritte = Array.from({ length: 28 }, (_, i) => i + 1);
      // Sampling nearer to the centre is the same as enlarging the picture about it. At length 0.5
      // the last copy has the factor 1 - 0.45 = 0.55.
      const kopien = schritte.map((i) => vergroessert(halb, [mitteX, mitteY], 1 - (i / 28) * 0.9 * laenge));
      // The weights contain the strength and don't sum to 1. At strength 0.8 they fall from 3.2 /
      // 28 = 0.114 for the first copy to about 0.016 for the last.
      const anteile = schritte.map((i) => (0.93 ** (i - 1) / 28) * staerke * 4);
      const groesse = ({ b, h }: Pixelmass) => [`scale=${b}:${h}:flags=bilinear`, 'format=gbrap'];
      // The threshold comes first, at full size, since averaging pixels beforehand would dim small
      // lights below it. The rays return to full size at the end to match the picture they are
      // added to.
      const licht = [
        helles(schwelle),
        ...groesse(halb),
        zweige(marke, kopien, mischer(anteile)),
        ...groesse(mass),
      ];
      return [zweige(marke, [[], licht], mischer([1, 1]))];
    },
    ffmpegNurDeckend: true,
  },
  {
    id: 'aberration',
    name: 'Farbsäume',
    gruppe: 'verzerren',
    hinweis: 'Rot und Blau laufen zum Rand hin auseinander – der Look alter Objektive.',
    regler: [{ key: 'staerke', name: 'Stärke', min: 0, max: 1, schritt: 0.01, standard: 0.3, einheit: '%' }],
    // A pixel at the edge is half a width from the middle, and half of the program's 0.02 is 0.01;
    // `form` turns widths into heights.
    umkreis: ({ staerke = 0 }, form) => 0.01 * staerke * Math.max(1, form),
    paesse: [
      `void main() {
  vec2 versatz = (ort - 0.5) * staerke * 0.02;
  vec4 hier = texture(quelle, ort);
  ausgabe = leuchtend(vec3(hol(ort + versatz).r, hier.g, hol(ort - versatz).b), hier.a);
}`,
    ],
    ffmpeg({ staerke = 0 }, { mass: { b, h }, marke }) {
      // Takes one colour plane and stretches it about the middle. The corners name the places in
      // the source that end up in the picture's corners: with a positive `weite` they lie outside
      // and the plane shrinks, with a negative one inside and it grows. At 0 the plane stays
      // untouched.
      const kanal = (name: string, weite: number) => {
        const [x, y] = [weite * b, weite * h];
        const ecken = `x0=${-x}:y0=${-y}:x1=${b + x}:y1=${-y}:x2=${-x}:y2=${h + y}:x3=${b + x}:y3=${h + y}`;
        return [`extractplanes=${name}`, ...(weite ? [`perspective=${ecken}`] : [])];
      };
      const saum = 0.01 * staerke;
      // Green, blue, red is the order of the planes in `gbrp`, which the merge below relies on. At
      // strength 0.3 and a width of 1920 red and blue each shift by 5.76 pixels at the edge.
      const kanaele = [kanal('g', 0), kanal('b', -saum), kanal('r', saum)];
      return [zweige(marke, kanaele, 'mergeplanes=map1s=1:map2s=2:format=gbrp'), 'format=gbrap'];
    },
    ffmpegNurDeckend: true,
  },
  {
    id: 'verzerren',
    name: 'Linsenverzerrung',
    gruppe: 'verzerren',
    hinweis: 'Wölbt das Bild nach außen oder innen. Nach rechts = Fischauge.',
    regler: [
      { key: 'staerke', name: 'Stärke', min: -1, max: 1, schritt: 0.02, standard: 0.3 },
      { key: 'zoom', name: 'Zoom', min: 0.6, max: 1.6, schritt: 0.01, standard: 1, einheit: 'x' },
    ],
    loecher: true,
    paesse: [
      `void main() {
  vec2 m = vec2((ort.x - 0.5) * sv, ort.y - 0.5) / max(0.1, zoom);
  m *= 1.0 + staerke * dot(m, m);
  vec2 q = vec2(m.x / sv, m.y) + 0.5;
  bool aussen = any(lessThan(q, vec2(0.0))) || any(greaterThan(q, vec2(1.0)));
  ausgabe = aussen ? vec4(0.0) : texture(quelle, q);
}`,
    ],
    ffmpeg({ staerke = 0, zoom = 1 }, bild) {
      const { b, h } = bild.mass;
      // Both distances are measured in heights, as `sv` does in the program, so that the bulge is
      // round.
      const [x, y] = [`(X+0.5-${b / 2})/${h * zoom}`, `(Y+0.5-${h / 2})/${h * zoom}`];
      const weite = `(1+${staerke}*(pow(${x},2)+pow(${y},2)))`;
      // Only x needs h / b, to get from heights back to a share of the width. At strength 0.3 and
      // zoom 1 the corner of a 16:9 picture gets the factor 1.31 and reads at about 1.16, outside
      // the picture; that is where the holes come from.
      return verformt(bild, `0.5+${x}*${h / b}*${weite}`, `0.5+${y}*${weite}`);
    },
  },
  {
    id: 'spiegeln',
    name: 'Spiegeln und Kacheln',
    gruppe: 'verzerren',
    hinweis: 'Legt das Bild gespiegelt neben sich – Kaleidoskop für Übergänge.',
    regler: [
      { key: 'kacheln', name: 'Kacheln', min: 1, max: 8, schritt: 1, standard: 2, einheit: 'x' },
      { key: 'spiegeln', name: 'Spiegeln', min: 0, max: 1, schritt: 1, standard: 1 },
    ],
    paesse: [
      `void main() {
  vec2 q = ort * max(1.0, floor(kacheln + 0.5));
  vec2 f = fract(q);
  if (spiegeln > 0.5) f = mix(f, 1.0 - f, mod(floor(q), 2.0));
  ausgabe = hol(f);
}`,
    ],
    ffmpeg({ kacheln = 1, spiegeln = 0 }, bild) {
      const ort = (stelle: string) => {
        const q = `(${stelle}*${Math.round(kacheln)})`;
        // The mirrored form is a zigzag: 0.3 stays 0.3, while 1.3 in the second tile becomes |0.3
        // - 1| = 0.7, its mirror image. The plain form starts again at 0 in each tile.
        return spiegeln > 0.5 ? `abs(mod(${q}+1,2)-1)` : `mod(${q},1)`;
      };
      return verformt(bild, ort('(X+0.5)/W'), ort('(Y+0.5)/H'));
    },
  },
  {
    id: 'schatten',
    name: 'Schlagschatten',
    gruppe: 'licht',
    hinweis:
      'Weicher Schatten hinter dem Motiv. Braucht einen Alphakanal – also Titel, Aufkleber oder einen freigestellten Clip.',
    regler: [
      { key: 'abstand', name: 'Abstand', min: 0, max: 0.2, schritt: 0.002, standard: 0.02, einheit: '%' },
      { key: 'winkel', name: 'Richtung', min: 0, max: 360, schritt: 1, standard: 135, einheit: '°' },
      { key: 'weich', name: 'Weichheit', min: 0, max: 0.12, schritt: 0.002, standard: 0.02, einheit: '%' },
      { key: 'deckkraft', name: 'Deckkraft', min: 0, max: 1, schritt: 0.02, standard: 0.6, einheit: '%' },
    ],
    umkreis: ({ abstand = 0, weich = 0 }) => abstand + weich,
    paesse: [
      `void main() {
  vec2 versatz = vec2(cos(radians(winkel)) / sv, sin(radians(winkel))) * abstand;
  float r = max(weich, 0.0005), summe = 0.0, gewicht = 0.0;
  for (int i = -10; i <= 10; i++) {
    float f = float(i) / 10.0, g = exp(-2.0 * f * f);
    summe += hol(ort - versatz + vec2(f * r / sv, 0.0)).a * g;
    gewicht += g;
  }
  ausgabe = vec4(0.0, 0.0, 0.0, summe / gewicht);
}`,
      `void main() {
  float r = max(weich, 0.0005), summe = 0.0, gewicht = 0.0;
  for (int i = -10; i <= 10; i++) {
    float f = float(i) / 10.0, g = exp(-2.0 * f * f);
    summe += hol(ort + vec2(0.0, f * r)).a * g;
    gewicht += g;
  }
  vec4 roh = texture(original, ort);
  ausgabe = vec4(roh.rgb, roh.a + clamp(summe / gewicht * deckkraft, 0.0, 1.0) * (1.0 - roh.a));
}`,
    ],
    ffmpeg({ abstand = 0, winkel = 0, weich = 0, deckkraft = 0 }, bild) {
      const { hoehe, deckend, marke } = bild;
      // An opaque picture covers its shadow completely; the program comes to the same, as it
      // multiplies the shadow by 1 - alpha.
      if (deckend) return [];
      const [weite, bogen] = [abstand * hoehe, (winkel * Math.PI) / 180];
      // Negative as in the program, which looks back against the direction in which the shadow
      // falls.
      const versetzt = weicheKopie(-weite * Math.cos(bogen), -weite * Math.sin(bogen), 1);
      // From here on the opacity is a grey picture without transparency of its own, hence
      // `deckend: true`. The last filter scales it: at 0.6 full cover of 255 becomes 153.
      const deckung = [
        'alphaextract',
        ...kopiert({ ...bild, deckend: true }, versetzt),
        ...glocke(Math.max(0.0005, weich) * hoehe, true),
        `lut=y='val*${deckkraft}'`,
      ];
      const schatten = zweige(marke, [[jeFarbe('0')], deckung], 'alphamerge');
      // `overlay` lays its second input over the first, so the shadow has to come first to end up
      // behind the picture.
      return [zweige(marke, [[schatten], []], 'overlay=format=gbrp')];
    },
    ffmpegUeberallGleich: true,
  },
  {
    id: 'stoerung',
    name: 'Filmkorn',
    gruppe: 'stil',
    hinweis: 'Feines Rauschen. Nimmt digitalem Bild die Glätte.',
    regler: [
      { key: 'staerke', name: 'Stärke', min: 0, max: 1, schritt: 0.01, standard: 0.25, einheit: '%' },
      { key: 'groesse', name: 'Korngröße', min: 0.5, max: 6, schritt: 0.1, standard: 1.4, einheit: 'x' },
      { key: 'bewegt', name: 'Bewegt sich', min: 0, max: 1, schritt: 1, standard: 1 },
    ],
    umkreis: () => 0,
    paesse: [
      `void main() {
  vec4 hier = texture(quelle, ort);
  uvec2 korn = uvec2(ort * aufl / max(0.5, groesse));
  uint bild = bewegt > 0.5 ? uint(zeit * 24.0 + 0.01) : 0u;
  float rauschen = rnd(korn + bild * uvec2(${KORNVERSATZ.x}, ${KORNVERSATZ.y}) % ${KORNVERSATZ.schritte}u) - 0.5;
  ausgabe = gefaerbt(hier, klar(hier) + rauschen * staerke * 0.45 * (1.0 - 0.55 * luma(klar(hier))));
}`,
    ],
    ffmpeg({ staerke = 0, groesse = 1, bewegt = 0 }, bild) {
      const { marke, pixel, zeit } = bild;
      // The grain changes 24 times a second whatever the film's frame rate, and `null` keeps it
      // still. The 0.01 catches times rounded down: 0.0416 * 24 = 0.9984 would otherwise still
      // count as grain 0 instead of 1.
      const koerner = kornbild(bild, groesse * pixel, bewegt > 0.5 ? `floor((${zeit})*24+0.01)` : null);
      // Kept in a variable because the same three names are written twice, once as outputs and
      // once as inputs, while `marke` gives new ones at each call.
      const kanaele = `[${marke()}][${marke()}][${marke()}]`;
      const helligkeit = [`extractplanes=r+g+b${kanaele};${kanaele}${mischer([0.2126, 0.7152, 0.0722])}`];
      // x is the grain, y the brightness below it; `grainmerge` adds the result minus 128. At
      // strength 0.25 the brightest grain adds about 14 levels on black and about 6 on white.
      const hub = `lut2=shortest=1:c0='128.5+(x-127.5)*${0.45 * staerke}*(1-0.55*y/255)'`;
      const korn = [zweige(marke, [koerner, helligkeit], hub), 'mergeplanes=format=gbrap'];
      // Names just the three colour planes, so that the grain leaves the transparency alone.
      const dazu = [0, 1, 2].map((ebene) => `c${ebene}_mode=grainmerge`).join(':');
      return [zweige(marke, [[], korn], `blend=shortest=1:${dazu}`)];
    },
    ffmpegUeberallGleich: true,
  },
  {
    id: 'farbversatz',
    name: 'Glitch',
    gruppe: 'stil',
    hinweis: 'Zeilen springen, Farben laufen auseinander. Für harte Schnitte und Hooks.',
    regler: [
      { key: 'staerke', name: 'Stärke', min: 0, max: 1, schritt: 0.01, standard: 0.4, einheit: '%' },
      { key: 'zeilen', name: 'Anzahl der Streifen', min: 2, max: 80, schritt: 1, standard: 18 },
      { key: 'tempo', name: 'Tempo', min: 0, max: 30, schritt: 1, standard: 12 },
    ],
    // A strip jumps by at most 0.5 * 0.12 = 0.06 of the width, and the colour fringe adds 0.012.
    umkreis: ({ staerke = 0 }, form) => 0.072 * staerke * form,
    paesse: [
      `void main() {
  float zahl = max(2.0, zeilen);
  float zufall = rnd(uvec2(ort.y * zahl, zeit * max(1.0, tempo) + 0.01));
  vec2 q = ort + vec2(zufall >= 0.62 ? (zufall - 0.5) * staerke * 0.12 : 0.0, 0.0);
  vec2 saum = vec2(staerke * 0.012, 0.0);
  vec4 hier = hol(q);
  ausgabe = leuchtend(vec3(hol(q + saum).r, hier.g, hol(q - saum).b), hier.a);
}`,
    ],
    ffmpeg({ staerke = 0, zeilen = 2, tempo = 1 }, { mass: { b, h }, marke, zeit }) {
      const saum = Math.round(0.012 * staerke * b);
      // Strips jump in one direction, as the random number is at least 0.62 and 0.5 is taken off.
      // So the picture needs spare room on the right alone: at strength 0.4 and a width of 1920
      // that is 46.08, rounded up to 47 pixels.
      const rand = Math.ceil(0.06 * staerke * b);
      const zahl = Math.max(2, zeilen);
      // A row belongs to the strip in which its middle lies, hence the 0.5. With 18 strips on 100
      // rows the first ends at 5.56: row 5, whose middle is 5.5, still belongs to it, and the
      // second starts at row 6.
      const grenzen = Array.from({ length: Math.ceil(zahl) + 1 }, (_, i) =>
        Math.min(h, Math.max(0, Math.ceil((i / zahl) * h - 0.5))),
      );
      const streifen = grenzen.slice(1).flatMap((unten, i) => {
        const oben = grenzen[i]!;
        const zufall = zufallFfmpeg(String(i), `floor((${zeit})*${Math.max(1, tempo)}+0.01)`);
        // The random number is stored first, so that the test and the jump use the same one. At
        // strength 0.4 and a width of 1920, 0.9 moves the strip by 0.4 * 92.16, rounded to 37
        // pixels.
        const x = `st(1,${zufall});if(gte(ld(1),0.62),round((ld(1)-0.5)*${0.12 * staerke * b}),0)`;
        // More strips than rows leave some without a row; they are dropped, since `crop` can't cut
        // a height of 0.
        return unten > oben ? [[`crop=${b}:${unten - oben}:x='${x}':y=${oben}:exact=1`]] : [];
      });
      // Fringes and spare room come before the cut, because the strips read into that room.
      // `vstack` needs two inputs or more, so a picture one row high, which has a single strip,
      // goes without it.
      return [
        `rgbashift=rh=${-saum}:bh=${saum}`,
        ...(rand > 0 ? [`pad=${b + rand}:${h}`, `fillborders=right=${rand}:mode=smear`] : []),
        streifen.length > 1 ? zweige(marke, streifen, `vstack=inputs=${streifen.length}`) : streifen[0]![0]!,
      ];
    },
    ffmpegNurDeckend: true,
  },
  {
    id: 'pixeln',
    name: 'Verpixeln',
    gruppe: 'stil',
    hinweis: 'Grobe Klötzchen. Auch der einfachste Weg, ein Gesicht unkenntlich zu machen.',
    regler: [
      {
        key: 'groesse',
        name: 'Klötzchengröße',
        min: 0.004,
        max: 0.2,
        schritt: 0.002,
        standard: 0.03,
        einheit: '%',
      },
    ],
    // The middle of a block is at most half its diagonal away, about 0.71 of this.
    umkreis: ({ groesse = 0 }) => Math.max(0.004, groesse),
    paesse: [
      `void main() {
  vec2 raster = vec2(sv, 1.0) / max(0.004, groesse);
  ausgabe = hol((floor(ort * raster) + 0.5) / raster);
}`,
    ],
    ffmpeg({ groesse = 0 }, { mass: { b, h } }) {
      // Whole blocks, also where the last ones reach beyond the picture.
      const kante = Math.max(0.004, groesse) * h;
      const [spalten, zeilen] = [Math.ceil(b / kante), Math.ceil(h / kante)];
      // At size 0.03 a picture of 1920 by 1080 has blocks of 32.4 pixels, so 60 by 34 of them and
      // 1944 by 1102 pixels. This is never smaller than the picture, as `pad` requires.
      const [breite, hoehe] = [Math.round(spalten * kante), Math.round(zeilen * kante)];
      return [
        `pad=${breite}:${hoehe}`,
        `fillborders=right=${breite - b}:bottom=${hoehe - h}:mode=smear`,
        `scale=${spalten}:${zeilen}:flags=neighbor`,
        `scale=${breite}:${hoehe}:flags=neighbor`,
        `crop=${b}:${h}:0:0`,
        // The scalers would turn it into video, too, by a wrong matrix.
        'format=gbrap',
      ];
    },
  },
  {
    id: 'schwelle',
    name: 'Posterisieren',
    gruppe: 'stil',
    hinweis: 'Weniger Farbstufen – Plakat-Optik. Ohne Sättigung wird es schwarzweiß.',
    regler: [
      { key: 'stufen', name: 'Stufen', min: 2, max: 32, schritt: 1, standard: 6 },
      { key: 'saettigung', name: 'Sättigung', min: 0, max: 2, schritt: 0.05, standard: 1, einheit: 'x' },
    ],
    umkreis: () => 0,
    paesse: [
      `void main() {
  vec4 hier = texture(quelle, ort);
  float n = max(2.0, floor(stufen + 0.5));
  // Whole levels, since graphics cards would round a half one as they like.
  vec3 q = floor(floor(klar(hier) * n + 0.5) / n * 255.0 + 0.501) / 255.0;
  ausgabe = gefaerbt(hier, mix(vec3(luma(q)), q, clamp(saettigung, 0.0, 2.0)));
}`,
    ],
    ffmpeg({ stufen = 2, saettigung = 1 }, { pixel, deckend }) {
      const n = Math.round(stufen);
      // With 6 steps 100 falls to level 2 and becomes 85, while 110 rises to level 3, which is
      // 127.5 and becomes 128 thanks to the 0.501. Saturation follows on the stepped colours, as
      // in the program; the other way round the steps would differ.
      return [
        jeFarbe(`floor(floor(val*${n}/255+0.5)*255/${n}+0.501)`),
        ...schritteFfmpeg([['saturate', saettigung]], { pixel, deckend }),
      ];
    },
    ffmpegUeberallGleich: true,
  },
];

/** Every effect in display order. */
export const VFX: readonly VfxEffekt[] = TABELLE.map((zeile) => {
  // Gives `#define staerke p0` and so on, one per line, as a definition ends with its line. Moving
  // a slider within its list renumbers it here, so whatever fills p0, p1 and the rest has to go by
  // the same order.
  const namen = zeile.regler.map(({ key }, i) => `#define ${key} p${i}\n`).join('');
  return { ...zeile, paesse: zeile.paesse.map((pass) => namen + pass) };
});
