import type { Chatnachricht } from '../rechnen/tabelle.ts';

/** One question to the language model whose answer is a single word, and cases that prove the model on it. */
export interface Richter<V> {
  kennung: string;
  /** What the user reads in notes. */
  name: string;
  bauen: (a: string, b: string) => Chatnachricht[];
  /** The verdict of an answer; null when the answer is not to be trusted. */
  lesen: (antwort: string) => V | null;
  eichfaelle: readonly { a: string; b: string; soll: V }[];
  gleich: (urteil: V, soll: V) => boolean;
  /** Cases that a sound model gets right at least. */
  noetig: number;
}

/** Later words of an answer are an explanation. */
const GELESEN = 60;

/** An answer of two allowed words. A model that repeats the question or hedges names both or neither. */
export function jaNeinLesen(
  antwort: string,
  jaWort: string,
  neinWort: string,
): { ja: boolean; wort: string } | null {
  const anfang = antwort.trim().slice(0, GELESEN).toUpperCase();
  const ja = anfang.includes(jaWort);
  if (ja === anfang.includes(neinWort)) return null;
  return { ja, wort: ja ? jaWort : neinWort };
}

/** Whether an excerpt can be understood by itself. */
export interface Selbststandsurteil {
  klar: boolean;
  grund: string;
}

const FREI = 'SELFCONTAINED';
const ABHAENGIG = 'NEEDSCONTEXT';

/** Model answers, so that the model sees what is meant. */
const BEISPIELE = [
  ['Und deshalb lege ich das jeden Monat zuerst zur Seite.', ABHAENGIG],
  ['Wer jeden Monat 50 Euro spart, hat nach einem Jahr 600 Euro.', FREI],
  ['Das Dritte ist für die meisten am schwersten.', ABHAENGIG],
  ['Zinsen bringen am Anfang wenig und nach vielen Jahren am meisten.', FREI],
  ['Aber nur, wenn du vorher alles aufgeschrieben hast.', ABHAENGIG],
  ['Geld kannst du auf ein Tagesgeldkonto legen oder für Jahre fest anlegen.', FREI],
] as const;

const frage = (stelle: string): Chatnachricht => ({ role: 'user', content: `Excerpt: "${stelle}"` });

const selbststandNachrichten = (stelle: string): Chatnachricht[] => [
  {
    role: 'system',
    content:
      'You judge whether a short video excerpt stands on its own. Answer with exactly one word: SELFCONTAINED or NEEDSCONTEXT.',
  },
  ...BEISPIELE.flatMap(([satz, wort]): Chatnachricht[] => [
    frage(satz),
    { role: 'assistant', content: wort },
  ]),
  frage(stelle),
];

export function selbststandLesen(antwort: string): Selbststandsurteil | null {
  const gelesen = jaNeinLesen(antwort, FREI, ABHAENGIG);
  return gelesen && { klar: gelesen.ja, grund: '' };
}

const eichfall = (a: string, klar: boolean) => ({ a, b: '', soll: { klar, grund: '' } });

export const selbststandRichter: Richter<Selbststandsurteil> = {
  kennung: 'selbststand',
  name: 'Eigenständigkeit',
  bauen: selbststandNachrichten,
  lesen: selbststandLesen,
  eichfaelle: [
    eichfall('Sparen lohnt sich auch mit kleinen Beträgen, weil sie sich über die Jahre summieren.', true),
    eichfall('Und genau deshalb habe ich damit wieder aufgehört.', false),
    eichfall('Weil das am Ende des Monats sonst immer weg ist.', false),
    eichfall('Ein Dauerauftrag am Monatsanfang spart, bevor du das Geld ausgeben kannst.', true),
  ],
  gleich: (urteil, soll) => urteil.klar === soll.klar,
  noetig: 3,
};
