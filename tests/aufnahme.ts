import type { Rollenaufnahme } from '../src/lib/regie/materialtypen.ts';

/** A recording in which sentences of 0.4 s a word follow each other, each after a pause of 1 s. */
export function aufnahme(
  assetId: string,
  saetze: readonly string[],
  felder: Partial<Rollenaufnahme> = {},
): Rollenaufnahme {
  let zeit = 0;
  const woerter = saetze.flatMap((satz) => {
    zeit += 1;
    return satz.split(' ').map((text) => {
      const von = zeit;
      zeit += 0.4;
      return { text, von, bis: zeit };
    });
  });
  return {
    assetId,
    name: assetId,
    dauer: zeit + 1,
    rolle: 'main',
    hatTon: true,
    quellStand: 'x',
    bildText: '',
    woerter,
    tonStand: saetze.length ? 'ok' : 'ohneSprache',
    tonGrund: '',
    ...felder,
  };
}
