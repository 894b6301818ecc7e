/*
 * Checks how camera colours are brought to those of the project: the log curves, the gamut
 * matrices and the cube built from both. The tests rest on fixed points that have to hold for each
 * entry, grey for the curves and white for the matrices, and add a few known numbers.
 */
import { expect, test } from 'vitest';
import { quellFarbeAus } from '../medien/quellfarbe.ts';
import { eingangsWuerfel } from './eingang.ts';
import { GAMUTS, gamutMatrix, gamutZuKurve, rgbZuXyz } from './gamuts.ts';
import { annahmeText } from './hinweise.ts';
import { LOG_PROFILE, logFunktion, logPunkte } from './logkurven.ts';

test('each log curve shows a grey card as middle grey and never falls', () => {
  for (const { id, licht } of LOG_PROFILE) {
    // Halves the range 40 times to find the recorded value that stands for 18 % light; this needs
    // a curve that rises.
    let [unten, oben] = [0, 1];
    for (let i = 0; i < 40; i++) {
      const mitte = (unten + oben) / 2;
      if (licht(mitte) < 0.18) unten = mitte;
      else oben = mitte;
    }
    // 0.409 is what the Rec. 709 curve makes of 18 % light: 1.099 * 0.18 ^ 0.45 - 0.099.
    expect(logFunktion(id)!(unten), id).toBeCloseTo(0.409, 3);
    const werte = logPunkte(id).map(([, y]) => y);
    // Equal neighbours are allowed, as in the flat start of the curve below.
    expect(werte, id).toEqual(werte.toSorted((a, b) => a - b));
  }
  expect(logPunkte('slog3').slice(0, 5)).toEqual([
    [0, 0],
    [0.0417, 0],
    [0.0833, 0],
    [0.125, 0.0218],
    [0.1667, 0.0502],
  ]);
});

test('white stays white in every gamut', () => {
  const [r, , , , g] = rgbZuXyz(GAMUTS[0]!);
  expect([r, g].map((wert) => wert!.toFixed(4))).toEqual(['0.4124', '0.7152']);
  for (const { id } of GAMUTS) {
    const m = gamutMatrix(id);
    // White is 1, 1, 1, so the sum of a row is what white becomes in that channel.
    for (const zeile of [0, 3, 6]) expect(m[zeile]! + m[zeile + 1]! + m[zeile + 2]!, id).toBeCloseTo(1, 6);
  }
  expect(gamutMatrix('sgamut3')[0]).toBeCloseTo(1.87792, 5);
  expect(gamutZuKurve('clog2')).toBe('canoncinema');
});

test('the monitor gets a cube only for material of a camera', () => {
  const farbe = quellFarbeAus(null);
  expect(eingangsWuerfel(farbe)).toBeNull();
  const wuerfel = eingangsWuerfel({ ...farbe, transfer: 'slog3', gamut: 'sgamut3' })!;
  expect(wuerfel).toHaveLength(3 * 33 ** 3);
  // The last point of the cube is full input in all channels, which has to end at exactly white.
  expect([...wuerfel.slice(-3)]).toEqual([1, 1, 1]);
  expect(annahmeText(farbe)).toBe(
    'In der Datei fehlt: Farbumfang, Gammakurve, Farbmatrix, Wertebereich, Bittiefe, Pixelform. Velmo nimmt den üblichen Fall an.',
  );
});
