import { aufMillisekunden } from '../src/lib/medien/zeit.ts';
import type { Wortzeit } from '../src/lib/projekt/typen.ts';
import type { sprachModul } from '../src/modelle/sprache.ts';
import { sprechen } from './modelle/hoermodell.ts';
import type { Velmo } from './treiber/velmo.ts';

/** What somebody says; a number is a silence in seconds. */
export type Rede = readonly (string | number)[];

const STILLEN: Record<string, number> = { '…': 0.9, '\n': 1.4, '\n\n': 6 };

/** A talk as it is written down: "…" is a pause within a sentence, a line's end one between two, an empty line a long one. */
export const vorgetragen = (text: string): Rede =>
  text
    .trim()
    .split(/ *(…|\n+) */)
    .map((teil) => STILLEN[teil] ?? teil);

/** Words of `laenge` seconds one behind the other. */
export function gesprochen(rede: Rede, laenge = 0.3, luecke = 0): Wortzeit<'datei'>[] {
  let zeit = 0;
  return rede.flatMap((teil) => {
    if (typeof teil === 'number') {
      zeit += teil;
      return [];
    }
    return teil.split(' ').map((text) => {
      const von = aufMillisekunden(zeit);
      const bis = aufMillisekunden(von + laenge);
      zeit = bis + luecke;
      return { text, von, bis };
    });
  });
}

/** All words of some recordings, as a recogniser has to know them. */
export const wortschatzVon = (reden: readonly Rede[]): string[] => [
  ...new Set(reden.flatMap((rede) => gesprochen(rede).map(({ text }) => text))),
];

/** The sound of a recording that begins and ends with a silence, as an ffmpeg input, and its length. */
export function aufgenommen(worte: readonly string[], rede: Rede): { ton: string[]; dauer: number } {
  const woerter = gesprochen([0.8, ...rede], 0.34, 0.1);
  const dauer = woerter.at(-1)!.bis + 0.9;
  return {
    ton: sprechen(
      worte,
      woerter.map(({ text, von, bis }) => [text, von, bis]),
      dauer,
    ),
    dauer,
  };
}

/** What is said in a film. */
export const gehoert = ({ seite }: Pick<Velmo, 'seite'>, film: string, von = 0, bis = 600): Promise<string> =>
  seite.evaluate(
    async ([datei, von, bis]) => {
      const haken = window as unknown as { __velmoSprache(): Promise<typeof sprachModul> };
      const woerter = await (await haken.__velmoSprache()).worteErkennen(datei, von, bis, { sprache: 'de' });
      return woerter.map(({ text }) => text).join(' ');
    },
    [film, von, bis] as const,
  );
