/** Lowest pitch found, in Hz; below a very deep male voice. */
const F0_TIEF = 70;
/** Highest pitch found, in Hz; above a very high child's voice. */
const F0_HOCH = 400;
/** Smallest normalised correlation of a period; below it a window counts as unvoiced. */
const F0_KLARHEIT = 0.5;

/** Samples that become one: speech needs no more, and the search costs a sixteenth. */
const FALTUNG = 4;
const KUERZESTES_FENSTER = 80;
const STILLE = 1e-6;

/** Share of the best correlation at which a shorter period is the true one. */
const OKTAVE = 0.9;

/** Means of four neighbours; taking every fourth sample instead would fold high sounds back into the voice. */
function falten(proben: ArrayLike<number>, laenge: number): Float64Array {
  const werte = new Float64Array(laenge);
  for (let i = 0; i < laenge; i += 1) {
    const j = i * FALTUNG;
    werte[i] = (proben[j]! + proben[j + 1]! + proben[j + 2]! + proben[j + 3]!) / FALTUNG;
  }
  return werte;
}

/** Correlation of the samples with themselves, shifted by each lag from `kuerzeste` to `laengste`. */
function korrelationen(werte: Float64Array, kuerzeste: number, laengste: number): Float64Array {
  const laenge = werte.length;
  const energie = new Float64Array(laenge + 1);
  for (let i = 0; i < laenge; i += 1) energie[i + 1] = energie[i]! + werte[i]! * werte[i]!;

  const ergebnis = new Float64Array(laengste - kuerzeste + 1);
  for (let lag = kuerzeste; lag <= laengste; lag += 1) {
    let summe = 0;
    for (let i = lag; i < laenge; i += 1) summe += werte[i - lag]! * werte[i]!;
    const wurzel = Math.sqrt(energie[laenge - lag]! * (energie[laenge]! - energie[lag]!));
    ergebnis[lag - kuerzeste] = wurzel > 0 ? summe / wurzel : 0;
  }
  return ergebnis;
}

/** Place of the period: the best correlation, unless a shorter period explains the sound as well. */
function periode(r: Float64Array): number {
  const beste = r.indexOf(r.reduce((a, b) => Math.max(a, b)));
  if (r[beste]! < F0_KLARHEIT) return -1;
  for (let i = 1; i < beste; i += 1) {
    if (r[i]! >= OKTAVE * r[beste]! && r[i]! >= r[i - 1]! && r[i]! >= r[i + 1]!) return i;
  }
  return beste;
}

/** Where between its neighbours the peak at `i` really lies, as a shift of less than one place. */
function scheitel(r: Float64Array, i: number): number {
  const links = r[i - 1];
  const rechts = r[i + 1];
  if (links === undefined || rechts === undefined) return 0;
  const kruemmung = links - 2 * r[i]! + rechts;
  const versatz = kruemmung === 0 ? 0 : (0.5 * (links - rechts)) / kruemmung;
  return Math.abs(versatz) < 1 ? versatz : 0;
}

/** Pitch of the first `anzahl` samples in Hz, or 0 where there is no voice: silence, noise, too short. */
export function grundton(proben: ArrayLike<number>, anzahl: number, rate: number): number {
  const laenge = Math.floor(anzahl / FALTUNG);
  if (laenge < KUERZESTES_FENSTER) return 0;
  const werte = falten(proben, laenge);
  if (werte.reduce((s, w) => s + w * w, 0) / laenge < STILLE) return 0;
  const mittel = werte.reduce((s, w) => s + w, 0) / laenge;
  for (let i = 0; i < laenge; i += 1) werte[i]! -= mittel;

  const kurzrate = rate / FALTUNG;
  // One lag above the highest pitch: a peak shows only between two neighbours.
  const kuerzeste = Math.max(2, Math.floor(kurzrate / F0_HOCH) - 1);
  const laengste = Math.min(laenge - 8, Math.ceil(kurzrate / F0_TIEF));
  if (laengste <= kuerzeste) return 0;

  const r = korrelationen(werte, kuerzeste, laengste);
  const stelle = periode(r);
  if (stelle < 0) return 0;
  const hz = Math.round((kurzrate / (kuerzeste + stelle + scheitel(r, stelle))) * 10) / 10;
  return hz < F0_TIEF || hz > F0_HOCH ? 0 : hz;
}
