import { aufMillisekunden } from '../src/lib/medien/zeit.ts';
import type { Wortzeit } from '../src/lib/projekt/typen.ts';

/** Words one right behind the other, `laenge` seconds each; a number between them is a silence. */
export function gesprochen(teile: readonly (string | number)[], laenge = 0.3): Wortzeit<'datei'>[] {
  let zeit = 0;
  return teile.flatMap((teil) => {
    if (typeof teil === 'number') {
      zeit += teil;
      return [];
    }
    return teil.split(' ').map((text) => {
      const von = zeit;
      zeit = aufMillisekunden(zeit + laenge);
      return { text, von, bis: zeit };
    });
  });
}
