/*
 * Samples picture, sound and source time of a clip before and after an edit and expects the same
 * numbers, for random looks, speeds and times. `erlebnis` sets up the clip and hands back a
 * sampler that both property tests call twice with the same times, first before the edit, then
 * after it. The test of a removed pause uses fixed ranges instead and compares the scale on both
 * sides of the join.
 */
import fc from 'fast-check';
import { expect, test } from 'vitest';
import { schnittplatz } from '../../../tests/schnittplatz.ts';
import { zufallszahl } from '../../../tests/zufallszahl.ts';
import { ANIMATIONEN, type Animationsseite } from '../animation/tabelle.ts';
import { bewegungBei, deckkraftBei } from '../bild/lage.ts';
import type { Clip } from '../projekt/typen.ts';
import { clipDauer } from '../tempo/dauer.ts';
import { quellZeitBei } from '../tempo/zeiten.ts';
import { clipLautstaerke } from '../ton/lautstaerke.ts';

/**
 * Counted from the clip's start, not from the film's: it serves both for the cut and for the
 * moments looked at.
 */
const sekunden = zufallszahl(0, 5);
/** The fades of a clip of at least five seconds, which don't reach into each other. */
const blende = zufallszahl(0, 2.5);

const animation = (seite: Animationsseite) =>
  fc.constantFrom(...ANIMATIONEN.filter((zeile) => zeile.seite === seite).map(({ id }) => id));

const zufallsclip = fc.record({
  fadeIn: blende,
  fadeOut: blende,
  bildEin: blende,
  bildAus: blende,
  speed: fc.constantFrom(0.5, 1, 2),
  volume: zufallszahl(0, 2),
  ducking: fc.boolean(),
  animation: fc.record({
    ...{ ein: animation('ein'), aus: animation('aus'), kombo: animation('kombo') },
    ...{ dauerEin: blende, dauerAus: blende },
  }),
});

/** A clip from 1 s on, under speech, and what is seen and heard of its track at some of its times. */
function erlebnis({ animation, ...felder }: typeof zufallsclip extends fc.Arbitrary<infer C> ? C : never) {
  const { store, a, legen } = schnittplatz();
  const id = legen('v1', 1, felder);
  a.setzeAnimation(id, animation);
  // The sound starts at 3 s of the film, so ducking can set in 2 s into the clip, between sampled
  // times.
  a.trimClip(a.addClip('audio', 'a1', 3)!, 'right', -6);
  const erlebt = (zeiten: readonly number[]) => {
    // Read anew at each call, since the edit in between replaces the clips.
    const { project, clipsOfTrack } = store.getState();
    return zeiten.flatMap((zeit) => {
      // At a cut both pieces touch, and the later one counts. The small surplus lets time 0 find
      // the clip that starts at exactly 1.
      const clip = clipsOfTrack('v1').findLast(({ start }) => start < 1.000001 + zeit)!;
      // After a cut at 1.5 the right piece starts at 2.5, so time 2 is 0.5 s into it, not 2.
      const u = 1 + zeit - clip.start;
      const { skala, x, y, drehung } = bewegungBei(clip, u);
      const laut = clipLautstaerke(clip, project)!.bei(u);
      return [quellZeitBei(clip, u), deckkraftBei(clip, u), skala, x, y, drehung, laut];
    });
  };
  return { a, id, erlebt };
}

const genauso = (werte: readonly number[]) => werte.map((wert) => expect.closeTo(wert, 4));
const zeitliste = fc.array(sekunden, { minLength: 1 });

test('wherever a clip is cut, nothing of it looks or sounds different', () => {
  fc.assert(
    fc.property(zufallsclip, sekunden, zeitliste, (felder, schnitt, zeiten) => {
      const { a, id, erlebt } = erlebnis(felder);
      const vorher = erlebt(zeiten);
      a.splitClipAt(id, 1 + schnitt);
      expect(erlebt(zeiten)).toEqual(genauso(vorher));
    }),
  );
});

test('a steady motion goes on over a pause that was taken out', () => {
  const { store, a, legen } = schnittplatz();
  const id = legen('v1', 1);
  a.setzeAnimation(id, { kombo: 'puls' });
  a.autoStueckeAnwenden(id, [
    { von: 0, bis: 3.1 },
    { von: 4.5, bis: 10 },
  ]);
  const [links, rechts] = store.getState().clipsOfTrack('v1');
  // The right piece begins at 4.5 s of the file, yet its pulse must continue from where the left
  // one stopped at 3.1.
  expect(bewegungBei(rechts!, 0).skala).toBeCloseTo(bewegungBei(links!, clipDauer(links!)).skala);
});

test('an edge that is pulled in and out again brings the clip back', () => {
  const kf = { posX: [0, 2, 5].map((t) => ({ t, v: t / 3 })) };
  // Pairs of a share of the clip's range and the tempo there, so a trim has to recut the ramp.
  const tempoKurve: Clip['tempoKurve'] = [
    [0, 0.6],
    [0.5, 1.5],
    [1, 1],
  ];
  fc.assert(
    fc.property(
      zufallsclip,
      fc.boolean(),
      fc.boolean(),
      zufallszahl(0.1, 4),
      zeitliste,
      (felder, rampe, links, weg, zeiten) => {
        const { a, id, erlebt } = erlebnis(felder);
        a.patchClip(id, { kf });
        if (rampe) a.patchClip(id, { tempoKurve });
        const vorher = erlebt(zeiten);
        // Inwards is later for the left edge and earlier for the right one, hence the opposite
        // signs.
        a.trimClip(id, links ? 'left' : 'right', links ? weg : -weg);
        a.trimClip(id, links ? 'left' : 'right', links ? -weg : weg);
        expect(erlebt(zeiten)).toEqual(genauso(vorher));
      },
    ),
  );
});
