/*
 * Checks that cutting a clip or changing its tempo leaves everything that moves in it on the same
 * picture. Random clips are read at one moment before and after the change, through one helper
 * that turns keyframes, effects, masks, words, crop and colours into plain numbers. Further tests
 * with fixed times cover how much of a tracked path or a drawn mask a piece keeps beyond its ends,
 * and which fades survive a cut.
 */
import fc from 'fast-check';
import { expect, it } from 'vitest';
import { bewegteClips } from '../../../tests/bewegteclips.ts';
import { zufallszahl } from '../../../tests/zufallszahl.ts';
import { standBei } from '../farbe/farbkeyframes.ts';
import { kfWert, wertAus } from '../keyframes/liste.ts';
import { tabellenWert } from '../keyframes/stuetzpunkte.ts';
import type { GradeWerte } from '../projekt/farbtypen.ts';
import type { Clip } from '../projekt/typen.ts';
import { clipDauer, clipEnde } from '../tempo/dauer.ts';
import { TEMPO_VORLAGEN } from '../tempo/kurve.ts';
import { quellZeitBei } from '../tempo/zeiten.ts';
import { mitTempo } from './patchen.ts';
import { clipAusschnitt, clipzeitAusschnitt } from './schneiden.ts';
import { clipStueck } from './stuecke.ts';

const fensterort = (werte: GradeWerte | null | undefined, t: number) =>
  tabellenWert(werte?.fenster?.verlauf as { t: number; x: number }[], t).x;

/** Everything that moves, as it is read at a clip time. */
function stand(clip: Clip, t: number): Record<string, number> {
  // Each shape is reduced to the x of its first point, so that a mask can be read between its
  // times like any other table.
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
    fc.property(bewegteClips, zufallszahl(0.1, 0.9), zufallszahl(0, 1), (clip, schnittAnteil, an) => {
      // The cut stays between a tenth and nine tenths of the length, so neither part is empty.
      const schnitt = clipDauer(clip) * schnittAnteil;
      const t = clipDauer(clip) * an;
      const [links, rechts] = [clipStueck(clip, 0, schnitt), clipStueck(clip, schnitt)];
      // The right part counts its time from the cut: with a cut at 3 s, the moment at 5 s is read
      // there at 2 s. A moment exactly on the cut belongs to the right part.
      const [teil, imTeil] = t < schnitt ? [links, t] : [rechts, t - schnitt];

      expect(Math.abs(clipEnde(links) - rechts.start)).toBeLessThan(0.001);
      expect(Math.abs(clipEnde(rechts) - clipEnde(clip))).toBeLessThan(0.001);
      // A ramp is measured in steps; a tenth of a frame is nothing that anyone could see.
      expect(Math.abs(quellZeitBei(teil, imTeil) - quellZeitBei(clip, t))).toBeLessThan(0.003);

      // The word is compared by its distance from the moment read, since its own time is shifted
      // with the piece.
      const vorher = stand(clip, t);
      const nachher = stand(teil, imTeil);
      for (const feld of Object.keys(vorher)) expect(nachher[feld], feld).toBeCloseTo(vorher[feld]!, 6);
    }),
    { numRuns: 500 },
  );
});

it('at another tempo every keyed value still meets its picture', () => {
  const tempi = [
    { speed: 0.25, tempoKurve: undefined },
    { speed: 1.5, tempoKurve: undefined },
  ];
  const rampen = TEMPO_VORLAGEN.map(({ werte }) => ({
    tempoKurve: werte.map((tempo, i): [number, number] => [i / 5, tempo]),
  }));
  fc.assert(
    fc.property(
      bewegteClips,
      fc.constantFrom(...tempi),
      fc.constantFrom(...rampen),
      zufallszahl(0, 1),
      (clip, tempo, rampe, anteil) => {
        // Without a ramp, clip time stretches evenly, so the same picture can be found by the
        // ratio of the speeds: what lies at 2 s at speed 1 lies at 8 s at speed 0.25.
        const gerade = { ...clip, tempoKurve: undefined };
        const schneller = { ...gerade, ...mitTempo(gerade, tempo) };
        const t = clipDauer(gerade) * anteil;
        const vorher = stand(gerade, t);
        const nachher = stand(schneller, (t * gerade.speed) / schneller.speed);
        // The word is left out because its number is a distance in clip time, which isn't tied to
        // a picture and needn't stay equal at another tempo.
        for (const feld of Object.keys(vorher).filter((eines) => eines !== 'wort'))
          expect(nachher[feld], feld).toBeCloseTo(vorher[feld]!, 6);

        // Between two points a ramp bends the way, but each point stays on its picture, and all come back.
        const gerampt = { ...clip, ...mitTempo(clip, rampe) };
        // The curve is passed even when the clip has none: the undefined field overwrites the
        // ramp, while leaving it out would keep the ramp in place.
        const zurueck = mitTempo(gerampt, { speed: clip.speed, tempoKurve: clip.tempoKurve });
        clip.kf!.scale!.forEach(({ t }, i) => {
          // Source times are capped at the end of the clip's range, so a keyframe that would come
          // out later is expected on the last picture.
          const bild = Math.min(clip.out, quellZeitBei(clip, t));
          expect(quellZeitBei(gerampt, gerampt.kf!.scale![i]!.t)).toBeCloseTo(bild, 6);
          expect(zurueck.kf!.scale![i]!.t).toBeCloseTo(t, 6);
        });
      },
    ),
    { numRuns: 300 },
  );
});

it('a piece takes along only some seconds of a tracked path beyond its ends, for the film none', () => {
  const [clip] = fc.sample(bewegteClips, 1);
  // A hundred points a second, each with its own number as x, so x tells which points a piece has
  // kept: 4000 is the one at 40 s.
  const bahn = Array.from({ length: 10_000 }, (_, i) => ({ t: i / 100, x: i, y: 0 }));
  const grade = { fenster: { verlauf: bahn } };
  const formen = bahn.map(({ t, x }) => ({ t, punkte: [{ x, y: 0 }] }));
  const lang = {
    ...clip!,
    speed: 1,
    tempoKurve: undefined,
    grade,
    masken: [{ ...clip!.masken![0]!, formen }],
  };
  // Without a reserve, the points from 40 to 40.04 s remain, both ends included.
  const fuerFilm = clipzeitAusschnitt(lang, 40, 40.04);
  expect(fuerFilm.grade!.fenster!.verlauf!.map(({ x }) => x)).toEqual([4000, 4001, 4002, 4003, 4004]);
  expect(fuerFilm.masken![0]!.formen).toHaveLength(5);
  // With the usual reserve of 5 s the path reaches from 35 to 45.04 s, which is points 3500 to
  // 4504. They begin at the second place, because one point on either side stands for the whole
  // rest: its x is the middle and `b` the width of what was covered there, from 0 to 3499 and from
  // 4505 to 9999.
  const verlauf = clipAusschnitt(lang, 40, 40.04).grade!.fenster!.verlauf!;
  expect([verlauf[1]!.x, verlauf.at(-2)!.x]).toEqual([3500, 4504]);
  // Whoever pulls an edge out further finds everything covered that the window covers there.
  expect([verlauf[0], verlauf.at(-1)]).toMatchObject([
    { x: 3499 / 2, b: 3499, unsicher: true },
    { x: (4505 + 9999) / 2, b: 9999 - 4505, unsicher: true },
  ]);
});

it('a piece keeps all shapes that somebody has drawn, however far its edges are pulled out', () => {
  const [clip] = fc.sample(bewegteClips, 1);
  const formen = [0, 20, 40, 60].map((t) => ({ t, punkte: [{ x: t / 60, y: 0 }] }));
  const lang = { ...clip!, speed: 1, tempoKurve: undefined, masken: [{ ...clip!.masken![0]!, formen }] };
  const zeiten = (stueck: Clip) => stueck.masken![0]!.formen.map(({ t }) => t);
  // The four shapes are only moved by the 10 s at which the piece begins, though the last ones lie
  // far beyond the reserve.
  expect(zeiten(clipAusschnitt(lang, 10, 12))).toEqual([-10, 10, 30, 50]);
  // Without a reserve, the shapes at 0 and 20 s remain: the piece lies between them and needs both
  // to find its own shape.
  expect(zeiten(clipzeitAusschnitt(lang, 10, 12))).toEqual([-10, 10]);
});

it('a mask that stands still begins with its piece, so that a second shape comes after it', () => {
  const [clip] = fc.sample(bewegteClips, 1);
  const formen = [{ t: 0, punkte: [{ x: 0.5, y: 0.5 }] }];
  const still = { ...clip!, start: 0, masken: [{ ...clip!.masken![0]!, formen }] };
  const mitte = clipDauer(still) / 2;
  const [links, rechts] = [clipStueck(still, 0, mitte), clipStueck(still, mitte)];
  // Moved like other times, the only shape would lie before the start of the right part; it is
  // expected at 0 in both.
  expect([links, rechts].map(({ masken }) => masken![0]!.formen)).toEqual([formen, formen]);
});

it('only the outer ends of a cut clip keep their fades', () => {
  const [clip] = fc.sample(bewegteClips, 1);
  const blenden = { fadeIn: 1, fadeOut: 2, bildEin: 3, bildAus: 4 };
  // The longest fade takes 4 s and the cut lies at 10 s of 20, so none reaches the cut and has to
  // be held by keyframes.
  const ganzer = { ...clip!, ...blenden, in: 0, out: 20, speed: 1, tempoKurve: undefined };
  expect(clipStueck(ganzer, 0, 10)).toMatchObject({ ...blenden, fadeOut: 0, bildAus: 0 });
  expect(clipStueck(ganzer, 10)).toMatchObject({ ...blenden, fadeIn: 0, bildEin: 0 });
});
