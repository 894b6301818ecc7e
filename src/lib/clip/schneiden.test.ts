import fc from 'fast-check';
import { expect, it } from 'vitest';
import { standBei } from '../farbe/farbkeyframes.ts';
import { kfWert, wertAus } from '../keyframes/liste.ts';
import { tabellenWert } from '../keyframes/tabelle.ts';
import type { Farbkeyframe, Farbknoten, GradeWerte } from '../projekt/farbtypen.ts';
import type { Clip, Keyframe } from '../projekt/typen.ts';
import { TEMPO_VORLAGEN } from '../tempo/kurve.ts';
import { quellZeitBei } from '../tempo/zeiten.ts';
import { clipDauer, clipEnde } from '../zeitachse/dauer.ts';
import { CLIP_GRUNDWERTE } from './neu.ts';
import { clipTeilen } from './schneiden.ts';

const wert = fc.double({ min: -3, max: 3, noNaN: true });
const anteil = fc.double({ min: 0, max: 1, noNaN: true });
const zeit = fc.integer({ min: 0, max: 12_000 }).map((ms) => ms / 1000);
const ort = fc.record({ x: anteil, y: anteil });

/** Points at different times, as every writer keeps them. */
const punkte = <T extends object>(felder: fc.Arbitrary<T>) =>
  fc
    .uniqueArray(fc.record({ t: zeit, felder }), { minLength: 1, maxLength: 6, selector: (punkt) => punkt.t })
    .map((liste) => liste.map(({ t, felder }) => ({ t, ...felder })).sort((a, b) => a.t - b.t));

const anfasser = fc.tuple(anteil, wert);
const liste = punkte<Omit<Keyframe, 't'>>(
  fc.record(
    { v: wert, rein: anfasser, raus: anfasser, halt: fc.constant(true as const) },
    { requiredKeys: ['v'] },
  ),
);
const rampe = fc.constantFrom(
  undefined,
  ...TEMPO_VORLAGEN.map(({ werte }) => werte.map((tempo, i): [number, number] => [i / 5, tempo])),
);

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

/** A clip in which everything moves that can. */
const clips: fc.Arbitrary<Clip> = fc
  .record({
    start: zeit,
    in: zeit,
    laenge: fc.double({ min: 5, max: 20, noNaN: true }),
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
    const grade: GradeWerte = { fenster: { an: true, verlauf: zufall.verlauf } };
    const farbKf = zufall.saettigung.map(
      ({ t, sat }): Farbkeyframe => ({ t, grade: { ...grade, sat }, gradeKnoten: [knoten(grade)] }),
    );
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

const fensterort = (werte: GradeWerte | null | undefined, t: number) =>
  tabellenWert(werte?.fenster?.verlauf as { t: number; x: number }[], t).x;

/** Everything that moves, as it is read at a clip time. */
function stand(clip: Clip, t: number): Record<string, number> {
  const formen = clip.masken![0]!.formen.map((form) => ({ t: form.t, x: form.punkte[0]!.x }));
  const farbe = standBei(clip, t);
  return {
    keyframes: kfWert(clip, 'scale', t, 1),
    effekt: wertAus(clip.vfx![0]!.kf!.radius!, t),
    maske: tabellenWert(formen, t).x,
    wort: clip.text!.worte![0]!.von - t,
    zuschnitt: clip.zuschnittKf?.[1] ? tabellenWert(clip.zuschnittKf, t).x : clip.zuschnitt!.x,
    grade: fensterort(clip.grade, t),
    gradeKnoten: fensterort(clip.gradeKnoten![0]!.werte, t),
    saettigung: farbe.grade!.sat as number,
    farbKf: fensterort(farbe.grade, t),
    farbKfKnoten: fensterort(farbe.gradeKnoten[0]!.werte, t),
    varianteA: fensterort(standBei(clip.varianteA!, t).grade, t),
    varianteB: fensterort(clip.varianteB!.gradeKnoten![0]!.werte, t),
  };
}

it('a cut leaves the shown source time and every keyed value as they were at every moment', () => {
  fc.assert(
    fc.property(clips, fc.double({ min: 0.1, max: 0.9, noNaN: true }), anteil, (clip, schnittAnteil, an) => {
      const schnitt = clipDauer(clip) * schnittAnteil;
      const t = clipDauer(clip) * an;
      const { links, rechts } = clipTeilen(clip, clip.start + schnitt, 'b');
      const [teil, imTeil] = t < schnitt ? [links, t] : [rechts, t - schnitt];

      expect(Math.abs(clipEnde(links) - rechts.start)).toBeLessThan(0.001);
      expect(Math.abs(clipEnde(rechts) - clipEnde(clip))).toBeLessThan(0.001);
      expect(Math.abs(quellZeitBei(teil, imTeil) - quellZeitBei(clip, t))).toBeLessThan(0.001);

      const vorher = stand(clip, t);
      const nachher = stand(teil, imTeil);
      for (const feld of Object.keys(vorher)) expect(nachher[feld], feld).toBeCloseTo(vorher[feld]!, 6);
    }),
    { numRuns: 500 },
  );
});

it('only the outer ends of a cut clip keep their fades', () => {
  const [clip] = fc.sample(clips, 1);
  const { links, rechts } = clipTeilen(
    { ...clip!, start: 0, fadeIn: 1, fadeOut: 2, bildEin: 3, bildAus: 4 },
    1,
    'b',
  );
  expect(links).toMatchObject({ id: 'a', fadeIn: 1, fadeOut: 0, bildEin: 3, bildAus: 0 });
  expect(rechts).toMatchObject({ id: 'b', fadeIn: 0, fadeOut: 2, bildEin: 0, bildAus: 4 });
});
