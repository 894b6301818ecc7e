/*
 * Turns measured recordings into a common loudness target, a gain in dB for those that miss it,
 * and German sentences for the user. Loudness is worked out among the audible recordings alone,
 * while the colour check looks at silent ones too. Both add to one list of messages, in the order
 * spread, limited gains, silence, colour. Nothing is kept between calls.
 */
import { eineStelle } from '../anzeige/zahlen.ts';
import type { Bausteinrolle } from '../projekt/typen.ts';

/** How unequal the recordings of an ad are in loudness and warmth. It is told; nothing is changed. */

/** A recording as it was measured. */
export interface Bausteinmessung {
  art: Bausteinrolle;
  assetId: string;
  name: string;
  lufs: number | null;
  spitze: number | null;
  /** Average colour, each from 0 to 255. */
  rgb: readonly [number, number, number] | null;
}

export interface Angleichung {
  zielLufs: number | null;
  /** What would make them equally loud. */
  angleich: { assetId: string; name: string; db: number }[];
  meldungen: string[];
}

/** Nobody hears less. */
const ANGLEICH_MIN_DB = 1;
const SPITZE_MAX_DBFS = -1;
/** From this difference on a cut shows it. */
const WAERME_SPANNE_PROZENT = 12;
/**
 * At or below this level a recording counts as silent, just like one with null, and stays out of
 * the target.
 */
const STUMM_LUFS = -70;

const zehntel = (zahl: number) => Math.round(zahl * 10) / 10;

/** How red a colour is against its blue; null where nothing can be said. */
export const waermeVerhaeltnis = (rgb: Bausteinmessung['rgb']): number | null =>
  !rgb || (rgb[0] <= 1 && rgb[2] <= 1) ? null : (rgb[0] + 1) / (rgb[2] + 1);

/**
 * With an odd count both indexes meet: for 3 values mitte is 1.5, so index 1 is taken twice. For 4
 * values they are 1 and 2, whose mean counts. An empty list has no median, so callers must pass at
 * least one value.
 */
function median(werte: readonly number[]): number {
  const sortiert = werte.toSorted((a, b) => a - b);
  const mitte = sortiert.length / 2;
  return (sortiert[Math.ceil(mitte) - 1]! + sortiert[Math.floor(mitte)]!) / 2;
}

export function bausteineAngleichen(messungen: readonly Bausteinmessung[]): Angleichung {
  const hoerbar = messungen.flatMap((messung) =>
    messung.lufs !== null && messung.lufs > STUMM_LUFS ? { ...messung, lufs: messung.lufs } : [],
  );
  const meldungen: string[] = [];
  const angleich: Angleichung['angleich'] = [];
  let zielLufs: number | null = null;
  // A single audible recording has nothing to be matched with, so zielLufs stays null.
  if (hoerbar.length > 1) {
    // Rounded before the gains are taken from it, so that they refer to the same target the
    // message names.
    const ziel = zehntel(median(hoerbar.map(({ lufs }) => lufs)));
    zielLufs = ziel;
    const laut = hoerbar.map(({ lufs }) => lufs);
    const spanne = zehntel(Math.max(...laut) - Math.min(...laut));
    if (spanne >= ANGLEICH_MIN_DB)
      meldungen.push(
        `Die Bausteine sind unterschiedlich laut — ${eineStelle(spanne)} LU zwischen dem lautesten und dem leisesten. Gleich laut wären sie bei ${eineStelle(ziel)} LUFS.`,
      );
    for (const { assetId, name, lufs, spitze } of hoerbar) {
      const gewuenscht = zehntel(ziel - lufs);
      // Headroom up to the peak limit. Without a measured peak nothing limits the gain.
      const luft = spitze === null ? Number.POSITIVE_INFINITY : zehntel(SPITZE_MAX_DBFS - spitze);
      const begrenzt = gewuenscht > 0 && gewuenscht > luft;
      // For a target of -16, a recording at -22 with its peak at -4 wants 6 dB but gets 3. A peak
      // already above the limit gives negative headroom, hence the floor of 0. Lowering is not
      // limited.
      const db = begrenzt ? Math.max(0, luft) : gewuenscht;
      if (begrenzt)
        meldungen.push(
          `„${name}" müsste um ${eineStelle(gewuenscht)} dB lauter werden, verträgt aber nur ${eineStelle(db)} dB — darüber würde die Aufnahme übersteuern. Sie bleibt hörbar leiser. Das lässt sich nur beim Dreh beheben, nicht im Schnitt.`,
        );
      if (Math.abs(db) >= ANGLEICH_MIN_DB) angleich.push({ assetId, name, db });
    }
  }
  const stumme = messungen.filter(({ lufs }) => lufs === null || lufs <= STUMM_LUFS);
  // Where all recordings are silent this says nothing, since no sound is there to contrast with.
  if (stumme.length && hoerbar.length)
    meldungen.push(
      `${stumme.length === 1 ? `Eine Aufnahme hat keinen Ton (${stumme[0]!.name})` : `${stumme.length} Aufnahmen haben keinen Ton`}. Dort bleibt es still.`,
    );
  const farbe = farbnaht(messungen);
  if (farbe) meldungen.push(farbe);
  return { zielLufs, angleich, meldungen };
}

/** Tells of recordings between which a cut changes the colours; empty where none does. */
function farbnaht(messungen: readonly Bausteinmessung[]): string {
  const warm = messungen
    .flatMap(({ name, rgb }) => {
      const waerme = waermeVerhaeltnis(rgb);
      return waerme === null ? [] : { name, waerme };
    })
    .sort((a, b) => a.waerme - b.waerme);
  const kuehlste = warm[0];
  if (warm.length < 2 || !kuehlste) return '';
  // The first of those equally warm, so that ties keep the order of the recordings.
  const waermste = warm.find(({ waerme }) => waerme === warm.at(-1)!.waerme)!;
  // Percent by which the warmest ratio exceeds the coolest: 1.5 against 1.2 gives 25.
  const unterschied = Math.round((waermste.waerme / kuehlste.waerme - 1) * 100);
  return unterschied >= WAERME_SPANNE_PROZENT
    ? `„${waermste.name}" ist um ${unterschied} % wärmer als „${kuehlste.name}". An der Schnittkante sieht man das. Angeglichen wird hier nichts — ob die Wärme gewollt ist, weiß nur, wer beim Dreh dabei war. Der Farbbereich hat die Werkzeuge dafür.`
    : '';
}
