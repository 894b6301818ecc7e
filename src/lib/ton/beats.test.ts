/*
 * Feeds made-up sound through the onset curve into the beat finder and compares the result with
 * the times at which strokes were placed. The noise comes from fixed seeds, so a failure repeats
 * exactly. Steady strokes must give their tempo and places, uneven or unchanging sound must give
 * none, and a single click pins down the curve itself.
 */
import { expect, test } from 'vitest';
import { beatsWaehlen } from './beats.ts';
import { ABTASTRATE, einsatzKurve } from './einsatzkurve.ts';

/** Even noise between -1 and 1, the same in every run. */
function rauschen(saat: number): () => number {
  let wert = saat;
  return () => {
    // The product stays below 2 ** 53 and is therefore exact. A seed of 0 would stay 0 and return
    // -1 forever.
    wert = (wert * 48271) % 2147483647;
    return (2 * wert) / 2147483647 - 1;
  };
}

/** Sound with a short noisy stroke at each of these times, over quiet noise. */
function schlaege(dauer: number, zeiten: [zeit: number, staerke: number][]): Float32Array {
  const zufall = rauschen(7);
  const proben = Float32Array.from({ length: dauer * ABTASTRATE }, () => 0.01 * zufall());
  for (const [zeit, staerke] of zeiten)
    for (let i = 0, k = Math.round(zeit * ABTASTRATE); i < 1600 && k + i < proben.length; i++)
      proben[k + i]! += staerke * zufall() * Math.exp(-i / 400);
  return proben;
}

test.each([
  [120, 0.35, 20],
  [87, 1.2, 24],
  [150, 0, 15],
])('at %d beats per minute every beat is found where it sounds', (bpm, anfang, dauer) => {
  const abstand = 60 / bpm;
  const zeiten = Array.from(
    { length: Math.floor((dauer - anfang) / abstand) },
    (_, i) => anfang + i * abstand,
  );
  // Quiet strokes halfway between the beats tempt the finder to double the tempo. At 87 that would
  // be 174, still within its limit of 200.
  const spiel = zeiten.flatMap((zeit, i): [number, number][] => [
    [zeit, i % 4 ? 0.5 : 0.8],
    [zeit + abstand / 2, 0.06],
  ]);
  const takt = beatsWaehlen(einsatzKurve(schlaege(dauer, spiel)));
  expect(Math.abs(takt.bpm - bpm)).toBeLessThanOrEqual(1);
  // Up to three beats may be missing, but each one found must lie within 0.03 seconds of a real
  // one.
  expect(takt.beats.length).toBeGreaterThanOrEqual(zeiten.length - 3);
  for (const beat of takt.beats)
    expect(Math.min(...zeiten.map((zeit) => Math.abs(zeit - beat)))).toBeLessThan(0.03);
});

test('speech, a held note, silence and a moment of sound have no beat', () => {
  const zufall = rauschen(3);
  const silben: [number, number][] = [];
  // Gaps vary between 0.12 and 0.44 seconds, so no single distance fits them.
  for (let zeit = 0.2; zeit < 29; zeit += 0.28 + 0.16 * zufall()) silben.push([zeit, 0.4 + 0.3 * zufall()]);
  const note = Float32Array.from({ length: 30 * ABTASTRATE }, (_, i) => Math.sin(i / 11.57));
  for (const proben of [schlaege(30, silben), note, new Float32Array(160_000), new Float32Array(1279)])
    expect(beatsWaehlen(einsatzKurve(proben))).toEqual({ beats: [], bpm: 0 });
});

test('a click in silence stands alone in the curve', () => {
  const proben = new Float32Array(5 * ABTASTRATE);
  const klick = 2 * ABTASTRATE;
  proben[klick] = 1;
  const kurve = einsatzKurve(proben);
  const gesehen = [...kurve.entries()].filter(([, wert]) => wert > 0).map(([stelle]) => stelle);
  // The smallest whole place whose 256-fold plus 1023 reaches the click.
  expect(gesehen).toEqual([Math.ceil((klick - 1023) / 256)]);
});
