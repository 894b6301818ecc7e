import { prozentText } from '../anzeige/werte.ts';
import { BELICHTUNG_ANTEIL, type Bildguete, UNSCHARF_UNTER } from '../regie/bildguete.ts';

/** Whether the picture of an excerpt is good enough for a short, and what shows. */

type Fokus = 'person' | 'text' | 'produkt' | 'nichts';

interface Bildfrage {
  frage: string;
  deutsch: string;
  art: 'gut' | 'neutral' | 'schlecht';
  fokus: Fokus;
}
const frage = (frage: string, deutsch: string, art: Bildfrage['art'], fokus: Fokus): Bildfrage => ({
  frage,
  deutsch,
  art,
  fokus,
});

export const BILD_FRAGEN: readonly Bildfrage[] = [
  frage('a person talking to the camera', 'jemand spricht in die Kamera', 'gut', 'person'),
  frage("a close-up of a person's face", 'ein Gesicht in Nahaufnahme', 'gut', 'person'),
  frage('two people in conversation', 'zwei Menschen im Gespräch', 'gut', 'person'),
  frage('a slide with text or a chart', 'eine Folie mit Text oder Diagramm', 'gut', 'text'),
  frage('a product held in a hand', 'ein Produkt in der Hand', 'gut', 'produkt'),
  frage('a close-up of an object on a table', 'ein Gegenstand in Nahaufnahme', 'gut', 'produkt'),
  frage('hands demonstrating how something works', 'Hände führen etwas vor', 'gut', 'produkt'),
  frage('a product on a plain background', 'ein Produkt vor schlichtem Hintergrund', 'neutral', 'produkt'),
  frage('an outdoor scene or landscape', 'eine Außenaufnahme', 'neutral', 'nichts'),
  frage('an empty room with nobody in it', 'ein leerer Raum', 'schlecht', 'nichts'),
  frage('a black or blank screen', 'ein schwarzes oder leeres Bild', 'schlecht', 'nichts'),
  frage('a blurry out-of-focus image', 'ein verwackeltes, unscharfes Bild', 'schlecht', 'nichts'),
];

export const BILD_ABZUG = { schaerfe: 25, belichtung: 20, unruhe: 25, starr: 10, erkannt: 0 };
export const BILD_GENUG = 55;
/** What the model must say for a picture to be recognised, and how far ahead of the next answer. */
export const ERKANNT_SICHER = 0.22;
export const ERKANNT_ABSTAND = 0.06;
/** Above this the shot changes within the excerpt, below the other one nothing moves. */
export const UNRUHE_ZU_VIEL = 0.5;
export const UNRUHE_STARR = 0.01;

export interface Bildabzug {
  art: keyof typeof BILD_ABZUG;
  punkte: number;
  text: string;
}

export interface Bildurteil {
  /** 0 to 100. */
  punkte: number;
  abzuege: Bildabzug[];
  /** 0 to 1. */
  unruhe: number;
  gesehen: string;
  mitModell: boolean;
  /** The model gave no clear answer. */
  unsicher: boolean;
  gesehenJeBild: string[];
  /** It goes from one thing to another, as somebody does who shows something. */
  fokuswechsel: boolean;
  text: string;
}

/** Asks the picture model: a score for each question, picture by picture. */
export type Erkenner = (fragen: readonly string[]) => Promise<readonly (readonly number[])[]>;

/** How much brightness jumps from one picture to the next. */
export function unruheVon(helligkeiten: readonly number[]): number {
  if (helligkeiten.length < 2) return 0;
  const spruenge = helligkeiten.slice(1).map((wert, i) => Math.abs(wert - helligkeiten[i]!));
  return Math.min(1, (4 * spruenge.reduce((summe, sprung) => summe + sprung, 0)) / spruenge.length);
}

/** The clear answer among scores; null when there is none. */
function erkannt(noten: readonly number[]): Bildfrage | null {
  const [beste = 0, zweite = 0] = noten.toSorted((a, b) => b - a);
  return beste >= ERKANNT_SICHER && beste - zweite >= ERKANNT_ABSTAND
    ? BILD_FRAGEN[noten.indexOf(beste)]!
    : null;
}

function messabzuege(
  messungen: readonly Bildguete[],
  unruhe: number,
  bilder: number,
  bewegt: boolean,
): Bildabzug[] {
  const abzuege: Bildabzug[] = [];
  const abziehen = (art: Bildabzug['art'], text: string) =>
    abzuege.push({ art, punkte: BILD_ABZUG[art], text });
  const hoechster = (feld: keyof Bildguete) => Math.max(...messungen.map((bild) => bild[feld]));
  if (messungen.length) {
    const [schaerfe, hell, dunkel] = [
      hoechster('schaerfe'),
      hoechster('ausgebrannt'),
      hoechster('abgesoffen'),
    ];
    if (schaerfe < UNSCHARF_UNTER)
      abziehen('schaerfe', `Das Bild ist durchgehend unscharf (${schaerfe.toFixed(2)} von 1).`);
    if (Math.max(hell, dunkel) > BELICHTUNG_ANTEIL)
      abziehen(
        'belichtung',
        `${prozentText(Math.max(hell, dunkel))} des Bildes sind ${hell > dunkel ? 'ausgebrannt' : 'abgesoffen'}.`,
      );
  }
  if (unruhe > UNRUHE_ZU_VIEL) abziehen('unruhe', 'Mitten in der Stelle wechselt die Einstellung.');
  else if (bilder >= 3 && unruhe < UNRUHE_STARR && !bewegt)
    abziehen('starr', 'Das Bild steht still — ein Standbild oder eine Folie.');
  return abzuege;
}

/** Judges an excerpt by pictures from it; where the model can't be asked, by what was measured. */
export async function bildStelle(
  messungen: readonly (Bildguete | null)[],
  helligkeiten: readonly number[],
  erkennen?: Erkenner | null,
  /** Something moves in the pictures, though the light may stay the same. */
  bewegt = false,
): Promise<Bildurteil> {
  const unruhe = unruheVon(helligkeiten);
  const gemessen = messungen.filter((bild) => bild !== null);
  let abzuege = messabzuege(gemessen, unruhe, helligkeiten.length, bewegt);

  const antwort = (await erkennen?.(BILD_FRAGEN.map((eine) => eine.frage)).catch(() => [])) ?? [];
  const noten = antwort.every(({ length }) => length === BILD_FRAGEN.length) ? antwort : [];
  const mitModell = noten.length > 0;
  const jeBild = noten.map(erkannt);
  const foki = new Set(jeBild.flatMap((bild) => (bild && bild.fokus !== 'nichts' ? bild.fokus : [])));
  const fokuswechsel = foki.size > 1;
  const insgesamt = mitModell
    ? erkannt(BILD_FRAGEN.map((_, i) => Math.max(...noten.map((bild) => bild[i]!))))
    : null;

  const vorfuehrung = 'Im Bild wechselt der Blick — das sieht nach einer Vorführung aus';
  const unruhig = abzuege.some(({ art }) => art === 'unruhe');
  if (fokuswechsel && unruhig)
    abzuege = [
      ...abzuege.filter(({ art }) => art !== 'unruhe'),
      { art: 'unruhe', punkte: 0, text: `${vorfuehrung}, nicht nach einem Schnittfehler.` },
    ];
  const saetze = abzuege.filter(({ punkte }) => punkte > 0).map(({ text }) => text);
  if (fokuswechsel) saetze.push(abzuege.find(({ punkte }) => punkte === 0)?.text ?? `${vorfuehrung}.`);
  const gut = () => {
    if (!mitModell) return 'Brauchbares Bild.';
    return insgesamt
      ? `Brauchbares Bild — ${insgesamt.deutsch}.`
      : 'Brauchbares Bild — was darauf zu sehen ist, konnte das Bildmodell nicht sicher sagen.';
  };
  return {
    punkte: Math.max(0, 100 - abzuege.reduce((summe, { punkte }) => summe + punkte, 0)),
    abzuege,
    unruhe,
    gesehen: insgesamt?.deutsch ?? '',
    mitModell,
    unsicher: mitModell && !insgesamt,
    gesehenJeBild: jeBild.map((bild) => bild?.deutsch ?? 'nicht sicher zu erkennen'),
    fokuswechsel,
    text: saetze.join(' ') || gut(),
  };
}
