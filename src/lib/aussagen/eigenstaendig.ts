import type { Wortzeit } from '../projekt/typen.ts';
import { begriffsFormen, istFrage, RUECKVERWEISE, VERBFORMEN } from './merkmale.ts';
import { ganz } from './muster.ts';
import type { Satz } from './saetze.ts';
import { hatVerb } from './verb.ts';
import { beginntMitBindewort, erstesWort, FUNKTIONSWOERTER, wortKern } from './wortarten.ts';

export type Abzugsart =
  | 'rueckverweis'
  | 'anschluss'
  | 'begriff'
  | 'frageOffen'
  | 'antwortOhneFrage'
  | 'satzbau'
  | 'vorrede'
  | 'modell'
  | 'anknuepfung'
  | 'bedingung'
  | 'offenesEnde';

/** Points that a passage loses, and why, for the user. */
export interface Abzug {
  art: Abzugsart;
  punkte: number;
  text: string;
}

/** A score from 0 to 100 with all that it lost. */
export interface Wertung {
  punkte: number;
  abzuege: Abzug[];
}

/** From so many points on a passage stands on its own. */
export const SELBST_SCHWELLE = 60;

const SELBST_ABZUEGE = {
  rueckverweis: 35,
  anschluss: 45,
  begriff: 15,
  frageOffen: 20,
  antwortOhneFrage: 20,
  satzbau: 15,
};

/** What remains of 100 points. */
export const wertung = (abzuege: Abzug[]): Wertung => ({
  punkte: Math.max(0, 100 - abzuege.reduce((summe, { punkte }) => summe + punkte, 0)),
  abzuege,
});

const ANTWORT = new RegExp(`^${ganz('ja|nein|genau|richtig|stimmt|eben')}`, 'iu');

/** What was spoken of before a passage. */
export interface Vorwissen {
  /** Whether there was anything at all. */
  leer: boolean;
  kennt: (form: string) => boolean;
}

/** Indexes the words of a long recording once, to ask for each of its passages what was known by then. */
export function vorwissenVon(worte: readonly Wortzeit<'datei'>[]): (zeit: number) => Vorwissen {
  const erstmals = new Map<string, number>();
  let anfang = Number.POSITIVE_INFINITY;
  for (const { text, bis } of worte) {
    anfang = Math.min(anfang, bis);
    for (const form of begriffsFormen(text)) erstmals.set(form, Math.min(bis, erstmals.get(form) ?? bis));
  }
  return (zeit) => ({ leer: anfang > zeit, kennt: (form) => (erstmals.get(form) ?? zeit + 1) <= zeit });
}

const ALLES = Number.MAX_VALUE;

/** Terms that a passage repeats and that had been spoken of before it. */
function vorausgesetzt(saetze: readonly Satz[], davor: Vorwissen): string[] {
  if (davor.leer) return [];
  const anzahl = new Map<string, number>();
  for (const { worte } of saetze)
    for (const form of worte.flatMap(({ text }) => begriffsFormen(text)))
      if (form.length >= 5 && !FUNKTIONSWOERTER.has(form)) anzahl.set(form, (anzahl.get(form) ?? 0) + 1);
  return [...anzahl].filter(([form, n]) => n >= 2 && davor.kennt(form)).map(([form]) => form);
}

/** Whether a passage can be understood without what was said before it. */
export function eigenstaendigBewerten(
  saetze: readonly Satz[],
  davor: readonly Wortzeit<'datei'>[] | Vorwissen = [],
): Wertung {
  const [erster, letzter] = [saetze[0], saetze.at(-1)];
  if (!erster || !letzter) return wertung([{ art: 'satzbau', punkte: 100, text: 'Kein Text erkannt.' }]);
  const abzuege: Abzug[] = [];
  const abziehen = (art: keyof typeof SELBST_ABZUEGE, text: string, punkte = SELBST_ABZUEGE[art]) =>
    abzuege.push({ art, punkte, text });

  const kerne = erster.text.split(/\s+/).map(wortKern).filter(Boolean);
  const [w1 = '', w2 = ''] = kerne;
  const wort = erstesWort(erster.text);
  if (RUECKVERWEISE.has(w1) && (!w2 || VERBFORMEN.has(w2)))
    abziehen('rueckverweis', `Beginnt mit „${wort}" — das zeigt auf etwas, das vorher gesagt wurde.`);
  if (beginntMitBindewort(erster.text))
    abziehen('anschluss', `Beginnt mit „${wort}" — der Hauptsatz dazu fehlt.`);
  if (!hatVerb(erster.text))
    abziehen('satzbau', 'Im ersten Satz steht kein erkennbares Verb — vermutlich ein Bruchstück.');
  else if (!/[.!?]$/.test(letzter.text.trim()))
    abziehen('satzbau', 'Der letzte Satz endet ohne Schlusszeichen — der Gedanke läuft weiter.', 8);
  if (saetze.length > 1 && istFrage(letzter.text) && !istFrage(erster.text))
    abziehen('frageOffen', 'Endet mit einer Frage, die im Ausschnitt nicht beantwortet wird.');
  if (ANTWORT.test(erster.text.trim()) && !saetze.some(({ text }) => istFrage(text)))
    abziehen('antwortOhneFrage', 'Beginnt wie eine Antwort, aber die Frage steht nicht im Ausschnitt.');
  const begriffe = vorausgesetzt(saetze, 'kennt' in davor ? davor : vorwissenVon(davor)(ALLES));
  if (begriffe.length)
    abziehen(
      'begriff',
      `Setzt voraus, was vorher erklärt wurde: ${begriffe.slice(0, 3).join(', ')}.`,
      Math.min(SELBST_ABZUEGE.begriff, 8 * begriffe.length),
    );
  return wertung(abzuege);
}
