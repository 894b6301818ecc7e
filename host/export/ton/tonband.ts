import { KANAELE } from './rohformat.ts';

/** Sound of two channels that plays at a tempo which changes all the time. */

/** Reads samples from a place on, both channels in turn; there is silence where the sound has none. */
export type Tonquelle = (ab: number, anzahl: number) => Promise<Float32Array>;

/** The place in the source, in samples, that is heard with a sample of the film. */
export type Bandstelle = (probe: number) => number;

/** Seconds of a piece that is laid over the end of the one before it. */
const STUECK = 0.02;
/** Seconds by which a piece may lie beside its place: half a wave of the lowest tones. */
const SPIELRAUM = 0.012;
/** Samples that count as one in the first search. */
const GROB = 8;

/** Both channels as one, with so many samples taken together. */
function alsMono(ton: Float32Array, zusammen: number): Float32Array {
  const schritt = zusammen * KANAELE;
  const mono = new Float32Array(Math.floor(ton.length / schritt));
  for (let i = 0; i < mono.length; i++) {
    let summe = 0;
    for (let k = i * schritt; k < (i + 1) * schritt; k++) summe += ton[k]!;
    mono[i] = summe;
  }
  return mono;
}

/** Where a piece fits best into a longer one, between two places; `sonst` when nothing there is like it. */
function passendste(
  stueck: Float32Array,
  auswahl: Float32Array,
  von: number,
  bis: number,
  sonst: number,
): number {
  let beste = sonst;
  let besteNote = 0;
  for (let stelle = Math.max(0, von); stelle <= Math.min(bis, auswahl.length - stueck.length); stelle++) {
    let gemeinsam = 0;
    let kraft = 1e-12;
    for (let i = 0; i < stueck.length; i++) {
      const wert = auswahl[stelle + i]!;
      gemeinsam += wert * stueck[i]!;
      kraft += wert * wert;
    }
    const note = gemeinsam / Math.sqrt(kraft);
    if (note > besteNote) [beste, besteNote] = [stelle, note];
  }
  return beste;
}

/**
 * The sound at its own pitch. Each piece begins where it goes on like the one before it and is faded over that one's
 * continuation, so a steady tone stays steady at every tempo.
 */
export async function* gedehnt(quelle: Tonquelle, stelle: Bandstelle, laenge: number, abtastrate: number) {
  const stueck = Math.round(abtastrate * STUECK);
  const spiel = Math.round(abtastrate * SPIELRAUM);
  let weiter = Math.round(stelle(0));
  for (let ab = 0; ab < laenge; ab += stueck) {
    const anfang = Math.round(stelle(ab + stueck / 2) - stueck / 2) - spiel;
    const [bisher, auswahl] = await Promise.all([quelle(weiter, stueck), quelle(anfang, stueck + 2 * spiel)]);
    const grob = passendste(alsMono(bisher, GROB), alsMono(auswahl, GROB), 0, Infinity, spiel / GROB);
    const mitte = Math.round(grob * GROB);
    const fein = passendste(alsMono(bisher, 1), alsMono(auswahl, 1), mitte - GROB, mitte + GROB, spiel);
    const ton = new Float32Array(Math.min(stueck, laenge - ab) * KANAELE);
    for (let i = 0; i < ton.length; i++) {
      const anteil = (i + 0.5) / (stueck * KANAELE);
      ton[i] = bisher[i]! * (1 - anteil) + auswahl[fein * KANAELE + i]! * anteil;
    }
    yield ton;
    weiter = anfang + fein + stueck;
  }
}

/** Samples that are computed at once. */
const BLOCK = 4096;
/** Waves on either side of a sample that its value is taken from, and steps between two of them in the table. */
const WELLEN = 12;
const STUFEN = 512;

/** How much a sample counts at a distance: a wave that stops at the highest tone, faded out at its ends. */
const GEWICHTE = Float64Array.from({ length: WELLEN * STUFEN + 2 }, (_, i) => {
  const x = (Math.PI * i) / STUFEN;
  if (i === 0) return 1;
  return i >= WELLEN * STUFEN ? 0 : (Math.sin(x) / x) * Math.cos(x / WELLEN / 2) ** 2;
});

/** The sound as from a tape that runs faster and slower: its pitch follows the tempo. */
export async function* gespult(quelle: Tonquelle, stelle: Bandstelle, laenge: number) {
  for (let ab = 0; ab < laenge; ab += BLOCK) {
    const anzahl = Math.min(BLOCK, laenge - ab);
    const orte = Float64Array.from({ length: anzahl + 1 }, (_, i) => stelle(ab + i));
    const tempo = (i: number) => Math.max(1, orte[i + 1]! - orte[i]!);
    const rand = Math.ceil(WELLEN * Math.max(...Array.from({ length: anzahl }, (_, i) => tempo(i)))) + 1;
    const anfang = Math.floor(orte[0]!) - rand;
    const band = await quelle(anfang, Math.ceil(orte[anzahl]!) + rand - anfang);
    const ton = new Float32Array(anzahl * KANAELE);
    for (let i = 0; i < anzahl; i++) {
      // Faster than the file, tones get too high to be kept.
      const dichte = 1 / tempo(i);
      const ort = orte[i]! - anfang;
      let [links, rechts] = [0, 0];
      for (let k = Math.ceil(ort - WELLEN / dichte); k <= ort + WELLEN / dichte; k++) {
        const abstand = Math.abs(k - ort) * dichte * STUFEN;
        const unten = Math.floor(abstand);
        const gewicht = GEWICHTE[unten]! + (GEWICHTE[unten + 1]! - GEWICHTE[unten]!) * (abstand - unten);
        links += gewicht * band[k * KANAELE]!;
        rechts += gewicht * band[k * KANAELE + 1]!;
      }
      ton[i * KANAELE] = links * dichte;
      ton[i * KANAELE + 1] = rechts * dichte;
    }
    yield ton;
  }
}
