/*
 * Picks a varied set from rated excerpts, one at a time. Candidates that don't stand on their own
 * are rejected first; the rest compete in rounds, and every pick lowers or bars those that
 * overlap, resemble or repeat it. So the order of picks matters, and a high score alone doesn't
 * secure a place. Two helpers blend the partial scores into one number and join the reasons into
 * one text.
 */
import { SELBST_SCHWELLE } from '../../aussagen/eigenstaendig.ts';
import { ZWECK_NAMEN } from '../../aussagen/zweck.ts';
import type { GepruefteStelle } from './typen.ts';

/** Chooses excerpts that differ from each other. */

/** From this likeness on an excerpt says what a chosen one says. */
const VIELFALT_AEHNLICH = 0.8;
/** Nearer ones count as neighbours. */
const VIELFALT_ABSTAND = 180;
const END_GEWICHTE = { grund: 0.6, kontext: 0.25, bild: 0.15 };
const VERWORFEN_HOECHSTENS = 200;

export function endPunkte({
  grundPunkte,
  kontext,
  bild,
}: Pick<GepruefteStelle, 'grundPunkte' | 'kontext' | 'bild'>): number {
  const teile = [
    [grundPunkte, END_GEWICHTE.grund],
    [kontext.punkte, END_GEWICHTE.kontext],
    ...(bild ? [[bild.punkte, END_GEWICHTE.bild]] : []),
  ] as [number, number][];
  // Dividing by the weights in use keeps the scale when no picture was rated: 80 and 60 give (48 +
  // 15) / 0.85, so 74. With a picture of 40 it is 69 / 1.
  const gewicht = teile.reduce((summe, [, g]) => summe + g, 0);
  return Math.round(teile.reduce((summe, [punkte, g]) => summe + punkte * g, 0) / gewicht);
}

export const endBegruendung = ({
  zweck,
  begruendung,
  kontext,
  bild,
  wiederholung,
}: Omit<GepruefteStelle, 'bewertung'>): string =>
  [
    zweck !== 'sonst' && `Zweck: ${ZWECK_NAMEN[zweck]}.`,
    begruendung,
    ...kontext.abzuege.map(({ text }) => text),
    bild?.text,
    wiederholung && !wiederholung.vertreter && wiederholung.grund,
  ]
    .filter(Boolean)
    .join(' ');

export interface Vielfaltswahl {
  genommen: GepruefteStelle[];
  verworfen: { kandidat: GepruefteStelle; grund: string }[];
}

export function vielfaltWaehlen(
  kandidaten: readonly GepruefteStelle[],
  {
    anzahl,
    naehe,
    zuAehnlich = VIELFALT_AEHNLICH,
    mindestAbstand = VIELFALT_ABSTAND,
  }: {
    anzahl: number;
    naehe?: ((a: GepruefteStelle, b: GepruefteStelle) => number) | null;
    zuAehnlich?: number | undefined;
    mindestAbstand?: number | undefined;
  },
): Vielfaltswahl {
  const verworfen: Vielfaltswahl['verworfen'] = [];
  const uebrig = new Set<GepruefteStelle>();
  // Sorting a copy leaves the caller's list alone. The set keeps this order, so on equal values
  // the one with more points wins.
  for (const kandidat of kandidaten.toSorted((a, b) => b.punkte - a.punkte)) {
    const { punkte, abzuege } = kandidat.selbst;
    if (punkte >= SELBST_SCHWELLE) uebrig.add(kandidat);
    else {
      const grund = `Trägt sich nicht allein (${punkte} von 100): ${abzuege.map(({ text }) => text).join(' ')}`;
      verworfen.push({ kandidat, grund });
    }
  }
  const genommen: GepruefteStelle[] = [];
  /** What each one loses to those that were taken; null for one that can't be taken beside them. */
  const abzug = new Map<GepruefteStelle, number | null>();
  const neben = (kandidat: GepruefteStelle, da: GepruefteStelle): number | null => {
    if (kandidat.von < da.bis && kandidat.bis > da.von) return null;
    // Overlaps have returned already, so one of the two differences is the gap and the other is
    // negative.
    const abstand = Math.max(kandidat.von - da.bis, da.von - kandidat.bis);
    const gleich = naehe?.(kandidat, da) ?? 0;
    if (naehe && gleich >= zuAehnlich) return null;
    const { wiederholung } = kandidat;
    if (wiederholung && !wiederholung.vertreter && da.wiederholung?.gruppe === wiederholung.gruppe)
      return null;
    // A likeness of 0.5 at a gap of 60 costs 25 + 15 = 40 by default.
    return (abstand < mindestAbstand ? 25 : 0) + Math.round(30 * gleich);
  };
  const wertVon = (kandidat: GepruefteStelle): number => {
    const verloren = abzug.get(kandidat) ?? 0;
    if (abzug.get(kandidat) === null) return -1;
    const { sorte, zweck, wiederholung, punkte } = kandidat;
    // Same kind or purpose costs once, however many taken ones share it; the losses in `abzug` add
    // up with each pick.
    const gleicheSorte = genommen.some((da) => da.sorte === sorte);
    const gleicherZweck = zweck !== 'sonst' && genommen.some((da) => da.zweck === zweck);
    return (
      punkte -
      verloren -
      (gleicheSorte ? 20 : 0) -
      (gleicherZweck ? 18 : 0) -
      (wiederholung && !wiederholung.vertreter ? 15 : 0)
    );
  };
  while (genommen.length < anzahl && uebrig.size) {
    // Starting at -0.5 lets a value of 0 still win, but never the -1 of a barred one.
    let [naechster, bester]: [GepruefteStelle | null, number] = [null, -0.5];
    for (const kandidat of uebrig) {
      const wert = wertVon(kandidat);
      if (wert > bester) [naechster, bester] = [kandidat, wert];
    }
    if (!naechster) break;
    uebrig.delete(naechster);
    genommen.push(naechster);
    // Only the newest pick is compared, as earlier ones are already in the sum. A null stays null.
    for (const kandidat of uebrig) {
      const bisher = abzug.get(kandidat);
      if (bisher === null) continue;
      const neu = neben(kandidat, naechster);
      abzug.set(kandidat, neu === null ? null : (bisher ?? 0) + neu);
    }
  }
  for (const kandidat of uebrig)
    if (verworfen.length <= VERWORFEN_HOECHSTENS)
      verworfen.push({ kandidat, grund: 'nicht unter die besten gekommen' });
  return { genommen, verworfen };
}
