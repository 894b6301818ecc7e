import { ganz, menge, paar, woerter, ZAHL } from './muster.ts';
import type { Satz } from './saetze.ts';
import { erstesWort, inhaltsBegriffe, istAnlauf, wortKern } from './wortarten.ts';

/** What single sentences show: questions, ties to what was said before, numbers, conditions. */

/** Words that point back. */
export const RUECKVERWEISE = menge(`
  das dies diese dieser dieses diesem diesen er sie es ihn ihm ihr ihnen der die den dem denen
  dessen deren dort da dahin daher darum deshalb deswegen dadurch damit davon dafür dagegen danach
  davor dann außerdem ausserdem trotzdem stattdessen genau ebenso solche solch derselbe dasselbe
`);

/** Finite forms of frequent verbs. */
export const VERBFORMEN = menge(`
  ist sind war waren bin bist seid hat habe haben hatte hatten hast habt wird werden wurde wurden
  werde wirst werdet kann kannst können könnt konnte konnten muss musst müssen müsst musste mussten
  soll sollst sollen sollt sollte sollten will willst wollen wollt wollte wollten darf darfst dürfen
  dürft durfte durften mag magst mögen möchte möchten geht gehe gehen kommt komme kommen macht mache
  machen sagt sage sagen gibt gibst geben nimmt nehmen sieht sehen heißt heisst bleibt bleiben steht
  stehen funktioniert bedeutet passiert braucht brauchen
`);

const FRAGEWOERTER = menge(`
  wer was wann wo wohin woher warum wieso weshalb wie welche welcher welches wessen wem wen
`);

/** Words that tie a sentence to an earlier one. */
const ANKNUEPFUNGSWOERTER = menge(`
  aber doch denn weil deshalb darum deswegen trotzdem dennoch sonst ansonsten also folglich
  ausserdem außerdem zudem dafür dagegen stattdessen dadurch damit somit dann danach daraufhin
`);

/** Forms that make a statement easy to follow, as the user reads them. */
export const FORMEN: readonly { name: string; muster: readonly RegExp[] }[] = [
  {
    name: 'Aufzählung',
    muster: [
      woerter(
        '(?:zwei|drei|vier|fünf|sechs|sieben|acht|neun|zehn|\\d+)\\s+(?:dinge|sachen|punkte|gründe|regeln|schritte|tipps|fehler|wege|möglichkeiten|arten)',
      ),
      woerter('erstens|zum einen|als erstes'),
    ],
  },
  {
    name: 'Gegensatz',
    muster: [
      paar('nicht|kein|keine|keinen|keinem|nie', 'sondern'),
      paar('statt', 'lieber'),
      paar('entweder', 'oder'),
      paar('je mehr', 'desto'),
    ],
  },
  {
    name: 'Begründung',
    muster: [woerter('weil|deshalb|deswegen|darum|der grund ist|das liegt daran|folglich')],
  },
  {
    name: 'Vorher–Nachher',
    muster: [
      paar('früher', 'heute', 80),
      paar('vorher', 'jetzt|nachher|danach', 80),
      woerter('bis\\s+(?:dahin|dann)|seitdem'),
    ],
  },
];

const EINHEITEN =
  'prozent|euro|eur|cent|km|m|cm|mm|kg|g|mg|l|ml|std|stunden?|minuten?|sekunden?|tage?|wochen?|monate?|jahre?|mal|x|grad|°c';

/** Every number with a unit. */
export const MASS_MUSTER = new RegExp(
  `(?<![\\p{L}\\p{N}]|\\d[.,])${ZAHL}\\s*(?:(?:${EINHEITEN})(?![\\p{L}\\p{N}])|[%°])`,
  'giu',
);

/** Words that state a condition. */
export const BEDINGUNG_MUSTER = woerter(
  'wenn|falls|sofern|solange|außer|ausser|nur mit|nur bei|nur wenn|ab|sobald|vorausgesetzt|ohne',
);

export const istFrage = (text: string): boolean =>
  text.trim().endsWith('?') || FRAGEWOERTER.has(wortKern(erstesWort(text)));

/** The first word if it ties the text to an earlier one, else an empty text. */
export function anknuepfungsWort(text: string): string {
  const kern = wortKern(erstesWort(text));
  return ANKNUEPFUNGSWOERTER.has(kern) && !istAnlauf(text) ? kern : '';
}

export const beginntMitVerneinung = (text: string): boolean =>
  /^(?:nicht|nein|kein|keine|keiner|keinen|nur|erst|blo(?:ss|ß))[\s,]/i.test(text.trim());

const BEDINGUNGSSATZ = new RegExp(`^${ganz('wenn|falls|sobald|solange|sofern|angenommen')}`, 'iu');

/** Whether a text says under what condition something holds, but not what. */
export function bedingungOhneFolge(text: string): boolean {
  const kern = text.trim();
  if (!BEDINGUNGSSATZ.test(kern) || /[.!?]\s+\S/.test(kern)) return false;
  const folge = kern.split(',').slice(1).join(',').trim();
  return folge.split(/\s+/).filter(Boolean).length < 3;
}

/** How a text breaks off; empty when it is whole. */
export type OffenesEnde = 'frage' | 'ankuendigung' | 'bindewort' | '';

export function offenesEnde(text: string): OffenesEnde {
  const kern = text.trim();
  if (kern.endsWith('?')) return 'frage';
  if (kern.endsWith(':')) return 'ankuendigung';
  const letztes = wortKern(
    kern
      .replace(/[\s.!,;…]+$/, '')
      .split(/\s+/)
      .at(-1)!,
  );
  return ANKNUEPFUNGSWOERTER.has(letztes) || ENDWOERTER.has(letztes) ? 'bindewort' : '';
}

const ENDWOERTER = menge('und oder sondern dass ob');

/** Whether a text explains a term (as `inhaltsBegriffe` gives it) by itself. */
export function erklaertSelbst(text: string, begriff: string): boolean {
  const wort = `(?<![\\p{L}\\p{N}])${begriff}[\\p{L}\\p{N}]*`;
  return new RegExp(
    [
      `${wort}\\s+${ganz('ist|sind|war|waren|heisst|heißt|bedeutet|meint')}`,
      `${wort}\\s*,\\s*(?:${ganz('also|das heisst|das heißt')}|d\\.h\\.)`,
      `${ganz('unter|mit')}\\s+${wort}\\s+${ganz('versteht|meint|meine')}`,
    ].join('|'),
    'iu',
  ).test(text);
}

const ZAHLWENDUNG = woerter('kostenlos|gratis|umsonst|die hälfte|doppelt so');

export const nenntZahl = (text: string): boolean => /\d/.test(text) || ZAHLWENDUNG.test(text);

/** A text on one line, with at most `n` characters. */
export function kuerzen(text: string, n: number): string {
  const zeile = text.replace(/\s+/g, ' ').trim();
  return zeile.length > n ? `${zeile.slice(0, n - 1)}…` : zeile;
}

/** A word's core and, if it is hyphenated, its parts. */
export function begriffsFormen(wort: string): string[] {
  const kern = wortKern(wort);
  if (!kern) return [];
  return kern.includes('-') ? [kern, ...kern.split('-').filter((teil) => teil.length >= 3)] : [kern];
}

/** The sentence that says most; null when none says anything. */
export function tragenderSatz(saetze: readonly Satz[]): Satz | null {
  let bester: Satz | null = null;
  let meiste = 0;
  for (const satz of saetze) {
    const anzahl = inhaltsBegriffe(satz.text).length;
    if (anzahl > meiste) [bester, meiste] = [satz, anzahl];
  }
  return bester;
}
