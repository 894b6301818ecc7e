import { hexFarbe } from '../anzeige/werte.ts';
import { type Farbe, farbeAusHex, hexZiffern, jeKanal, luma } from '../farbe/farbe.ts';
import type { TextStil } from '../projekt/stile.ts';

/** What keeps a title apart from the video behind it, and how well. */
export interface Lesbarkeitsbefund {
  /** Contrast ratio, from 1 to 21. */
  wert: number;
  traeger: 'balken' | 'kontur' | 'nichts';
}

/** Least opacity with which a bar carries a title, and least width of an outline as a share of the font size. */
const TRAGENDER_BALKEN = 0.5;
const TRAGENDE_KONTUR = 0.06;
/** Least contrast of large text, as WCAG asks for it. */
const GENUG_KONTRAST = 3;

/** A colour such as "#fff" or "ffffff"; null for any other notation. */
function lesen(text: string): Farbe | null {
  const ziffern = /^#?([\da-f]{3}|[\da-f]{6})$/i.exec(text.trim())?.[1];
  return ziffern ? farbeAusHex(hexFarbe(`#${ziffern}`)) : null;
}

const relativeLuminanz = (farbe: Farbe): number =>
  luma(jeKanal(farbe, (wert) => (wert <= 0.03928 ? wert / 12.92 : ((wert + 0.055) / 1.055) ** 2.4)));

/** Contrast ratio of two colours as WCAG defines it; 1 for a colour that isn't written in hexadecimal. */
export function kontrast(a: string, b: string): number {
  const [eine, andere] = [lesen(a), lesen(b)];
  if (!eine || !andere) return 1;
  const werte = [relativeLuminanz(eine), relativeLuminanz(andere)];
  return (Math.max(...werte) + 0.05) / (Math.min(...werte) + 0.05);
}

/** The colour that `a` gives with opacity `anteil` over `b`. */
export function farbMischen(a: string, b: string, anteil: number): string {
  const [oben, unten] = [lesen(a), lesen(b)];
  if (!oben || !unten) return a;
  return `#${hexZiffern(jeKanal(oben, (wert, k) => wert * anteil + unten[k]! * (1 - anteil)))}`;
}

/** A colour in hexadecimal, and its opacity: outlines are often half transparent. */
function farbeMitDeckkraft(farbe: string): [farbe: string, deckkraft: number] {
  if (!/^\s*rgb/i.test(farbe)) return [farbe, 1];
  const deckkraft = /^\s*rgba\([^,]+,[^,]+,[^,]+,\s*([\d.]+)/i.exec(farbe)?.[1];
  return [hexFarbe(farbe), Number(deckkraft ?? 1)];
}

/** Whether a title can be read over any video: the worse of a white and a black picture behind it counts. */
export function lesbarkeit(stil: Partial<TextStil>): Lesbarkeitsbefund {
  const [farbe] = farbeMitDeckkraft(stil.color ?? '');
  const schlechtester = (aufWeiss: string, aufSchwarz: string) =>
    Math.min(kontrast(farbe, aufWeiss), kontrast(farbe, aufSchwarz));

  const deckkraft = stil.boxOpacity ?? 0;
  if (stil.box && deckkraft >= TRAGENDER_BALKEN) {
    const balken = (grund: string) => farbMischen(stil.boxColor ?? '#000000', grund, deckkraft);
    return { wert: schlechtester(balken('#ffffff'), balken('#000000')), traeger: 'balken' };
  }
  if ((stil.outlineWidth ?? 0) / Math.max(1, stil.size || 64) >= TRAGENDE_KONTUR) {
    const kontur = farbeMitDeckkraft(stil.outlineColor ?? '#000000');
    const rand = (grund: string) => farbMischen(kontur[0], grund, kontur[1]);
    return { wert: schlechtester(rand('#ffffff'), rand('#000000')), traeger: 'kontur' };
  }
  return { wert: schlechtester('#ffffff', '#000000'), traeger: 'nichts' };
}

/** Whether that is enough over any video. */
export const gutLesbar = ({ wert, traeger }: Lesbarkeitsbefund): boolean =>
  wert >= GENUG_KONTRAST && traeger !== 'nichts';

/** The verdict on a title's legibility in one sentence. */
export function lesbarkeitText({ wert, traeger }: Lesbarkeitsbefund): string {
  if (traeger === 'nichts')
    return wert >= 2.2
      ? 'Auf ruhigem Material lesbar, auf unruhigem nicht sicher.'
      : 'Ohne Balken oder Kontur geht der Text auf hellem Video unter.';
  const name = traeger === 'balken' ? 'Balken' : 'Kontur';
  if (wert < GENUG_KONTRAST) return `Schlecht lesbar – Text und ${name} sind einander zu ähnlich.`;
  return traeger === 'balken'
    ? 'Gut lesbar – der Balken trägt den Text.'
    : 'Gut lesbar – die Kontur trennt den Text vom Video.';
}
