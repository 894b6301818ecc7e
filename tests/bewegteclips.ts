/*
 * Generates random clips with fast-check in which scale, an effect, the shapes of a mask, crop,
 * gradient and colour carry keyframes. Small generators for values, shares and times feed
 * `punkte`, which turns a record of fields into a track sorted by time. The last `map` sets the
 * drawn tracks into one clip whose ids and numbers of effects and masks stay the same.
 */
import fc from 'fast-check';
import { CLIP_GRUNDWERTE } from '../src/lib/clip/standard.ts';
import type { Farbkeyframe, Farbknoten, GradeWerte } from '../src/lib/projekt/farbtypen.ts';
import type { Clip, Keyframe } from '../src/lib/projekt/typen.ts';
import { TEMPO_VORLAGEN } from '../src/lib/tempo/kurve.ts';
import { zufallszahl } from './zufallszahl.ts';

const wert = zufallszahl(-3, 3);
const anteil = zufallszahl(0, 1);
const zeit = zufallszahl(0, 12);
const ort = fc.record({ x: anteil, y: anteil });

/** Points at different times, as every writer keeps them. */
const punkte = <T extends object>(felder: fc.Arbitrary<T>) =>
  fc
    .uniqueArray(fc.record({ t: zeit, felder }), { minLength: 1, maxLength: 6, selector: (punkt) => punkt.t })
    .map((liste) => liste.map(({ t, felder }) => ({ t, ...felder })).sort((a, b) => a.t - b.t));

/**
 * The first number stays within 0 and 1; the second may leave that range, as the values themselves
 * do.
 */
const anfasser = fc.tuple(anteil, wert);
/**
 * A point needs only `v`. fast-check leaves out the other fields at random, so points with one
 * handle, both or none come up. `halt` is true or missing, never false.
 */
const liste = punkte<Omit<Keyframe, 't'>>(
  fc.record(
    { v: wert, rein: anfasser, raus: anfasser, halt: fc.constant(true as const) },
    { requiredKeys: ['v'] },
  ),
);
/**
 * The values of a preset lie a fifth apart: the first at 0, the second at 0.2, a sixth at 1.
 * `undefined` gives a clip without a curve.
 */
const rampe = fc.constantFrom(
  undefined,
  ...TEMPO_VORLAGEN.map(({ werte }) => werte.map((tempo, i): [number, number] => [i / 5, tempo])),
);

/**
 * Takes over the given object itself, not a copy, and gives each node the same id.
 */
function knoten(werte: GradeWerte): Farbknoten {
  const herkunft = { art: 'manuell' };
  return {
    id: 'k',
    name: '',
    werte,
    typ: 'farbe',
    version: 1,
    aus: false,
    staerke: 1,
    raum: 'bt709',
    herkunft,
  };
}

/** Clips in which everything moves that can. */
export const bewegteClips: fc.Arbitrary<Clip> = fc
  .record({
    start: zeit,
    in: zeit,
    laenge: zufallszahl(5, 20),
    speed: fc.constantFrom(0.5, 1, 2),
    tempoKurve: rampe,
    scale: liste,
    radius: liste,
    formen: punkte(ort.map((punkt) => ({ punkte: [punkt] }))),
    zuschnittKf: punkte(ort),
    verlauf: punkte(ort),
    saettigung: punkte(fc.record({ sat: anteil })),
  })
  .map((zufall) => {
    // This one object goes into the clip, its nodes and both variants, and the keyframes share its
    // `fenster`. A change made in place at one of them would show at the others.
    const grade: GradeWerte = { fenster: { an: true, verlauf: zufall.verlauf } };
    const farbKf = zufall.saettigung.map(
      ({ t, sat }): Farbkeyframe => ({ t, grade: { ...grade, sat }, gradeKnoten: [knoten(grade)] }),
    );
    // `out` lies 5 to 20 behind `in`: 3 and a length of 5 give 8. Keyframe times are drawn apart
    // from that, from 0 to 12, so some can be greater than the length.
    return {
      ...CLIP_GRUNDWERTE,
      id: 'a',
      type: 'media',
      assetId: 'm',
      trackId: 'v1',
      label: '',
      color: '',
      start: zufall.start,
      in: zufall.in,
      out: zufall.in + zufall.laenge,
      speed: zufall.speed,
      ...(zufall.tempoKurve && { tempoKurve: zufall.tempoKurve }),
      kf: { scale: zufall.scale },
      vfx: [{ id: 'v', art: 'unschaerfe', an: true, werte: {}, kf: { radius: zufall.radius } }],
      masken: [
        {
          id: 'm',
          an: true,
          modus: 'addieren',
          weich: 0,
          erweitern: 0,
          deckkraft: 1,
          invert: false,
          formen: zufall.formen,
        },
      ],
      text: { content: '', worte: [{ text: '', von: 1, bis: 2 }] },
      zuschnitt: { x: 0.4, y: 0.4, b: 0.3, h: 0.3 },
      zuschnittKf: zufall.zuschnittKf,
      grade,
      gradeKnoten: [knoten(grade)],
      farbKf,
      varianteA: { grade, farbKf },
      varianteB: { gradeKnoten: [knoten(grade)] },
    };
  });
