import fc from 'fast-check';
import { expect, it } from 'vitest';
import { bewegteClips } from '../../../tests/bewegteclips.ts';
import { zufallszahl } from '../../../tests/zufallszahl.ts';
import { standBei } from '../farbe/farbkeyframes.ts';
import { kfWert, wertAus } from '../keyframes/liste.ts';
import { tabellenWert } from '../keyframes/tabelle.ts';
import type { GradeWerte } from '../projekt/farbtypen.ts';
import type { Clip } from '../projekt/typen.ts';
import { clipDauer, clipEnde } from '../tempo/dauer.ts';
import { quellZeitBei } from '../tempo/zeiten.ts';
import { clipTeilen } from './schneiden.ts';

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
    fc.property(bewegteClips, zufallszahl(0.1, 0.9), zufallszahl(0, 1), (clip, schnittAnteil, an) => {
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
  const [clip] = fc.sample(bewegteClips, 1);
  const { links, rechts } = clipTeilen(
    { ...clip!, start: 0, fadeIn: 1, fadeOut: 2, bildEin: 3, bildAus: 4 },
    1,
    'b',
  );
  expect(links).toMatchObject({ id: 'a', fadeIn: 1, fadeOut: 0, bildEin: 3, bildAus: 0 });
  expect(rechts).toMatchObject({ id: 'b', fadeIn: 0, fadeOut: 2, bildEin: 0, bildAus: 4 });
});
