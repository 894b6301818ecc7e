/*
 * Defines three judges that answer with one of two words: whether two excerpts claim the same,
 * whether the main part takes up the hook, and whether the closing fits the ad. Each is a template
 * of texts, which richter turns into a prompt with solved examples, a reader for the reply and
 * calibration cases. regieUrteiler joins them to a way of asking and gathers their hints. Without
 * one, each judge is null and a caller has to skip its questions.
 */
import type { Chatnachricht } from '../rechnen/tabelle.ts';
import { jaNeinLesen, type Richter } from '../urteil/richter.ts';
import type { Urteiler } from '../urteil/urteiler.ts';
import type { Urteilsart } from './urteilsfragen.ts';

/** Three questions of the ad planner that need an understanding of language, each for the local model. */

export interface JaNein {
  ja: boolean;
  wort: string;
}

type Paar = readonly [a: string, b: string];

interface Vorlage {
  kennung: Urteilsart;
  name: string;
  /**
   * The yes word must come first: examples and calibration cases pick their answer by position.
   */
  worte: readonly [ja: string, nein: string];
  zeilen: readonly [string, string];
  anweisung: string;
  /** Right pairs and wrong ones, in turns. */
  beispiele: readonly Paar[];
  /**
   * In turns like beispiele: an even index expects yes, an odd one no. Adding or removing a single
   * pair flips the expected answer of all pairs after it, so change them two at a time.
   */
  eichung: readonly Paar[];
}

function richter({ kennung, name, worte, zeilen, anweisung, beispiele, eichung }: Vorlage): Richter<JaNein> {
  const [ja, nein] = worte;
  // Examples and the real pair share this form, two labelled lines with the texts in quotes, so
  // the model meets the question just as it saw it solved.
  const frage = (a: string, b: string): Chatnachricht => ({
    role: 'user',
    content: `${zeilen[0]}: "${a}"\n${zeilen[1]}: "${b}"`,
  });
  return {
    kennung,
    name,
    // Six examples make 1 + 6 * 2 + 1 = 14 messages. The real pair has to stay last, as the only
    // question without an answer after it.
    bauen: (a, b) => [
      { role: 'system', content: anweisung },
      ...beispiele.flatMap(([links, rechts], i): Chatnachricht[] => [
        frage(links, rechts),
        { role: 'assistant', content: i % 2 ? nein : ja },
      ]),
      frage(a, b),
    ],
    // A reply that names both words gives null, so callers must reckon with no verdict.
    lesen: (antwort) => jaNeinLesen(antwort, ja, nein),
    eichfaelle: eichung.map(([a, b], i) => ({ a, b, soll: { ja: i % 2 === 0, wort: worte[i % 2]! } })),
    // Only ja is compared; a different wort does not make a verdict wrong.
    gleich: (urteil, soll) => urteil.ja === soll.ja,
    noetig: 3,
  };
}

/**
 * The type makes sure that each kind has a judge, but not that kennung equals its key, so keep the
 * two in step. In ctaPasst the prompt asks about a contradiction, yet the yes word is FITS: ja
 * means there that the closing goes with the ad.
 */
export const REGIE_RICHTER: Record<Urteilsart, Richter<JaNein>> = {
  gleicheAussage: richter({
    kennung: 'gleicheAussage',
    name: 'Gleiche Aussage',
    worte: ['SAME', 'DIFFERENT'],
    zeilen: ['A', 'B'],
    anweisung:
      'You judge whether two short excerpts make the same claim. Answer with exactly one word: SAME or DIFFERENT. Both excerpts come from the same product video, so being about the same product is not enough. Answer SAME only if both state the same fact. Any different number, price or feature means DIFFERENT.',
    beispiele: [
      ['Die Uhr hat eine eigene SIM-Karte.', 'In der Uhr steckt schon eine SIM, die nur ihr gehört.'],
      ['Die Uhr kostet 99 Euro.', 'Für 149 Euro bekommst du die Uhr.'],
      ['Dein Kind kann dich immer anrufen.', 'Mit der Uhr erreicht dich dein Kind jederzeit.'],
      ['Im Schulmodus bleibt die Uhr still.', 'In der App siehst du, wo dein Kind ist.'],
      ['Der Akku hält zwei Tage.', 'Zwei Tage lang muss die Uhr nicht ans Ladekabel.'],
      ['Die Uhr ist wasserdicht.', 'Das Armband ist aus Silikon.'],
    ],
    eichung: [
      ['Einmal laden reicht für zwei Tage.', 'Der Akku der Uhr hält zwei Tage.'],
      ['Die Uhr kostet 99 Euro.', 'Die Uhr kostet 129 Euro.'],
      ['Die Uhr braucht kein Handy, sie hat eine eigene SIM.', 'Eine eigene SIM-Karte ist eingebaut.'],
      ['Die Uhr ist wasserdicht.', 'Im Unterricht schaltet die Uhr auf stumm.'],
    ],
  }),
  hookPasst: richter({
    kennung: 'hookPasst',
    name: 'Hook und Hauptteil',
    worte: ['ON_TOPIC', 'OFF_TOPIC'],
    zeilen: ['Hook', 'Main'],
    anweisung:
      'A short video starts with a hook and then explains something. You judge whether the explanation is about the problem the hook raises. Answer with exactly one word: ON_TOPIC or OFF_TOPIC. Both lines are from the same product video, so mentioning the same product is not enough for ON_TOPIC.',
    beispiele: [
      ['Dein Kind kommt später heim als abgemacht?', 'In der App siehst du sofort, wo es gerade ist.'],
      ['Dein Kind kommt später heim als abgemacht?', 'Das Armband gibt es in sechs Farben.'],
      ['Für ein Smartphone ist es noch zu früh?', 'Mit der Uhr telefoniert dein Kind ganz ohne Handy.'],
      ['Für ein Smartphone ist es noch zu früh?', 'Die Uhr ist bis zwei Meter wasserdicht.'],
      [
        'Das Handy klingelt mitten im Unterricht?',
        'Im Schulmodus bleibt die Uhr den ganzen Vormittag still.',
      ],
      ['Das Handy klingelt mitten im Unterricht?', 'Der Akku hält zwei Tage.'],
    ],
    eichung: [
      ['Du wartest und weißt nicht, wo dein Kind bleibt?', 'Die App zeigt dir den Standort der Uhr.'],
      ['Du wartest und weißt nicht, wo dein Kind bleibt?', 'Das Gehäuse ist kratzfest.'],
      ['Ein eigenes Handy mit sieben?', 'Die Uhr kann anrufen, und mehr braucht es in dem Alter nicht.'],
      ['Schon wieder lenkt das Handy in der Schule ab?', 'Geladen wird die Uhr mit einem Magnetkabel.'],
    ],
  }),
  ctaPasst: richter({
    kennung: 'ctaPasst',
    name: 'Abschluss und Angebot',
    worte: ['FITS', 'CONTRADICTS'],
    zeilen: ['Ad', 'Closing'],
    anweisung:
      'You check whether the closing line of an ad contradicts what the ad said before. Answer with exactly one word: FITS or CONTRADICTS.',
    beispiele: [
      ['Die Uhr kostet 99 Euro.', 'Hol sie dir jetzt für 99 Euro.'],
      ['Die Uhr kostet 99 Euro.', 'Hol sie dir jetzt für 79 Euro.'],
      ['Du kannst die Uhr 30 Tage testen und zurückgeben.', 'Teste sie 30 Tage ohne Risiko.'],
      ['Eine Rückgabe ist leider ausgeschlossen.', 'Teste sie 30 Tage und schick sie einfach zurück.'],
      ['Die Uhr ist für Kinder von 5 bis 10 Jahren.', 'Schenk sie deinem Kind zum 6. Geburtstag.'],
      ['Die Uhr ist für Kinder von 5 bis 10 Jahren.', 'Die Uhr für Erwachsene ab 30.'],
    ],
    eichung: [
      ['Für 99 Euro gehört die Uhr dir.', 'Bestell sie heute für 99 Euro.'],
      ['Für 99 Euro gehört die Uhr dir.', 'Bestell sie heute für 149 Euro.'],
      ['30 Tage lang nehmen wir sie zurück.', 'Probier sie 30 Tage aus.'],
      ['Die Uhr ist für Kinder ab 5 Jahren gemacht.', 'Die erste Uhr nur für Senioren ab 70.'],
    ],
  }),
};

/** The judges of one run, and what the user should know about them. */
export interface Regieurteile extends Record<Urteilsart, Pick<Urteiler<JaNein>, 'urteil'> | null> {
  /**
   * To be called after the judging, as regieLauf does, since the hints are collected at the moment
   * of the call.
   */
  hinweise: () => string[];
}

/** Makes the judges; without a way to ask the model there are none. */
export function regieUrteiler(bauen?: ((richter: Richter<JaNein>) => Urteiler<JaNein>) | null): Regieurteile {
  // The keys are still there, only null, so a caller can look up any kind and leave out its
  // questions.
  if (!bauen)
    return {
      gleicheAussage: null,
      hookPasst: null,
      ctaPasst: null,
      hinweise: () => [
        'Das Sprachmodell wurde nicht eingesetzt. Gleiche Aussagen, Hook-Bezug und Widersprüche wurden nur gerechnet.',
      ],
    };
  const urteiler = {
    gleicheAussage: bauen(REGIE_RICHTER.gleicheAussage),
    hookPasst: bauen(REGIE_RICHTER.hookPasst),
    ctaPasst: bauen(REGIE_RICHTER.ctaPasst),
  };
  // Taken before hinweise joins the result, so this list holds judges and nothing else.
  const alle = Object.values(urteiler);
  return {
    ...urteiler,
    // Judges with nothing to tell return an empty hint, which is filtered out so that no blank
    // line reaches the user.
    hinweise: () => alle.map((einer) => einer.hinweis()).filter(Boolean),
  };
}
