import type { Fortschritt, Wunsch } from '../../lib/arbeit.ts';
import { einfarbigMaske } from '../../lib/freistellen/einfarbig.ts';
import type { MaskenAlpha } from '../../lib/freistellen/maske.ts';
import { FREISTELLEN_STANDARD } from '../../lib/freistellen/standard.ts';
import {
  beurteilen,
  type Maskenurteil,
  type Verfahrensvorschlag,
  vorschlag,
} from '../../lib/freistellen/urteil.ts';
import type { Freistellung } from '../../lib/projekt/stile.ts';
import { ladeModell, ladeObjektModell, maskeFuer, objektMaskeFuer } from '../../modelle/hintergrund.ts';
import { type Bildquelle, bildmasse } from '../../zeichnen/groesse.ts';
import { bildpunkte } from '../../zeichnen/masken/freistellen.ts';
import { freistellungNeuVersuchen } from './freistellung.ts';

/** A try on one picture of a clip, before its background goes. */
export interface Freistellprobe {
  clipId: string;
  verfahren: Freistellung['verfahren'];
  werte?: Partial<Pick<Freistellung, 'toleranz' | 'weichheit' | 'beschnitt'>>;
}

/** While the model loads there are words for it, and how much of it is there. */
export interface Probenstand extends Partial<Fortschritt> {
  stand: 'modell' | 'rechnen';
}

export interface Probenergebnis {
  urteil: Maskenurteil;
  breite: number;
  hoehe: number;
}

/** Longest side of a picture whose edges are looked at. */
const VORSCHLAGSMASS = 320;

const MODELLE = {
  person: {
    laden: ladeModell,
    finden: (bild: Bildquelle, wunsch: Wunsch) => maskeFuer(bild, undefined, wunsch),
  },
  objekt: { laden: ladeObjektModell, finden: objektMaskeFuer },
};

/** Takes the background of one picture away and judges the result. Changes nothing. */
export async function freistellenProben(
  bild: Bildquelle | null,
  { verfahren, werte }: Omit<Freistellprobe, 'clipId'>,
  { signal, melden }: Wunsch<Probenstand> = {},
): Promise<Probenergebnis> {
  if (!bild) throw new Error('Für diesen Clip liegt noch kein Bild vor. Stell den Abspielkopf auf den Clip.');
  const suchen = async (): Promise<MaskenAlpha | null> => {
    if (verfahren === 'einfarbig') {
      melden?.({ stand: 'rechnen' });
      const { data, width, height } = bildpunkte(bild, bildmasse(bild));
      const { toleranz } = { ...FREISTELLEN_STANDARD, ...werte };
      // A hard edge, since the verdict is about what was found.
      return einfarbigMaske(data, width, height, { toleranz, weichheit: 0, beschnitt: 0 });
    }
    const { laden, finden } = MODELLE[verfahren];
    melden?.({ stand: 'modell' });
    await laden({ signal, melden: (schritt) => melden?.({ stand: 'modell', ...schritt }) });
    freistellungNeuVersuchen();
    melden?.({ stand: 'rechnen' });
    return finden(bild, { signal });
  };
  const maske = await suchen();
  if (!maske) throw new Error('Es kam keine Maske zurück.');
  return { urteil: beurteilen(maske), breite: maske.breite, hoehe: maske.hoehe };
}

/** Which method suits a picture; null without one. */
export function verfahrenVorschlagen(bild: Bildquelle | null): Verfahrensvorschlag | null {
  if (!bild) return null;
  const { b, h } = bildmasse(bild);
  const k = Math.min(1, VORSCHLAGSMASS / Math.max(b, h));
  const { data, width, height } = bildpunkte(bild, {
    b: Math.max(1, Math.round(b * k)),
    h: Math.max(1, Math.round(h * k)),
  });
  return vorschlag(data, width, height);
}
