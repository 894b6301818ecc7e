import type { Pixelmass } from '../bild/zelle.ts';
import type { Freistellung } from '../projekt/stile.ts';
import type { MaskenAlpha } from './maske.ts';

/** Pictures as the models that find subjects want them, and masks from their answers. */

/** The methods that need a model. */
export type Modellverfahren = Exclude<Freistellung['verfahren'], 'einfarbig'>;

/** Longest side at which each method looks at a picture. A smaller one than the monitor's gives another mask. */
export const SUCHKANTE: Readonly<Record<Freistellung['verfahren'], number>> = {
  person: 288,
  objekt: 1024,
  einfarbig: 1280,
};

interface Modellbild {
  /** Size at which it looks at a picture. */
  mass(masse: Pixelmass, kante?: number): Pixelmass;
  /** Its colours run from -`hub` to `hub`. */
  hub: number;
  /** The mask of a picture from the model's numbers. */
  deckung(zahlen: ArrayLike<number>): MaskenAlpha['alpha'];
}

/** Numbers from `anfang` on, over a span, as 0 to 255. A million of them are no case for `from` and `map`. */
function gestreckt(zahlen: ArrayLike<number>, anfang: number, spanne: number): MaskenAlpha['alpha'] {
  const werte = new Uint8ClampedArray(zahlen.length);
  for (let i = 0; i < werte.length; i++) werte[i] = (255 * (zahlen[i]! - anfang)) / spanne;
  return werte;
}

const auf32Runden = (seite: number) => Math.max(32, 32 * Math.round(seite / 32));

/** How each model wants its picture, and what its numbers mean. */
export const MODELLBILDER: Readonly<Record<Modellverfahren, Modellbild>> = {
  person: {
    mass({ b, h }, kante = SUCHKANTE.person) {
      const k = kante / Math.max(b, h);
      return { b: auf32Runden(b * k), h: auf32Runden(h * k) };
    },
    hub: 1,
    deckung: (zahlen) => gestreckt(zahlen, 0, 1),
  },
  objekt: {
    mass: () => ({ b: SUCHKANTE.objekt, h: SUCHKANTE.objekt }),
    hub: 0.5,
    // How sure this model is differs from picture to picture.
    deckung(zahlen) {
      let [kleinste, groesste] = [Number.POSITIVE_INFINITY, Number.NEGATIVE_INFINITY];
      for (let i = 0; i < zahlen.length; i++) {
        kleinste = Math.min(kleinste, zahlen[i]!);
        groesste = Math.max(groesste, zahlen[i]!);
      }
      return gestreckt(zahlen, kleinste, Math.max(1e-6, groesste - kleinste));
    },
  },
};

/** The colours of a picture (RGBA) plane by plane: all red, all green, all blue. */
export function bildZuTensor(pixel: Uint8ClampedArray, hub: number): Float32Array<ArrayBuffer> {
  const anzahl = pixel.length / 4;
  const werte = new Float32Array(3 * anzahl);
  for (let i = 0; i < anzahl; i++)
    for (let farbe = 0; farbe < 3; farbe++)
      werte[farbe * anzahl + i] = (pixel[4 * i + farbe]! / 127.5 - 1) * hub;
  return werte;
}
