import type { Pixelmass } from '../bild/zelle.ts';
import type { Rechteck } from '../projekt/typen.ts';
import { GERADE_FARBEN, schritteFfmpeg, VORMULTIPLIZIERT } from './filterschritte.ts';
import { KORNVERSATZ, zufallFfmpeg } from './vfxzufall.ts';
import { mischer, zweige } from './zweige.ts';

/** The picture of a clip in a film, in `gbrap`: all of it, or for some effects a part. */
export interface Vfxbild {
  mass: Pixelmass;
  /** Where it lies in the whole picture. */
  ort: Pick<Rechteck, 'x' | 'y'>;
  /** Height of the whole picture, which measures lengths. */
  hoehe: number;
  /** Its pixels for one of the project's frame, into which it fits as a whole. */
  pixel: number;
  /** Without transparent places. */
  deckend: boolean;
  /** Clip time of a frame, as an expression of its time `t`. */
  zeit: string;
  /** Number of frames. */
  frames: number;
  /** Gives names that the graph doesn't have yet. */
  marke: () => string;
}

/** The card's bell curve for FFmpeg: it is cut off at a radius in pixels, where it is twice as far out as it is wide. */
export const glocke = (radius: number, deckend: boolean): string[] =>
  schritteFfmpeg([['blur', 0.47 * radius]], { pixel: 1, deckend });

/** Filters that mix pixels, for a picture that may have transparent ones. */
export const vormultipliziert = (filter: readonly string[], deckend: boolean): string[] =>
  deckend || filter.length === 0 ? [...filter] : [VORMULTIPLIZIERT, ...filter, GERADE_FARBEN];

/** The same function of a channel's value for all colours. */
export const jeFarbe = (ausdruck: string): string =>
  `lutrgb=${['r', 'g', 'b'].map((kanal) => `${kanal}='${ausdruck}'`).join(':')}`;

/** What of a picture is brighter than a threshold. */
export const helles = (schwelle: number): string =>
  jeFarbe(`max(val-${255 * schwelle},0)/${Math.max(0.001, 1 - schwelle)}`);

/** A copy of a picture that is moved by so many pixels, and its share. */
export type Kopie = readonly [x: number, y: number, anteil: number];

/** A copy between two pixels. */
export function weicheKopie(x: number, y: number, anteil: number): Kopie[] {
  const achse = (wert: number): [ort: number, anteil: number][] => {
    const ganz = Math.floor(wert);
    const rest = wert - ganz;
    return rest < 0.01
      ? [[ganz, 1]]
      : [
          [ganz, 1 - rest],
          [ganz + 1, rest],
        ];
  };
  return achse(x).flatMap(([ganzX, a]) =>
    achse(y).map(([ganzY, b]) => [ganzX, ganzY, a * b * anteil] as const),
  );
}

/**
 * Joins copies of a picture that are moved by whole pixels, and what comes out once more in the same way for each
 * further list. Its edges go on beyond it.
 */
export function kopiert(
  { mass: { b, h }, deckend, marke }: Vfxbild,
  ...stufen: readonly Kopie[][]
): string[] {
  const weiten = [0, 1].map((achse) =>
    stufen.map((kopien) => Math.max(...kopien.map((kopie) => Math.abs(kopie[achse]!)))),
  );
  const ab = (achse: 0 | 1, stufe: number) =>
    weiten[achse]!.slice(stufe).reduce((summe, weite) => summe + weite, 0);
  const [rx, ry] = [ab(0, 0), ab(1, 0)];
  const rand =
    rx + ry > 0
      ? [
          `pad=${b + 2 * rx}:${h + 2 * ry}:${rx}:${ry}`,
          `fillborders=left=${rx}:right=${rx}:top=${ry}:bottom=${ry}:mode=smear`,
        ]
      : [];
  const gemischt = stufen.map((kopien, i) => {
    const [offenX, offenY] = [ab(0, i + 1), ab(1, i + 1)];
    const [weiteX, weiteY] = [weiten[0]![i]!, weiten[1]![i]!];
    const reihen = kopien.map(([x, y]) => [
      `crop=${b + 2 * offenX}:${h + 2 * offenY}:${weiteX + x}:${weiteY + y}:exact=1`,
    ]);
    // The mixer takes no single picture.
    if (reihen.length === 1) return reihen[0]!.join(',');
    return zweige(
      marke,
      reihen,
      mischer(
        kopien.map(([, , anteil]) => anteil),
        deckend ? 7 : 15,
      ),
    );
  });
  return vormultipliziert([...rand, ...gemischt], deckend);
}

/** The part of a picture around a place, in shares of its size, enlarged to all of it. */
export function vergroessert(
  { b, h }: Pixelmass,
  [x, y]: readonly [x: number, y: number],
  anteil: number,
): string[] {
  // A clip that grows out of nothing is a pixel wide at first.
  const [breite, hoehe] = [b, h].map((seite) => Math.min(seite, Math.max(2, Math.round(anteil * seite)))) as [
    number,
    number,
  ];
  if (breite === b && hoehe === h) return [];
  const [links, oben] = [Math.round(x * (b - breite)), Math.round(y * (h - hoehe))];
  return [
    `crop=${breite}:${hoehe}:${links}:${oben}:exact=1`,
    `scale=${b}:${h}:flags=bilinear`,
    // The scaler would turn it into video, too, by a wrong matrix.
    'format=gbrap',
  ];
}

/**
 * Takes each pixel from another place: expressions for `geq` say from where, in shares of the picture's width and
 * height. Beyond its edges there is nothing.
 */
export function verformt({ mass: { b, h }, deckend, marke }: Vfxbild, x: string, y: string): string[] {
  const [bild, vorlage, fein, fuerX, fuerY, ausX, ausY] = Array.from({ length: 7 }, marke);
  const ort = (anteil: string, seite: number) =>
    `geq=lum='st(9,${anteil});if(between(ld(9),0,1),min(floor(ld(9)*${2 * seite}),${2 * seite - 1}),65535)'`;
  const filter = [
    `split[${bild}][${vorlage}]`,
    // It is the same in every frame: it is computed for the first one alone.
    `[${vorlage}]trim=end_frame=1,extractplanes=g,format=gray16,split[${fuerX}][${fuerY}]`,
    `[${fuerX}]${ort(x, b)}[${ausX}]`,
    `[${fuerY}]${ort(y, h)}[${ausY}]`,
    // The filter knows no places between two pixels.
    `[${bild}]scale=${2 * b}:${2 * h}:flags=bilinear,format=gbrap[${fein}]`,
    `[${fein}][${ausX}][${ausY}]remap=fill=black@0`,
  ].join(';');
  return vormultipliziert([filter], deckend);
}

/** Whole grains around some pixels, which begin and end as near to a whole pixel as there are some close by. */
function kornreihe(ab: number, laenge: number, korn: number) {
  const schief = (nr: number) => Math.abs(nr * korn - Math.round(nr * korn));
  const gerade = (nr: number, richtung: 1 | -1) => {
    const nummern = Array.from({ length: 32 }, (_, i) => Math.max(0, nr + i * richtung));
    return nummern.find((eine) => schief(eine) < 0.01) ?? nummern.sort((a, b) => schief(a) - schief(b))[0]!;
  };
  const erstes = gerade(Math.floor(ab / korn), -1);
  const anzahl = gerade(Math.ceil((ab + laenge) / korn) + 1, 1) - erstes;
  return { erstes, anzahl, pixel: Math.round(anzahl * korn), vorher: Math.round(ab - erstes * korn) };
}

/** Grey grains, `korn` pixels wide, for each frame; `schritt` says how often they have changed before it. */
export function kornbild({ mass, ort, frames }: Vfxbild, korn: number, schritt: string | null): string[] {
  const quer = kornreihe(ort.x, mass.b, korn);
  const hoch = kornreihe(ort.y, mass.h, korn);
  const { schritte, x, y } = KORNVERSATZ;
  const vorrat = schritt ? schritte : 0;
  const versatz = (weite: number) => (schritt ? `mod(${schritt}*${weite},${schritte})` : '0');
  return [
    // All numbers are computed once, and each frame shows another part of them.
    'trim=end_frame=1,extractplanes=g',
    `scale=${quer.anzahl + vorrat}:${hoch.anzahl + vorrat}`,
    `geq=lum='floor(256*${zufallFfmpeg(`(X+${quer.erstes})`, `(Y+${hoch.erstes})`)})'`,
    `tpad=stop=${frames}:stop_mode=clone`,
    `crop=${quer.anzahl}:${hoch.anzahl}:x='${versatz(x)}':y='${versatz(y)}':exact=1`,
    `scale=${quer.pixel}:${hoch.pixel}:flags=neighbor`,
    `crop=${mass.b}:${mass.h}:${quer.vorher}:${hoch.vorher}:exact=1`,
  ];
}
