import { begrenzt } from '../begrenzt.ts';
import type { Clip, Projekt } from '../projekt/typen.ts';
import { clipDauer } from '../tempo/dauer.ts';
import { satzRechnen } from '../text/satz.ts';
import { textStilNormal } from '../text/stil.ts';
import { zeitachseMit } from '../zeitachse/sequenzen.ts';
import { gebrauchteClips } from './filmclips.ts';
import { VERDECKT } from './sichereflaeche.ts';
import { TEXT_RAND } from './sichererrand.ts';
import { huelle, titelumriss } from './umriss.ts';

/** Whether the texts of an upright film can be read on a phone. */

/** What a text covers: its middle and its size, in shares of the frame. */
export interface Textkasten {
  id: string;
  text: string;
  x: number;
  y: number;
  b: number;
  h: number;
}

const LAGE_TEXTE = {
  draussen: 'liegt vollständig außerhalb des Hochformats und ist gar nicht zu sehen',
  angeschnitten: 'ragt über den Bildrand hinaus und wird abgeschnitten',
  randnah: 'liegt im Randbereich — auf dem Telefon verdecken ihn dort oft die Bedienelemente',
};

export interface Textbefund {
  id: string;
  lage: keyof typeof LAGE_TEXTE;
  text: string;
  /** A place and a width at which it would be safe; null when there is none that is better. */
  vorschlag: Pick<Textkasten, 'x' | 'y' | 'b'> | null;
}

type Raender = Record<'links' | 'rechts' | 'oben' | 'unten', number>;
/** Shares of the frame that text keeps free. */
const RAND: Raender = { links: TEXT_RAND, ...VERDECKT };
const KEINER: Raender = { links: 0, rechts: 0, oben: 0, unten: 0 };

/** By which a text may pass a border without counting. */
const LAGE_TOLERANZ = 0.0001;
/** Mean width of a letter as a share of the font size: close enough, and known without the font. */
const ZEICHENBREITE = 0.5;

/** Where a title stands in the middle of its time, wherever its text or its clip was moved to. */
export function textKasten(clip: Clip, breite: number, hoehe: number): Textkasten {
  const stil = textStilNormal(clip.text ?? {});
  const messen = (text: string, groesse: number) => text.length * groesse * ZEICHENBREITE;
  const { links, oben, gesamtB, gesamtH } = satzRechnen(messen, stil, breite, hoehe);
  const eigen = {
    x: links - stil.x * breite,
    y: oben - stil.y * hoehe,
    b: gesamtB,
    h: gesamtH,
    drehung: 0,
  };
  const { x, y, b, h } = huelle(titelumriss(clip, clipDauer(clip) / 2, { b: breite, h: hoehe }, eigen));
  return {
    id: clip.id,
    text: stil.content,
    x: (x + b / 2) / breite,
    y: (y + h / 2) / hoehe,
    b: b / breite,
    h: h / hoehe,
  };
}

function textLage({ x, y, b, h }: Textkasten): Textbefund['lage'] | 'drin' {
  const [links, rechts, oben, unten] = [x - b / 2, x + b / 2, y - h / 2, y + h / 2];
  const ragt = (rand: Raender) =>
    links < rand.links - LAGE_TOLERANZ ||
    rechts > 1 - rand.rechts + LAGE_TOLERANZ ||
    oben < rand.oben - LAGE_TOLERANZ ||
    unten > 1 - rand.unten + LAGE_TOLERANZ;
  if (rechts <= 0 || links >= 1 || unten <= 0 || oben >= 1) return 'draussen';
  if (ragt(KEINER)) return 'angeschnitten';
  return ragt(RAND) ? 'randnah' : 'drin';
}

const vierStellen = (wert: number) => Math.round(wert * 10_000) / 10_000;

function textVorschlag({ x, y, b, h }: Textkasten): Textbefund['vorschlag'] {
  const breite = Math.min(b, 1 - RAND.links - RAND.rechts);
  const unten = 1 - RAND.unten - h / 2;
  const neu = {
    x: begrenzt(x, RAND.links + breite / 2, 1 - RAND.rechts - breite / 2),
    y: Math.min(unten, Math.max(RAND.oben + h / 2, y)),
    b: breite,
  };
  if (Math.abs(neu.x - x) + Math.abs(neu.y - y) + Math.abs(neu.b - b) < 0.000001) return null;
  return { x: vierStellen(neu.x), y: vierStellen(neu.y), b: vierStellen(neu.b) };
}

/** The texts that don't stand safely in an upright frame. */
export function textLagenPruefen(kaesten: readonly Textkasten[]): Textbefund[] {
  return kaesten.flatMap((kasten) => {
    const lage = textLage(kasten);
    if (lage === 'drin') return [];
    const wer = kasten.text ? `„${kasten.text.slice(0, 40)}" ` : 'Ein Text ';
    return [{ id: kasten.id, lage, text: wer + LAGE_TEXTE[lage], vorschlag: textVorschlag(kasten) }];
  });
}

/** The same for the texts that a timeline of the project shows; the open one without an id. */
export function textSicherheitPruefen(
  projekt: Projekt,
  seqId?: string,
  { width, height } = projekt.settings,
): Textbefund[] {
  const zeitachse = seqId ? zeitachseMit(projekt, seqId) : projekt;
  const clips = zeitachse ? gebrauchteClips({ ...zeitachse, assets: projekt.assets }) : [];
  const texte = clips.filter(({ text }) => text);
  return textLagenPruefen(texte.map((clip) => textKasten(clip, width, height)));
}

/** All findings in one sentence; empty without any. */
export function textWarnung([erster, ...weitere]: readonly Textbefund[]): string {
  if (!erster) return '';
  return weitere.length
    ? `${weitere.length + 1} Texte stehen nicht sicher im Bild — der erste: ${erster.text}`
    : `Ein Text steht nicht sicher im Bild: ${erster.text}`;
}
