/*
 * Rates the sentences of a long recording and picks those worth an excerpt. `saetzeBewerten` forms
 * sentences from timed words, drops repeats and unsuitable lengths, and gives the rest points
 * along with findings that explain them. `ausschnitteWaehlen` takes such ratings, fills a wished
 * length from the highest points down, puts the picks back in order of time and hands them to
 * `zusammenlegen`, which joins close neighbours. Times are seconds in one recording, and nothing
 * is remembered between calls.
 */
import { kurzeZahl, mitWort } from '../anzeige/zahlen.ts';
import { saetzeBilden } from '../aussagen/saetze.ts';
import { sagtNochmal } from '../aussagen/versprecher.ts';
import { begrenzt } from '../begrenzt.ts';
import type { Schnittvorgabe } from '../projekt/plantypen.ts';
import type { Wortzeit } from '../projekt/typen.ts';
import { fuellwortRaus } from './vorgaben.ts';

/** Which sentences of a long recording are worth keeping. */

export const SATZ_MIN = 1.2;
export const SATZ_MAX = 14;
/** Sentences this near each other are one: a cut between them would gain nothing. */
const ZUSAMMEN = 0.35;

export interface Satzwertung {
  von: number;
  bis: number;
  text: string;
  /** 0 to 100. */
  punkte: number;
  befunde: string[];
  vollstaendig: boolean;
  /** Words a second. */
  dichte: number;
  pauseDavor: number;
  fuell: number;
}

/** A loud, lively stretch. */
export interface LauteStelle {
  von: number;
  bis: number;
  /** 0 to 100. */
  punkte: number;
}

const tempowort = (dichte: number) => {
  if (dichte < 1.8) return 'eher stockend.';
  return dichte > 4.2 ? 'sehr schnell.' : 'lebhaft gesprochen.';
};
/**
 * Above 0.75 a length is within a factor of about 1.4 of the target, above 0.4 within about 2.3.
 */
const passwort = (passt: number) => {
  if (passt > 0.75) return ', das passt.';
  return passt > 0.4 ? ', das geht.' : ', das ist weit davon weg.';
};

export function saetzeBewerten(
  woerter: readonly Wortzeit<'datei'>[],
  vorgabe: Schnittvorgabe,
  highlights: readonly LauteStelle[] = [],
): Satzwertung[] {
  const saetze = saetzeBilden(woerter);
  return saetze.flatMap(({ von, bis, text }, i) => {
    const laenge = bis - von;
    const darin = woerter.filter((wort) => wort.von >= von - 0.01 && wort.bis <= bis + 0.01);
    // Of two tries at a sentence the later one counts.
    if (sagtNochmal(text, saetze[i + 1]?.text ?? '')) return [];
    if (laenge < SATZ_MIN || laenge > SATZ_MAX || !darin.length) return [];
    const vollstaendig = /[.!?…]$/.test(text.trim());
    const dichte = darin.length / Math.max(0.1, laenge);
    // Measured from the sentence before in the full list, even if that one was dropped; the first
    // sentence counts from the start of the recording.
    const pauseDavor = Math.max(0, von - (saetze[i - 1]?.bis ?? 0));
    const fuell = darin.filter((wort) => fuellwortRaus(wort.text, vorgabe)).length;
    const { name, schnittZiel } = vorgabe;
    // Distance in doublings, so half and twice the target weigh the same: 8 s for a target of 4 s
    // gives 1 - 1 / 2 = 0.5, and from four times or a quarter on it is 0.
    const passt = Math.max(0, 1 - Math.abs(Math.log2(laenge / Math.max(0.1, schnittZiel))) / 2);
    const laut = highlights.find((stelle) => stelle.von < bis && stelle.bis > von);
    // The parts add up to 100 at most: 30 + 20 + 15 + 15 + 15 + 5. Pace is best at 3 words a
    // second and earns nothing at 1 or 5; two fillers already use up their 15.
    const punkte =
      (vollstaendig ? 30 : 0) +
      20 * Math.max(0, 1 - Math.abs(dichte - 3) / 2) +
      15 * Math.min(1, pauseDavor / 1.2) +
      (15 - Math.min(15, 8 * fuell)) +
      15 * passt +
      (laut ? 5 * Math.min(1, laut.punkte / 100) : 0);
    const befunde = [
      vollstaendig ? 'Vollständiger Satz.' : 'Der Satz endet ohne Satzzeichen — er könnte abgebrochen sein.',
      `${kurzeZahl(dichte)} Wörter je Sekunde — ${tempowort(dichte)}`,
      pauseDavor >= 0.5 && `${kurzeZahl(pauseDavor)} s Pause davor — herausgehoben.`,
      fuell > 0 && (fuell === 1 ? 'Ein Füllwort darin.' : `${mitWort(fuell, '', 'Füllwörter')} darin.`),
      `${kurzeZahl(laenge)} s lang — die Vorgabe „${name}" zielt auf ${kurzeZahl(schnittZiel)} s je Ausschnitt${passwort(passt)}`,
      laut && `Liegt in einer lauten, bewegten Stelle (${Math.round(laut.punkte)} von 100).`,
    ].filter((satz) => typeof satz === 'string');
    return {
      von,
      bis,
      text,
      punkte: begrenzt(Math.round(punkte), 0, 100),
      befunde,
      vollstaendig,
      dichte,
      pauseDavor,
      fuell,
    };
  });
}

/**
 * Needs sentences in order of time, as each is compared only with the last one kept. Points are
 * averaged step by step, so 80, 60 and 40 become 70 and then 55, not 60.
 */
export function zusammenlegen(saetze: readonly Satzwertung[], luecke = ZUSAMMEN): Satzwertung[] {
  const neu: Satzwertung[] = [];
  for (const satz of saetze) {
    const davor = neu.at(-1);
    if (!davor || satz.von - davor.bis > luecke) neu.push(satz);
    else
      neu[neu.length - 1] = {
        ...davor,
        bis: satz.bis,
        text: `${davor.text} ${satz.text}`,
        punkte: Math.round((davor.punkte + satz.punkte) / 2),
        befunde: [
          ...davor.befunde,
          'Mit dem nächsten Satz zusammengelegt — sie grenzen aneinander, ein Schnitt dazwischen brächte nichts.',
        ],
      };
  }
  return neu;
}

/** The best sentences that fit a wished length, in their order; 0 takes all. */
export function ausschnitteWaehlen(
  saetze: readonly Satzwertung[],
  wunsch = 0,
): { gewaehlt: Satzwertung[]; dauer: number } {
  const gewaehlt: Satzwertung[] = [];
  let dauer = 0;
  for (const satz of saetze.toSorted((a, b) => b.punkte - a.punkte)) {
    // For a wish of 30 s it stops from 27.6 s on and lets nothing push the sum above 32.4 s. A
    // sentence too long is skipped, so a shorter one with fewer points may still fit; the first is
    // taken whatever its length.
    if (wunsch && dauer >= 0.92 * wunsch) break;
    const laenge = satz.bis - satz.von;
    const passt = !wunsch || !gewaehlt.length || dauer + laenge <= 1.08 * wunsch;
    if (!passt || gewaehlt.some(({ von, bis }) => satz.von < bis && satz.bis > von)) continue;
    gewaehlt.push(satz);
    dauer += laenge;
  }
  return { gewaehlt: zusammenlegen(gewaehlt.sort((a, b) => a.von - b.von)), dauer };
}
