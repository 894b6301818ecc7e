/*
 * Finds sounds that are held steadily in samples of speech. `messen` walks over them in
 * overlapping frames and takes from each its level, its zero crossings and how far its spectrum
 * has moved since the frame before. `lautKandidaten` smooths that movement, takes a level from
 * `schwelle`, and joins neighbouring frames that pass all three tests into one candidate if the
 * run lasts long enough.
 */
import { begrenzt } from '../begrenzt.ts';
import type { Sekunden } from '../sekunden.ts';
import { schwelle } from './stimme.ts';

/** A held sound, and how sure it is one. */
export interface Lautkandidat {
  von: Sekunden<'abschnitt'>;
  bis: Sekunden<'abschnitt'>;
  sicherheit: number;
}

/**
 * Must stay a power of two, or `transformieren` breaks. At 16 kHz a frame is 32 ms and a step 10
 * ms.
 */
const RAHMEN = 512;
const SCHRITT = 160;
const BAENDER = 48;
const HOECHSTE_HZ = 4000;

const FENSTER = Float64Array.from(
  { length: RAHMEN },
  (_, m) => 0.5 - 0.5 * Math.cos((2 * Math.PI * m) / RAHMEN),
);

/** Fourier transform in place, for a power of two. */
function transformieren(re: Float64Array, im: Float64Array): void {
  const n = re.length;
  // Puts the values into bit-reversed order, with `j` as the mirror of `i`: for n = 8, 1 swaps
  // with 4. `i < j` keeps a pair from being swapped back.
  for (let i = 1, j = 0; i < n; i++) {
    let bit = n >> 1;
    for (; j & bit; bit >>= 1) j ^= bit;
    j ^= bit;
    if (i < j) [re[i], re[j], im[i], im[j]] = [re[j]!, re[i]!, im[j]!, im[i]!];
  }
  for (let laenge = 2; laenge <= n; laenge *= 2) {
    const halb = laenge / 2;
    for (let k = 0; k < halb; k++) {
      const winkel = (-2 * Math.PI * k) / laenge;
      const [c, s] = [Math.cos(winkel), Math.sin(winkel)];
      for (let a = k; a < n; a += laenge) {
        const b = a + halb;
        const x = re[b]! * c - im[b]! * s;
        const y = re[b]! * s + im[b]! * c;
        re[b] = re[a]! - x;
        im[b] = im[a]! - y;
        re[a] = re[a]! + x;
        im[a] = im[a]! + y;
      }
    }
  }
}

interface Merkmale {
  pegel: Float64Array;
  /** How often the wave crosses zero, as a share of the samples. */
  wechsel: Float64Array;
  /** How much the sound's colour differs from the frame before. */
  wandel: Float64Array;
}

function messen(proben: Float32Array, rate: number, anzahl: number): Merkmale {
  const merkmale = {
    pegel: new Float64Array(anzahl),
    wechsel: new Float64Array(anzahl),
    wandel: new Float64Array(anzahl),
  };
  const re = new Float64Array(RAHMEN);
  const im = new Float64Array(RAHMEN);
  const grenze = Math.floor((HOECHSTE_HZ / rate) * RAHMEN);
  let vorher = new Float64Array(BAENDER);
  let baender = new Float64Array(BAENDER);
  for (let i = 0; i < anzahl; i++) {
    const start = i * SCHRITT;
    let summe = 0;
    let wechsel = 0;
    for (let m = 0; m < RAHMEN; m++) {
      const wert = proben[start + m]!;
      summe += wert * wert;
      if (m > 0 && wert < 0 !== proben[start + m - 1]! < 0) wechsel++;
      re[m] = wert * FENSTER[m]!;
      im[m] = 0;
    }
    transformieren(re, im);
    baender.fill(0);
    for (let g = 2; g < grenze; g++) {
      const band = Math.min(BAENDER - 1, Math.floor(((g - 2) / (grenze - 2)) * BAENDER));
      baender[band] = baender[band]! + Math.hypot(re[g]!, im[g]!);
    }
    let wandel = 0;
    for (let b = 0; b < BAENDER; b++) {
      // The logarithm turns differences into ratios, so a quiet sound's change counts like a loud
      // one's; the small addend keeps an empty band finite.
      baender[b] = Math.log(1e-6 + baender[b]!);
      wandel += Math.abs(baender[b]! - vorher[b]!);
    }
    merkmale.pegel[i] = Math.sqrt(summe / RAHMEN);
    merkmale.wechsel[i] = wechsel / RAHMEN;
    // The first frame has nothing before it. Its 9 keeps the first four frames from counting as
    // held: even a mean of seven values is then at least 1.28, above the greatest `unruhig` of
    // 0.9.
    merkmale.wandel[i] = i === 0 ? 9 : wandel / BAENDER;
    [vorher, baender] = [baender, vorher];
  }
  return merkmale;
}

/** Each value's mean with its three neighbours on both sides. */
const geglaettet = (werte: Float64Array) =>
  werte.map((_, i) => {
    const teil = werte.subarray(Math.max(0, i - 3), i + 4);
    return teil.reduce((summe, wert) => summe + wert, 0) / teil.length;
  });

const gerundet = (sekunden: number) => Math.round(sekunden * 1000) / 1000;

/** Sounds that are held without changing, such as a long "mmm". A greater `staerke` (0 to 1) finds more. */
export function lautKandidaten(proben: Float32Array, rate = 16_000, staerke = 0.5): Lautkandidat[] {
  // Each frame counted here lies wholly within the samples; input that is too short gives a small
  // or negative number and ends below.
  const anzahl = Math.floor((proben.length - RAHMEN) / SCHRITT);
  if (anzahl < 10) return [];
  const { pegel, wechsel, wandel: roh } = messen(proben, rate, anzahl);
  const wandel = geglaettet(roh);
  const laut = schwelle(pegel, 0.15);
  const unruhig = 0.55 + 0.35 * staerke;
  const gehalten = (i: number) => pegel[i]! >= laut && wandel[i]! < unruhig && wechsel[i]! < 0.18;

  const kandidaten: Lautkandidat[] = [];
  for (let i = 0; i < anzahl; i++) {
    const anfang = i;
    let summe = 0;
    // Moves the outer `i` along. The outer loop then steps over the frame that ended the run,
    // which has already failed.
    for (; i < anzahl && gehalten(i); i++) summe += wandel[i]!;
    const dauer = ((i - anfang) * SCHRITT) / rate;
    // Also drops empty runs, so the division below never meets zero. At a `staerke` of 0.5 a sound
    // needs 0.27 s.
    if (dauer < 0.34 - 0.14 * staerke || dauer > 2.5) continue;
    // With `unruhig` at 0.725, a mean change of 0.29 over 0.6 s gives 1 - 0.4 + 0.2 = 0.8.
    const sicherheit = 1 - summe / (i - anfang) / unruhig + Math.min(0.3, dauer / 3);
    kandidaten.push({
      von: gerundet((anfang * SCHRITT) / rate),
      bis: gerundet((i * SCHRITT + RAHMEN) / rate),
      sicherheit: begrenzt(sicherheit, 0, 1),
    });
  }
  return kandidaten;
}
