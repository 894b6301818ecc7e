import { prozentText } from '../anzeige/werte.ts';
import { randfarbe } from './einfarbig.ts';
import type { MaskenAlpha } from './maske.ts';

/** How well a mask separates a picture's subject from the rest. */
export interface Maskenurteil {
  /** Share of the picture that stays, and the share that is half transparent. */
  anteil: number;
  saum: number;
  gut: boolean;
  text: string;
}

const NICHT_DAFUER = 'Für dieses Bild greift das gewählte Verfahren nicht – ein anderes probieren.';

/** Judges a mask before a clip gets it. */
export function beurteilen({ alpha }: MaskenAlpha): Maskenurteil {
  let [bleibt, halb] = [0, 0];
  for (const wert of alpha) {
    if (wert > 200) bleibt++;
    else if (wert > 24) halb++;
  }
  const anteil = bleibt / alpha.length;
  const saum = halb / alpha.length;
  const urteil = (gut: boolean, text: string) => ({ anteil, saum, gut, text });
  if (saum > 0.3)
    return urteil(
      false,
      'Die Kante ist auf großer Fläche halbdurchsichtig. Das sieht meist unsauber aus – Toleranz oder Kante nachstellen.',
    );
  if (anteil > 0.97) return urteil(false, `Fast nichts wurde entfernt. ${NICHT_DAFUER}`);
  if (anteil < 0.01) return urteil(false, `Fast alles wurde entfernt. ${NICHT_DAFUER}`);
  return urteil(true, `Freistellung bereit – ${prozentText(anteil)} des Bildes bleiben stehen.`);
}

/** The method that suits a picture, where that can be told without a model, and the reason. */
export interface Verfahrensvorschlag {
  verfahren: 'einfarbig' | null;
  grund: string;
  /** How much the colour varies along the picture's edges. */
  streuung: number;
}

/** Looks along the edges of a picture (RGBA) whether its background has one colour. */
export function vorschlag(pixel: Uint8ClampedArray, breite: number, hoehe: number): Verfahrensvorschlag {
  const { r, g, bl, streuung } = randfarbe(pixel, breite, hoehe);
  if (streuung >= 0.035)
    return {
      verfahren: null,
      grund:
        'Der Hintergrund ist nicht gleichmäßig. Wähle selbst: „Person" für Menschen, „Produkt oder Gegenstand" für alles andere.',
      streuung,
    };
  const farbe = (r + g + bl) / 3 > 200 ? 'weiß' : 'gleichfarbig';
  return {
    verfahren: 'einfarbig',
    grund: `Der Rand ist überall nahezu ${farbe} – ein einfarbiger Hintergrund. Das geht sofort und ohne Modell.`,
    streuung,
  };
}
