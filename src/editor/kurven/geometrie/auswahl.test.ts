/*
 * Checks that a choice survives only while its keyframe keeps its index and time and its curve is
 * shown.
 */
import { expect, test } from 'vitest';
import { KF, posX, scale } from '../../../../tests/kurvenprobe.ts';
import { geltendeAuswahl } from './auswahl.ts';
import { sichtbareKurven } from './kurve.ts';

test('what was chosen is forgotten when another keyframe has come to stand there, or its curve is hidden', () => {
  const auswahl = { punkte: [scale(0), scale(1), posX], abschnitt: scale(1) };
  // The new keyframe takes index 1, so `scale(1)` finds 1.5 there instead of its own time.
  const kf = { ...KF, scale: [KF.scale[0]!, { t: 1.5, v: 1 }, ...KF.scale.slice(1)] };
  expect(geltendeAuswahl(sichtbareKurven(KF, ['scale', 'posX']), auswahl)).toEqual(auswahl);
  expect(geltendeAuswahl(sichtbareKurven(kf, ['scale']), auswahl)).toEqual({
    punkte: [scale(0)],
    abschnitt: null,
  });
});
