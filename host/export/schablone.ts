import type { Filmlauf } from './lauf.ts';

/** A stream of pictures. What isn't opaque is `gbrap`. */
export interface Farbbild {
  marke: string;
  deckend: boolean;
}

/** A picture that only shows where a grey one is bright, as transparent as it is already. */
export function ausgeschnitten({ graph }: Filmlauf, { marke, deckend }: Farbbild, schablone: string): string {
  const farbig = graph.kette([marke], 'format=gbrap');
  if (deckend) return graph.kette([farbig, schablone], 'alphamerge');
  const [bild, eigene] = graph.kopien(farbig, 2);
  const deckung = graph.kette(
    [graph.kette([eigene], 'format=gbrap', 'alphaextract'), schablone],
    'blend=all_mode=multiply',
  );
  return graph.kette([bild, deckung], 'alphamerge');
}
