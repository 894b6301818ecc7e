import { prozentText } from '../anzeige/werte.ts';
import type { Gedanke } from './gedanken.ts';
import { verneinungWiderspricht } from './widerspruch.ts';
import { traegtInhalt, wortTeile } from './wortarten.ts';
import { jaccard, ueberschneidung } from './wortmenge.ts';

/** Two passages that say the same; each likeness lies between 0 and 1. */
export interface Wiederholungspaar {
  a: number;
  b: number;
  woertlich: number;
  begrifflich: number;
  sinn: number | null;
  grund: string;
}

/** Passages that say the same, with the one that stands for them. */
export interface Wiederholungsgruppe {
  vertreter: number;
  mitglieder: number[];
  grund: string;
}

export interface Wiederholungsbefund {
  paare: Wiederholungspaar[];
  gruppen: Wiederholungsgruppe[];
  /** For each passage the index of its group, −1 without one. */
  gruppeVon: number[];
  mitEinbettungen: boolean;
  hinweise: string[];
}

type Zeichen = Pick<Wiederholungspaar, 'woertlich' | 'begrifflich' | 'sinn'>;

/** One sign is enough by itself, or two that are weaker. */
const WIEDERHOLUNG_GRENZEN = {
  allein: { woertlich: 0.5, begrifflich: 0.6, sinn: 0.9 },
  zuZweit: { woertlich: 0.25, begrifflich: 0.35, sinn: 0.82 },
};
const WORTE: Record<keyof Zeichen, string> = {
  woertlich: 'gleiche Wortfolgen',
  begrifflich: 'dieselben Begriffe',
  sinn: 'sinngemäß dasselbe',
};
const ZEICHEN = Object.keys(WORTE) as (keyof Zeichen)[];

/** Whoever says something again at once corrects himself: that isn't a second statement. */
const WIEDERHOLUNG_ABSTAND = 8;
const PAARE_HOECHSTENS = 20_000;

interface Wortbild {
  text: string;
  worte: Set<string>;
  folgen: Set<string>;
}

function wortbild({ text }: Gedanke): Wortbild {
  const liste = wortTeile(text).filter((kern) => kern.length >= 3 && traegtInhalt(kern));
  return {
    text,
    worte: new Set(liste),
    folgen: new Set(liste.slice(2).map((_, i) => liste.slice(i, i + 3).join(' '))),
  };
}

const vergleichen = (a: Wortbild, b: Wortbild, sinn: number | null): Zeichen => ({
  woertlich: ueberschneidung(a.folgen, b.folgen),
  begrifflich: jaccard(a.worte, b.worte),
  sinn,
});

/** Why two passages say the same; empty if they don't. */
function wiederholungsgrund(zeichen: Zeichen): string {
  const erreicht = (grenzen: Record<keyof Zeichen, number>) =>
    ZEICHEN.filter((art) => (zeichen[art] ?? 0) >= grenzen[art]);
  const schwach = erreicht(WIEDERHOLUNG_GRENZEN.zuZweit);
  if (schwach.length < 2 && !erreicht(WIEDERHOLUNG_GRENZEN.allein).length) return '';
  return schwach.map((art) => `${WORTE[art]} (${prozentText(zeichen[art]!)})`).join(', ');
}

/** Finds what a recording says more than once. `naehe` tells how alike two passages are in meaning. */
export function wiederholungenFinden(
  gedanken: readonly Gedanke[],
  {
    naehe,
    mindestAbstand = WIEDERHOLUNG_ABSTAND,
  }: { naehe?: ((i: number, j: number) => number) | null | undefined; mindestAbstand?: number } = {},
): Wiederholungsbefund {
  const bilder = gedanken.map(wortbild);
  const paare: Wiederholungspaar[] = [];
  let gezaehlt = 0;
  for (let a = 0; a < gedanken.length; a++)
    for (let b = a + 1; b < gedanken.length; b++) {
      if (gedanken[b]!.von - gedanken[a]!.bis < mindestAbstand) continue;
      if (++gezaehlt > PAARE_HOECHSTENS) break;
      const [links, rechts] = [bilder[a]!, bilder[b]!];
      if (links.worte.size < 3 || rechts.worte.size < 3) continue;
      const zeichen = vergleichen(links, rechts, naehe ? Math.max(0, naehe(a, b)) : null);
      const grund = wiederholungsgrund(zeichen);
      if (grund && !verneinungWiderspricht(links.text, rechts.text)) paare.push({ a, b, ...zeichen, grund });
    }

  const gruppen = gruppieren(paare, bilder);
  const hinweise: string[] = [];
  if (!naehe)
    hinweise.push(
      'Ohne das Sprachmodell wird eine Wiederholung nur an gleichen Wörtern erkannt, nicht daran, dass dasselbe anders gesagt wurde.',
    );
  if (gruppen.length)
    hinweise.push(
      `${gruppen.length} Aussage(n) kommen mehrfach vor. Von jeder wird höchstens eine Fassung vorgeschlagen.`,
    );
  return {
    paare,
    gruppen,
    gruppeVon: gedanken.map((_, i) => gruppen.findIndex(({ mitglieder }) => mitglieder.includes(i))),
    mitEinbettungen: Boolean(naehe),
    hinweise,
  };
}

/** What is linked by pairs belongs together. The passage with the most different words stands for all. */
function gruppieren(paare: readonly Wiederholungspaar[], bilder: readonly Wortbild[]): Wiederholungsgruppe[] {
  const wurzeln = bilder.map((_, i) => i);
  const wurzel = (i: number): number => (wurzeln[i] === i ? i : wurzel(wurzeln[i]!));
  for (const { a, b } of paare) {
    const [kleiner, groesser] = [wurzel(a), wurzel(b)].sort((x, y) => x - y) as [number, number];
    wurzeln[groesser] = kleiner;
  }
  const nachWurzel = new Map<number, number[]>();
  for (const i of wurzeln.keys()) nachWurzel.set(wurzel(i), [...(nachWurzel.get(wurzel(i)) ?? []), i]);
  return [...nachWurzel.values()]
    .filter(({ length }) => length > 1)
    .map((mitglieder) => {
      const paar = paare.find(({ a }) => mitglieder.includes(a));
      return {
        vertreter: mitglieder.reduce((bester, i) =>
          bilder[i]!.worte.size > bilder[bester]!.worte.size ? i : bester,
        ),
        mitglieder,
        grund: `${mitglieder.length} Stellen sagen dasselbe — ${paar?.grund ?? 'mehrere Signale'}.`,
      };
    });
}
