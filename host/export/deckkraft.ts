import type { Auftritt } from './auftritt.ts';
import type { Filmlauf } from './lauf.ts';

/** Steps that no eye tells apart. */
const STUFEN = 1000;

const zahl = (wert: number) => String(Math.round(wert * STUFEN) / STUFEN);

/** Filters that give a picture its opacity, one value for all frames or one for each. */
export function deckkraftFilter(
  lauf: Filmlauf,
  { von }: Pick<Auftritt, 'von'>,
  werte: readonly number[],
): string[] {
  const stufen = werte.map((wert) => Math.round(wert * STUFEN));
  if (stufen.every((stufe) => stufe === stufen[0]))
    return stufen[0] === STUFEN ? [] : [`colorchannelmixer=aa=${zahl(werte[0]!)}`];

  const name = lauf.graph.marke();
  const zeilen = werte.flatMap((wert, i) => {
    if (i && stufen[i] === stufen[i - 1]) return [];
    // A command counts from the first frame that has reached its time.
    const zeit = Math.max(0, lauf.zeit(von + i - 0.5)).toFixed(6);
    return [`${zeit} colorchannelmixer@${name} aa ${zahl(wert)};\n`];
  });
  return [`sendcmd=f=${lauf.datei(zeilen.join(''))}`, `colorchannelmixer@${name}=aa=${zahl(werte[0]!)}`];
}
