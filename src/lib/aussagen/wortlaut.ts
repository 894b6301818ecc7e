import { istFuelllaut } from '../sprache/fuellstellen.ts';
import { eigenes, verneinungWiderspricht } from './widerspruch.ts';
import { FLICKWOERTER, inhaltsBegriffe, wortTeile } from './wortarten.ts';
import { jaccard, ueberschneidung } from './wortmenge.ts';
import { zahlAusWort } from './zahlwort.ts';

/** How two statements stand to each other by their very words: that tells a second try from a second statement. */

/** Statements that share so many of their words are tries at the same one. */
const GLEICH_AB = 0.7;
/** One that shares fewer of its words with another adds to it. */
const NEU_UNTER = 0.5;
/** One that has so many fewer words than another, and nearly none of its own, broke off. */
const HALB_UNTER = 0.75;

export interface Zahlwort {
  text: string;
  zahl: number;
}

/** A statement by its words, without those that change from try to try; its numbers stand by themselves. */
export interface Wortlaut {
  text: string;
  worte: ReadonlySet<string>;
  begriffe: ReadonlySet<string>;
  zahlen: readonly Zahlwort[];
}

/** "Ein" is a number only where something is counted or measured. */
const EIN = /^ein(?:e[mn]?)?$/;
const ARTIKEL = /^(?:d(?:er|ie|as|e[mns])|eine[rs]?)$/;
/** By these a word changes with its place in the sentence: "die Arbeit", "beim Arbeiten". */
const ENDUNG = /(?<=.{3})e[mnrs]?$/;
const EINHEIT = /^(?:sekunde|minute|stunde|tag|woche|monat|jahr|euro|cent|prozent)/;

const stamm = (wort: string) => wort.replace(ENDUNG, '');

export function wortlaut(text: string): Wortlaut {
  const ohneTausenderpunkt = text.replace(/(?<=\d)\.(?=\d{3}(?!\d))/g, '');
  const gesagt = wortTeile(ohneTausenderpunkt).filter(
    (wort) => !istFuelllaut(wort) && !FLICKWOERTER.has(wort),
  );
  const worte: string[] = [];
  const zahlen: Zahlwort[] = [];
  gesagt.forEach((wort, i) => {
    const ein = EIN.test(wort) && !EINHEIT.test(gesagt[i + 1] ?? '');
    const zahl = ein ? null : zahlAusWort(wort);
    if (zahl !== null) zahlen.push({ text: wort, zahl });
    else if (!ein && !ARTIKEL.test(wort)) worte.push(wort);
  });
  const begriffe = inhaltsBegriffe(worte.join(' '));
  return { text, worte: new Set(worte.map(stamm)), begriffe: new Set(begriffe.map(stamm)), zahlen };
}

const aehnlich = (a: ReadonlySet<string>, b: ReadonlySet<string>) =>
  Math.min(a.size, b.size) >= GLEICH_AB * Math.max(a.size, b.size) && jaccard(a, b) >= GLEICH_AB;

/** Whether two statements are the same, but perhaps for a number or a "nicht". */
export const gleicheWorte = (a: Wortlaut, b: Wortlaut): boolean =>
  aehnlich(a.worte, b.worte) ||
  // A few terms are soon the same ones: "Das ist der Stift", "Nimm den Stift".
  (Math.min(a.begriffe.size, b.begriffe.size) > 2 && aehnlich(a.begriffe, b.begriffe));

/** The sentences of a statement that stand in another one, too. */
const gemeinsameSaetze = (a: Wortlaut, b: Wortlaut): string =>
  a.text
    .split(/(?<=[.!?…])\s+/)
    .filter((satz) => ueberschneidung(wortlaut(satz).worte, b.worte) >= NEU_UNTER)
    .join(' ');

/** Whether one of two statements denies what the other one says. */
export const verneint = (a: Wortlaut, b: Wortlaut): boolean =>
  verneinungWiderspricht(gemeinsameSaetze(a, b), gemeinsameSaetze(b, a));

/** Whether they also mean the same; a number may differ. */
export const gleicherSinn = (a: Wortlaut, b: Wortlaut): boolean => gleicheWorte(a, b) && !verneint(a, b);

/** Whether a statement adds to another one. */
export const sagtNeues = (a: Wortlaut, b: Wortlaut): boolean => ueberschneidung(a.worte, b.worte) < NEU_UNTER;

/** Whether a statement is only a part of another one. */
export const istTeilVon = (a: Wortlaut, b: Wortlaut): boolean =>
  a.worte.size < HALB_UNTER * b.worte.size && ueberschneidung(a.worte, b.worte) >= HALB_UNTER;

/** Whether a statement is only the beginning of another one: somebody broke off, or said more another time. */
export function istAngefangen(a: Wortlaut, b: Wortlaut): boolean {
  const anfang = ({ worte }: Wortlaut) => [...worte].slice(0, 2).join(' ');
  return istTeilVon(a, b) && anfang(a) === anfang(b) && !verneint(a, b);
}

/** The numbers in which two tries at a statement differ. */
export const andereZahl = (
  a: Pick<Wortlaut, 'zahlen'>,
  b: Pick<Wortlaut, 'zahlen'>,
): [Zahlwort, Zahlwort] | null => eigenes(a.zahlen, b.zahlen, (x, y) => x.zahl === y.zahl);
