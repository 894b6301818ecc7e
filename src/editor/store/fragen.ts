import type { Frage, Frageantwort } from '../../lib/fragen/frage.ts';

type Hoerer = (frage: Frage | null) => void;

/** What a question may say beside its title. */
export type Frageworte = Partial<Omit<Frage, 'id' | 'art' | 'titel' | 'vorgabe'>>;

let offene: { frage: Frage; antworten: (antwort: Frageantwort) => void } | null = null;
let letzteId = 0;
const hoerer = new Set<Hoerer>();

function melden() {
  for (const einer of hoerer) einer(offene?.frage ?? null);
}

/** Asks the user. Only one question stands at a time: one that is still open gets null for an answer. */
export function frageStellen(frage: Omit<Frage, 'id'>): Promise<Frageantwort> {
  if (offene) frageBeantworten(null);
  return new Promise((antworten) => {
    letzteId++;
    offene = { frage: { ...frage, id: letzteId }, antworten };
    melden();
  });
}

/** Closes the open question with an answer. */
export function frageBeantworten(antwort: Frageantwort) {
  const beantwortete = offene;
  offene = null;
  melden();
  beantwortete?.antworten(antwort);
}

/** Tells the listener the open question now and after every change; gives the way to stop that. */
export function fragenAbonnieren(einer: Hoerer): () => void {
  hoerer.add(einer);
  einer(offene?.frage ?? null);
  return () => {
    hoerer.delete(einer);
  };
}

/** Asks for a text; null when the user turned away. */
export async function textFragen(
  titel: string,
  vorgabe = '',
  worte: Frageworte = {},
): Promise<string | null> {
  const antwort = await frageStellen({ ...worte, art: 'text', titel, vorgabe });
  return typeof antwort === 'string' ? antwort : null;
}

/** Asks a yes/no question; only a clear yes is one. */
export async function jaFragen(titel: string, worte: Frageworte = {}): Promise<boolean> {
  return (await frageStellen({ ...worte, art: 'ja', titel })) === true;
}

/** Asks a yes/no question for as long as something takes. When that ends first, the question goes and means yes. */
export async function jaFragenBis(
  ende: Promise<unknown>,
  titel: string,
  worte: Frageworte = {},
): Promise<boolean> {
  const antwort = jaFragen(titel, worte);
  const eigene = offene;
  void ende.then(() => {
    if (offene === eigene) frageBeantworten(true);
  });
  return antwort;
}
