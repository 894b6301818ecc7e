import { istFuelllaut } from '../sprache/fuellstellen.ts';
import { traegtInhalt, wortTeile } from './wortarten.ts';
import { zahlAusWort } from './zahlwort.ts';

/** What people say that isn't meant for the film: to themselves, to who holds the camera, and after a slip. */

/** Between two takes. */
const NEBENBEI = [
  'okay|ok|so|gut|ja|also|nun|tja|naja|sorry|entschuldigung|mist',
  'nochmals?|noch (?:ein)?mal|von vorne?|ich fange? (?:nochmal|noch mal) an',
  'war das (?:gut|okay|ok)|passt das|läuft (?:das|es|die kamera)',
];
/** After a slip, and before one begins. */
const VERSPROCHEN = [...NEBENBEI, 'moment(?: mal)?|ach|oh|ups|puh|warte(?: kurz| mal)?|jetzt aber'];
/** After a slip, but also to the viewer: "Stopp! Kauf nichts." */
const ABBRUCH = [...VERSPROCHEN, 'nein|nee|stopp?|halt|quatsch|falsch|blödsinn'];

const nur = (worte: readonly string[]) => new RegExp(`^(?:(?:${worte.join('|')})(?: |$))+$`);
const MUSTER = {
  gezoegert: /^$/,
  nebenbei: nur(NEBENBEI),
  versprochen: nur(VERSPROCHEN),
  abbruch: nur(ABBRUCH),
};

/** The words of a text without hesitations. */
const gesagtes = (text: string) => wortTeile(text).filter((wort) => !istFuelllaut(wort));

/** In which of these ways a text says nothing to the viewer; null when it does. */
export function beiseiteGesagt(text: string): keyof typeof MUSTER | null {
  const worte = gesagtes(text).join(' ');
  return (Object.keys(MUSTER) as (keyof typeof MUSTER)[]).find((art) => MUSTER[art].test(worte)) ?? null;
}

/** "Das Holz trocknet zwei, nein, nochmal.": who says so takes the sentence back. */
const ZURUECK =
  /, (?:nochmals?|noch (?:ein)?mal|(?:noch ?mal )?von vorne?|ich fange? noch ?mal an|(?:ach )?mist|sorry|moment|quatsch)[.!]?$/i;
/** "Das Holz trocknet zwei, nein.": only with what comes next it is clear. */
const ANGEHAENGT = new RegExp(`,(?: (?:${ABBRUCH.join('|')}),?)+[.!]?$`, 'i');

/** So many words make it clear that a sentence is begun again; who said fewer has said them all again. */
const ANFANG = 2;
/** A part of what was said comes again in the next try; the rest is said in other words. */
const WIEDERHOLT = 0.75;

/** Words before a second try, at most: "Nein, noch mal, das Holz …". */
const ANLAUF_HOECHSTENS = 5;

const ANLAUF = nur([...ABBRUCH, 'und|aber']);

/** How many words at the beginning of a text only get the speaker going. */
function anlauf(worte: readonly string[]): number {
  const nurAnlauf = (anzahl: number) => {
    const gesagt = gesagtes(worte.slice(0, anzahl).join(' ')).join(' ');
    return gesagt === '' || ANLAUF.test(gesagt);
  };
  let anzahl = Math.min(ANLAUF_HOECHSTENS, worte.length - 1);
  while (anzahl > 0 && !nurAnlauf(anzahl)) anzahl--;
  return Math.max(0, anzahl);
}

/**
 * After how many words a text begins anew what another one had begun, whose last word may have been cut short; -1 when it
 * doesn't.
 */
export function neuansatz(text: string, danach: string): number {
  const angefangen = text.replace(ANGEHAENGT, '').split(/\s+/);
  const worte = danach.split(/\s+/);
  // Either may begin with a run-up: "Also das Holz … Das Holz trocknet".
  for (const ohne of new Set([0, anlauf(angefangen)])) {
    const gesagt = gesagtes(angefangen.slice(ohne).join(' '));
    const ganze = gesagt.length > ANFANG ? gesagt.slice(0, -1) : gesagt;
    if (!ganze.length) continue;
    const ab = [0, anlauf(worte)].find((anzahl) => {
      const nochmals = gesagtes(worte.slice(anzahl).join(' '));
      const gleichBegonnen = ganze.slice(0, ANFANG).every((wort, i) => wort === nochmals[i]);
      return (
        gleichBegonnen && ganze.filter((wort) => nochmals.includes(wort)).length >= WIEDERHOLT * ganze.length
      );
    });
    if (ab !== undefined) return ab;
  }
  return -1;
}

export const beginntNochmal = (text: string, danach: string): boolean => neuansatz(text, danach) >= 0;

/** Whether a text says again all that a whole sentence has said, perhaps with another number or with more. */
export function sagtNochmal(text: string, danach: string): boolean {
  const nochmals = wortTeile(danach);
  const inhalt = gesagtes(text).filter((wort) => traegtInhalt(wort) && zahlAusWort(wort) === null);
  return beginntNochmal(text, danach) && inhalt.every((wort) => nochmals.includes(wort));
}

/** Whether a sentence ends in words that take it back; `danach` is what comes next. */
export const istZurueckgenommen = (text: string, danach: string): boolean =>
  ZURUECK.test(text) || (ANGEHAENGT.test(text) && beginntNochmal(text, danach));

/** "Die zweite ist … Moment, wie heißt das?": such a question is none to the viewer. */
export const unterbrichtSich = (text: string): boolean =>
  /^(?:moment|ach|oh|ups|warte|nein|nee|stopp?|quatsch|falsch|mist|sorry),/i.test(text);
