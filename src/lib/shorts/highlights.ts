/*
 * Picks lively stretches of a recording from its level curve. Level and roughness of the frames
 * become four tracks, whose running sums let a window slide along the recording and be scored
 * cheaply. Candidates are then taken from the best score down; their edges move to nearby
 * silences, and one that overlaps a stretch already taken is dropped. The search counts in frames;
 * seconds of the file come back only in the result, which is sorted by time.
 */
import { begrenzt } from '../begrenzt.ts';
import type { Tonprofilwerte } from '../medien/typen.ts';
import type { Sekunden } from '../sekunden.ts';
import type { Highlight } from './typen.ts';

/** Finds lively moments of a recording by its sound alone. */

export type Pegelmessung = Pick<Tonprofilwerte, 'schritt' | 'rms'> & { zcr?: readonly number[] };

const GEWICHT = { energie: 1.6, dichte: 1, wechsel: 5, reaktion: 3 };
const FENSTER = 34;
/** Silence that a window may hold, and what more of it costs each second. */
const STILLE = 2;
const STILLE_ABZUG = 0.25;
const MINDESTENS_VOM_BESTEN = 0.55;
/** Edges move to silences this near, if they are this long. */
const FANG = 4;
const LUECKE = 0.4;

const anteilig = (werte: readonly number[], anteil: number): number =>
  werte.toSorted((a, b) => a - b)[Math.min(werte.length - 1, Math.floor(werte.length * anteil))] ?? 0;

/** Running sums, from which the mean of any span is read at once. */
function mittelVon(werte: readonly number[]): (von: number, bis: number) => number {
  const summen = new Float64Array(werte.length + 1);
  for (let i = 0; i < werte.length; i++) summen[i + 1] = summen[i]! + werte[i]!;
  return (von, bis) => (summen[bis]! - summen[von]!) / (bis - von);
}

interface Tonbild {
  energie: number[];
  dichte: number[];
  wechsel: number[];
  reaktion: number[];
}

/** What each frame says: how loud, whether somebody speaks, whether the level jumps, whether there is laughter. */
function tonbildVon({ rms, zcr }: Pegelmessung): Tonbild {
  const dezibel = rms.map((wert) => 20 * Math.log10(Math.max(wert, 1e-5)));
  const leise = anteilig(dezibel, 0.15);
  // Quiet and loud are the 15th and 97th percentile, so a single bang doesn't press all else down.
  // The least span of 6 dB keeps an even recording from being stretched to the full range, and
  // avoids a division by zero.
  const spanne = Math.max(6, anteilig(dezibel, 0.97) - leise);
  const energie = dezibel.map((db) => begrenzt((db - leise) / spanne, 0, 1));
  // Without a `zcr` of matching length all of this is 0 and `ueblich` becomes 1, so `reaktion`
  // stays 0 throughout.
  const rauheit = zcr?.length === rms.length ? zcr : rms.map(() => 0);
  const ueblich = anteilig(rauheit, 0.5) || 1;
  return {
    energie,
    dichte: energie.map((wert) => Number(wert > 0.33)),
    wechsel: energie.map((wert, i) => (i ? Math.abs(wert - energie[i - 1]!) : 0)),
    reaktion: energie.map((wert, i) => Number(wert > 0.66 && rauheit[i]! > 1.3 * ueblich)),
  };
}

/** Runs of frames in which nobody speaks, each with the frame after its end. */
function stillen(dichte: readonly number[], mindestens: number): [number, number][] {
  const funde: [number, number][] = [];
  let anfang = 0;
  // One step past the last frame closes a silence that lasts to the end: 1, 0, 0, 1, 0, 0 with at
  // least 2 gives [1, 3] and [4, 6].
  for (let i = 0; i <= dichte.length; i++) {
    if (i < dichte.length && !dichte[i]) continue;
    if (i - anfang >= mindestens) funde.push([anfang, i]);
    anfang = i + 1;
  }
  return funde;
}

/**
 * Distances are whole frames, so `<` with `reichweite + 1` still admits a place exactly
 * `reichweite` away. With none near enough, the target itself stays.
 */
const naechste = (ziel: number, orte: readonly number[], reichweite: number): number =>
  orte.reduce(
    (beste, ort) =>
      Math.abs(ort - ziel) < (beste === null ? reichweite + 1 : Math.abs(beste - ziel)) ? ort : beste,
    null as number | null,
  ) ?? ziel;

function grundVon(reaktion: number, wechsel: number, energie: number): string {
  if (reaktion > 0.04) return 'Gelacht oder laut reagiert';
  if (wechsel > 0.09) return 'Lebhafter Wortwechsel';
  return energie > 0.55 ? 'Laute, dichte Stelle' : 'Am Stück gesprochen';
}

export function highlightsAusPegel(
  messung: Pegelmessung,
  start: Sekunden<'datei'>,
  { maxDauer, minDauer, anzahl = 6 }: { maxDauer?: number; minDauer?: number; anzahl?: number } = {},
): Highlight[] {
  const schritt = messung.schritt || 0.25;
  const bilder = messung.rms.length;
  const laengste = maxDauer && maxDauer > 0 ? maxDauer : 60;
  // A `maxDauer` of 10 lowers the usual 15 to 8, which leaves the edges some room to move.
  const kuerzeste = Math.max(6, Math.min(minDauer || 15, laengste - 2));
  if (bilder * schritt < 1.5 * kuerzeste) return [];
  const inBildern = (sekunden: number) => Math.round(sekunden / schritt);
  const ton = tonbildVon(messung);
  const mittel = {
    energie: mittelVon(ton.energie),
    dichte: mittelVon(ton.dichte),
    wechsel: mittelVon(ton.wechsel),
    reaktion: mittelVon(ton.reaktion),
  };
  const luecken = stillen(ton.dichte, Math.max(1, inBildern(LUECKE)));

  const fenster = inBildern(Math.min(laengste, Math.max(kuerzeste, FENSTER)));
  const bewertet: { von: number; punkte: number; grund: string }[] = [];
  // At least one frame, or the loop would stand still with frames longer than two seconds.
  for (let von = 0; von + fenster <= bilder; von += Math.max(1, inBildern(1))) {
    const bis = von + fenster;
    const [energie, dichte] = [mittel.energie(von, bis), mittel.dichte(von, bis)];
    const [wechsel, reaktion] = [mittel.wechsel(von, bis), mittel.reaktion(von, bis)];
    // Silences outside the window have a negative overlap and fall to 0. The longest one inside
    // counts, not their sum.
    const still = Math.max(0, ...luecken.map(([a, b]) => Math.min(b, bis) - Math.max(a, von))) * schritt;
    // Means of 0.5, 0.8, 0.1 and 0 with a silence of 4 s make 0.8 + 0.8 + 0.5 + 0 - 0.5 = 1.6.
    const punkte =
      GEWICHT.energie * energie +
      GEWICHT.dichte * dichte +
      GEWICHT.wechsel * wechsel +
      GEWICHT.reaktion * Math.min(0.25, reaktion) -
      Math.max(0, still - STILLE) * STILLE_ABZUG;
    bewertet.push({ von, punkte, grund: grundVon(reaktion, wechsel, energie) });
  }
  bewertet.sort((a, b) => b.punkte - a.punkte);
  const bestes = bewertet[0]?.punkte ?? 0;

  const genommen: { von: number; bis: number; id: string; punkte: number; grund: string }[] = [];
  for (const { von: erstes, punkte, grund } of bewertet) {
    // Stopping here instead of skipping relies on the order from best to worst.
    if (genommen.length >= anzahl || punkte < 0 || punkte < MINDESTENS_VOM_BESTEN * bestes) break;
    const reichweite = inBildern(FANG);
    const von = naechste(
      erstes,
      luecken.map(([, ende]) => ende),
      reichweite,
    );
    const ende = naechste(
      erstes + fenster,
      luecken.map(([anfang]) => anfang),
      reichweite,
    );
    // Each edge may have moved by four seconds, so 34 s can have become 42. The beginning stays,
    // and the end gives way to the limits.
    const bis = Math.min(bilder, von + begrenzt(ende - von, inBildern(kuerzeste), inBildern(laengste)));
    // Where it lies once its edges have moved is what counts.
    if (genommen.some((da) => von < da.bis && bis > da.von)) continue;
    genommen.push({ von, bis, id: `hl_${genommen.length}_${von}`, punkte, grund });
  }
  return genommen
    .map(({ von, bis, id, punkte, grund }) => ({
      id,
      von: start + von * schritt,
      bis: start + bis * schritt,
      punkte: begrenzt(Math.round((punkte / Math.max(0.001, bestes)) * 100), 1, 100),
      grund,
      text: '',
    }))
    .sort((a, b) => a.von - b.von);
}
