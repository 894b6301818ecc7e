import type { Sekunden } from '../sekunden.ts';

/** A stretch in which somebody speaks. */
export type Sprechstelle = readonly [von: Sekunden<'abschnitt'>, bis: Sekunden<'abschnitt'>];

const RAHMEN = 0.02;
/** Quiet frames that a voice may pause for. */
const ATEMPAUSE = 12;
const KUERZESTER = 0.08;

/** Loudness of each whole frame. */
function pegel(proben: Float32Array, rahmen: number): Float64Array {
  const werte = new Float64Array(Math.floor(proben.length / rahmen));
  for (let i = 0; i < werte.length; i++) {
    let summe = 0;
    for (let n = i * rahmen; n < (i + 1) * rahmen; n++) summe += proben[n]! ** 2;
    werte[i] = Math.sqrt(summe / rahmen);
  }
  return werte;
}

/** The level above which something is heard: a part of the way from the quiet to the loud tenths. */
export function schwelle(werte: Float64Array, anteil: number): number {
  const sortiert = werte.toSorted();
  const leise = sortiert[Math.floor(werte.length * 0.1)]!;
  const laut = sortiert[Math.floor(werte.length * 0.95)]!;
  return Math.max(0.006, leise + anteil * (laut - leise));
}

/** Where somebody speaks. */
export function sprachBereiche(proben: Float32Array, rate: number): Sprechstelle[] {
  const werte = pegel(proben, Math.round(rate * RAHMEN));
  if (werte.length < 3) return [];
  const grenze = schwelle(werte, 0.12);
  const bereiche: Sprechstelle[] = [];
  let anfang = -1;
  let letzter = -1;
  const schliessen = () => {
    if (anfang >= 0 && (letzter + 1 - anfang) * RAHMEN >= KUERZESTER)
      bereiche.push([anfang * RAHMEN, (letzter + 1) * RAHMEN]);
    anfang = -1;
  };
  werte.forEach((wert, i) => {
    if (wert < grenze) return;
    if (anfang >= 0 && i - letzter - 1 > ATEMPAUSE) schliessen();
    if (anfang < 0) anfang = i;
    letzter = i;
  });
  schliessen();
  return bereiche;
}

/** So much of a stretch of speech belongs to the cue that it lies in, in seconds; less is the neighbour's. */
const EIGENES = 0.2;

/**
 * Moves a cue to where the voice begins and ends. A recogniser lets it last over the silence until the next one begins;
 * where it has missed the voice, that has to be near. What sounds in it for less than `mindestens` is somebody else.
 */
export function anSpracheAnlegen(
  von: Sekunden<'abschnitt'>,
  bis: Sekunden<'abschnitt'>,
  bereiche: readonly Sprechstelle[],
  laenge: number,
  mindestens = 0,
): Sprechstelle {
  const stellen = bereiche.filter(
    ([anfang, ende]) => Math.min(ende, bis) - Math.max(anfang, von) > Math.min(EIGENES, (ende - anfang) / 2),
  );
  const gesprochen = stellen.reduce((summe, [anfang, ende]) => summe + ende - anfang, 0);
  const darin = gesprochen >= mindestens ? stellen : [];
  const nahe = darin.length
    ? darin
    : bereiche.filter(([anfang, ende]) => ende > von - 0.6 && anfang < bis + 0.6);
  if (nahe.length === 0) return [von, bis];
  const [erster, letzter] = [nahe[0]![0], nahe.at(-1)![1]];
  const naeher = (neu: number, alt: number, still: boolean) =>
    (still && darin.length > 0) || Math.abs(neu - alt) <= 1.2 ? neu : alt;
  const start = Math.max(0, naeher(erster, von, erster > von) - 0.05);
  const ende = Math.min(laenge, naeher(letzter, bis, letzter < bis) + 0.12);
  return [start, Math.max(ende, start + 0.35)];
}
