/*
 * Judges how well a passage stands without the recording around it. kontextPruefen takes its text
 * through one rule after another, gathers a deduction with a German reason for each that holds,
 * and leaves the total to wertung. The likeness function and the language model are optional:
 * without them their rules are skipped. zahlBedingungPruefen works apart from this and gives no
 * points; it looks in the neighbouring sentences for the condition of a number.
 */
import { type Abzug, type Wertung, wertung } from './eigenstaendig.ts';
import { type Gedanke, textVon } from './gedanken.ts';
import {
  anknuepfungsWort,
  BEDINGUNG_MUSTER,
  bedingungOhneFolge,
  beginntMitVerneinung,
  erklaertSelbst,
  istFrage,
  kuerzen,
  nenntZahl,
  offenesEnde,
} from './merkmale.ts';
import type { Satz } from './saetze.ts';
import type { Themenbild } from './thema.ts';
import { inhaltsBegriffe } from './wortarten.ts';

/**
 * Points taken off per finding; only begriff is multiplied, by the number of terms.
 */
const KONTEXT_ABZUEGE = {
  begriff: 22,
  antwortOhneFrage: 25,
  vorrede: 20,
  modell: 20,
  anknuepfung: 25,
  bedingung: 25,
  offenesEnde: 20,
};
/**
 * Two terms cost 44 points; three would cost 66 and are held at 60.
 */
const BEGRIFFE_HOECHSTENS = 60;
/** A term said this often is what the recording is about: everybody who watches knows it. */
const THEMA_HAEUFIG = 3;
/** A question this long before its answer no longer belongs to it. */
const ANTWORT_ABSTAND = 2.5;

export interface Kontextwertung extends Wertung {
  /** Terms that were explained before. */
  vorausgesetzt: string[];
  /** Whether a language model was heard, too. */
  mitModell: boolean;
}

export interface Kontexthilfen {
  danach?: Gedanke | null | undefined;
  /** How alike two texts are in meaning, from 0 to 1. */
  naehe?: ((a: string, b: string) => number) | null | undefined;
  /** What a language model says of a text and the topic. */
  urteil?: ((text: string, thema: string) => { klar: boolean; grund: string } | null) | null | undefined;
}

const ENDEN = {
  frage: 'Endet mit einer Frage, deren Antwort erst danach kommt.',
  ankuendigung: 'Endet mit einer Ankündigung, die nicht mehr eingelöst wird.',
  bindewort: 'Hört mitten im Satz auf.',
};

/**
 * Each term counts once. One without a known first mention falls back to the start of the passage
 * and so isn't presupposed; the millisecond keeps a term that is first said right at that start
 * from counting as earlier.
 */
function vorausgesetzteBegriffe(text: string, von: number, thema: Themenbild): string[] {
  return [...new Set(inhaltsBegriffe(text))].filter(
    (begriff) =>
      (thema.haeufigkeit.get(begriff) ?? 0) < THEMA_HAEUFIG &&
      (thema.ersteNennung.get(begriff) ?? von) < von - 0.001 &&
      !erklaertSelbst(text, begriff),
  );
}

/** A failed question is no answer. */
function gefragt({ urteil }: Kontexthilfen, text: string, thema: string) {
  try {
    // Null stands for no model, no verdict and a failed call alike; the other rules then decide
    // alone.
    return urteil?.(text, thema) ?? null;
  } catch {
    return null;
  }
}

/** What a passage takes for granted from the recording around it. */
export function kontextPruefen(
  saetze: readonly Satz[],
  thema: Themenbild,
  davor: Gedanke | null | undefined,
  hilfen: Kontexthilfen = {},
): Kontextwertung {
  const erster = saetze[0];
  if (!erster) {
    // Has to come before anything reads the first sentence; an empty passage gets one deduction of
    // 100.
    const leer = wertung([{ art: 'begriff', punkte: 100, text: 'Die Stelle ist leer.' }]);
    return { ...leer, vorausgesetzt: [], mitModell: false };
  }
  const text = textVon(saetze);
  const abzuege: Abzug[] = [];
  const abziehen = (art: keyof typeof KONTEXT_ABZUEGE, grund: string, punkte = KONTEXT_ABZUEGE[art]) =>
    abzuege.push({ art, punkte, text: grund });

  const begriffe = vorausgesetzteBegriffe(text, erster.von, thema);
  if (begriffe.length) {
    const genannt = begriffe.slice(0, 3).map((begriff) => `„${begriff}"`);
    const rest = begriffe.length > 3 ? ` (und ${begriffe.length - 3} weitere)` : '';
    abziehen(
      'begriff',
      `Setzt voraus, was vorher über ${genannt.join(', ')} gesagt wurde${rest}.`,
      Math.min(BEGRIFFE_HOECHSTENS, KONTEXT_ABZUEGE.begriff * begriffe.length),
    );
  }

  const letzterDavor = davor?.saetze.at(-1);
  if (
    letzterDavor &&
    erster.von - letzterDavor.bis < ANTWORT_ABSTAND &&
    istFrage(letzterDavor.text) &&
    !istFrage(erster.text)
  )
    abziehen('antwortOhneFrage', 'Ist die Antwort auf eine Frage, die davor steht und hier fehlt.');

  if (hilfen.naehe && davor) {
    const leitworte = thema.begriffe.map(({ wort }) => wort).join(' ');
    const zuvor = Math.max(0, hilfen.naehe(text, davor.text));
    const zumThema = leitworte ? Math.max(0, hilfen.naehe(text, leitworte)) : 0;
    // Likeness to the passage before counts only where the topic doesn't account for it: 0.80
    // against 0.50 is a deduction, 0.80 against 0.60 is none.
    if (zuvor > 0.75 && zuvor - zumThema > 0.25)
      abziehen('vorrede', 'Führt den Gedanken davor fort, statt einen eigenen zu eröffnen.');
  }

  // The opening costs points once at most: a negation is looked for only when no linking word was
  // found.
  const bindung = anknuepfungsWort(erster.text);
  if (bindung)
    abziehen('anknuepfung', `Beginnt mit „${bindung}" — das bezieht sich auf etwas, das hier nicht steht.`);
  else if (beginntMitVerneinung(erster.text))
    abziehen(
      'anknuepfung',
      'Beginnt mit einer Verneinung oder Einschränkung; was verneint wird, steht davor.',
    );

  if (bedingungOhneFolge(text)) abziehen('bedingung', 'Nennt eine Bedingung, aber nicht, was daraus folgt.');

  const ende = offenesEnde(text);
  // A question at the end is open only if a passage follows that could hold the answer; the other
  // two endings count either way.
  if (ende && (ende !== 'frage' || hilfen.danach?.saetze.length)) abziehen('offenesEnde', ENDEN[ende]);

  const antwort = gefragt(hilfen, text, thema.text);
  if (antwort && !antwort.klar)
    abziehen(
      'modell',
      `Das Sprachmodell hält die Stelle für nicht selbsterklärend${antwort.grund ? `: ${antwort.grund}` : '.'}`,
    );
  // mitModell is true also when the model found the passage clear, which changes no points.
  return { ...wertung(abzuege), vorausgesetzt: begriffe, mitModell: antwort !== null };
}

/** A number whose condition is said in the sentence beside it. */
export interface Zahlrisiko {
  art: 'zahlOhneBedingung';
  text: string;
  von: number;
  bis: number;
}

/**
 * „Du sparst 30 Prozent." followed by „Nur wenn du jährlich zahlst." gives a risk with the times
 * of the second sentence, not of the passage. The sentence before is tried first; a passage that
 * names a condition itself gives null.
 */
export function zahlBedingungPruefen(
  saetze: readonly Satz[],
  satzDavor?: Satz | null,
  satzDanach?: Satz | null,
): Zahlrisiko | null {
  const text = textVon(saetze);
  if (!nenntZahl(text) || BEDINGUNG_MUSTER.test(text)) return null;
  for (const [satz, wo] of [
    [satzDavor, 'davor'],
    [satzDanach, 'danach'],
  ] as const)
    if (satz && BEDINGUNG_MUSTER.test(satz.text))
      return {
        art: 'zahlOhneBedingung',
        text: `Die Stelle nennt eine Zahl, die Bedingung dazu steht ${wo} („${kuerzen(satz.text, 60)}").`,
        von: satz.von,
        bis: satz.bis,
      };
  return null;
}
