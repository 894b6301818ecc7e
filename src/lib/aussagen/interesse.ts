/*
 * Rates a passage with the mean of three to five part scores, each between 0 and 100 and each with
 * a German text that tells what was found. Density, concreteness and form are read from the
 * sentences; novelty and reaction are handed in by the caller and count only when given.
 */
import { mitWort } from '../anzeige/zahlen.ts';
import { FORMEN, MASS_MUSTER } from './merkmale.ts';
import { anzahlVon, woerter, ZAHL } from './muster.ts';
import type { Satz } from './saetze.ts';
import { FUNKTIONSWOERTER, traegtInhalt, wortKern } from './wortarten.ts';

/** One part of the score, with what was found. */
export interface Interessenteil {
  art: 'dichte' | 'konkret' | 'form' | 'neuheit' | 'reaktion';
  punkte: number;
  text: string;
}

const ZAHL_MUSTER = woerter(ZAHL, 'g');
const NAME_MUSTER = /(?<![\p{L}\p{N}])[A-ZÄÖÜ][a-zäöüß]{2,}(?![\p{L}\p{N}])/gu;

const hundertstel = (punkte: number) => Math.min(100, Math.max(0, Math.round(punkte)));

/** Whether a passage is worth watching: how much it says, how concretely, and in what form. */
export function interesseBewerten(
  saetze: readonly Satz[],
  { neuheit, reaktion }: { neuheit?: number | undefined; reaktion?: number | undefined } = {},
): { punkte: number; teile: Interessenteil[] } {
  // Takes in the pauses between the sentences, too; 0 for an empty passage, by which the rate
  // below must not divide.
  const dauer = saetze.length ? saetze.at(-1)!.bis - saetze[0]!.von : 0;
  const text = saetze.map((satz) => satz.text).join(' ');
  const worte = saetze.flatMap((satz) => satz.worte);
  const inhalt = worte.filter(({ text }) => traegtInhalt(wortKern(text))).length;
  const rate = dauer > 0 ? inhalt / dauer : 0;

  const zahlen = anzahlVon(text, ZAHL_MUSTER);
  const masse = anzahlVon(text, MASS_MUSTER);
  // Drops function words that have a capital only because they begin a sentence.
  const namen = (text.match(NAME_MUSTER) ?? []).filter(
    (wort) => !FUNKTIONSWOERTER.has(wort.toLowerCase()),
  ).length;

  const formen = FORMEN.filter(({ muster }) => muster.some((eins) => eins.test(text))).map(
    ({ name }) => name,
  );
  if (saetze.length > 1 && saetze.some((satz) => satz.text.trim().endsWith('?')))
    formen.unshift('Frage und Antwort');

  // Density is 0 up to 0.4 content words a second and full at 1.4. For concreteness, 2 numbers, 1
  // unit and 3 names in 20 s make 10 / 2 * 12 = 60; a passage under 10 s counts as 10 s, so that a
  // single number can't fill the score. The third form reaches the cap.
  const teile: Interessenteil[] = [
    {
      art: 'dichte',
      punkte: hundertstel((rate - 0.4) * 100),
      text: `${inhalt} Inhaltswörter in ${dauer.toFixed(1)} s (${rate.toFixed(2)}/s), ${worte.length - inhalt} Füll- und Funktionswörter`,
    },
    {
      art: 'konkret',
      punkte: hundertstel(((2 * zahlen + 3 * masse + namen) / Math.max(1, dauer / 10)) * 12),
      text: [
        mitWort(zahlen, 'Zahl', 'Zahlen'),
        mitWort(masse, 'Maßeinheit', 'Maßeinheiten'),
        mitWort(namen, 'Eigenname', 'Eigennamen'),
      ].join(', '),
    },
    {
      art: 'form',
      punkte: Math.min(100, 34 * formen.length),
      text: formen.join(', ') || 'keine erkennbare Form',
    },
  ];
  if (neuheit !== undefined)
    teile.push({
      art: 'neuheit',
      punkte: hundertstel(neuheit * 100),
      text: `Abstand zum Schwerpunkt des Videos ${neuheit.toFixed(2)}`,
    });
  if (reaktion !== undefined)
    teile.push({
      art: 'reaktion',
      punkte: hundertstel(reaktion * 100),
      text: `Lautstärke, Lachen, Tempo: ${reaktion.toFixed(2)}`,
    });
  const summe = teile.reduce((bisher, { punkte }) => bisher + punkte, 0);
  // Divides by the parts present, so a novelty that isn't given doesn't count as 0: 60, 30 and 34
  // make 41.
  return { punkte: Math.round(summe / teile.length), teile };
}
