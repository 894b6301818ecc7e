import type { Zeitraum } from '../projekt/plantypen.ts';
import type { Wortzeit } from '../projekt/typen.ts';
import type { Zeitbezug } from '../sekunden.ts';
import { umbrechen, ZEILE_MAX_ZEICHEN } from '../untertitel/zeilen.ts';

/** A word or a line of recognised speech; unless something else is said, where it lies in its file. */
export interface Sprachzeile<A extends Zeitbezug = 'datei'> extends Wortzeit<A> {
  /** Code of the language in which it was heard, at a line. */
  sprache?: string;
}

const SATZENDE = /[.!?…]$/;
/** Silence that ends a line of subtitles. */
const ZEILENPAUSE = 0.6;
/** Seconds by which a line's share may miss the end of what is said at once. */
const WORTLAENGE = 0.3;
/** Seconds that it takes at least to say something. */
export const kuerzesteDauer = (text: string): number => 0.03 * text.length;

const einzeilig = (text: string) => text.replace(/\s+/g, ' ').trim();

/** Joins what a recogniser has parted within a sentence. */
export function zeilenVerbinden<A extends Zeitbezug>(
  woerter: readonly Sprachzeile<A>[],
  pause = ZEILENPAUSE,
): Sprachzeile<A>[] {
  const saetze: Sprachzeile<A>[][] = [];
  let offen = false;
  woerter.forEach((wort, i) => {
    if (!offen) saetze.push([]);
    saetze.at(-1)!.push(wort);
    const danach = woerter[i + 1];
    offen = !SATZENDE.test(wort.text.trim()) && danach !== undefined && danach.von - wort.bis < pause;
  });
  return saetze
    .map((satz) => ({
      ...satz[0]!,
      bis: satz.at(-1)!.bis,
      text: einzeilig(satz.map(({ text }) => text).join(' ')).replace(/ +([.,!?;:…])/g, '$1'),
    }))
    .filter(({ text }) => text);
}

/** Notes about sounds, and the credits that models invent in silence. */
export function istNichtGesprochen(text: string): boolean {
  const kern = text.trim();
  return /^[[(*♪].*[\])*♪]$/s.test(kern) || /^(untertitel|subtitles) (von|by|im auftrag)/i.test(kern);
}

const normalform = (text: string) => einzeilig(text.toLowerCase().replace(/[^\p{L}\p{N}\s]/gu, ''));

/** Without the lines that a model says twice, by time. */
export function ohneWiederholung<A extends Zeitbezug, Z extends Sprachzeile<A>>(zeilen: readonly Z[]): Z[] {
  const behalten: { zeile: Z; form: string }[] = [];
  for (const zeile of zeilen.toSorted((a, b) => a.von - b.von)) {
    const form = normalform(zeile.text);
    const doppelt = behalten.slice(-3).some(({ zeile: alte, form: alteForm }) => {
      if (alteForm === form && zeile.von - alte.bis < 3) return true;
      const gemeinsam = Math.min(alte.bis, zeile.bis) - Math.max(alte.von, zeile.von);
      const kuerzere = Math.min(alte.bis - alte.von, zeile.bis - zeile.von);
      return gemeinsam > kuerzere / 2 && (alteForm.includes(form) || form.includes(alteForm));
    });
    if (form && !doppelt) behalten.push({ zeile, form });
  }
  return behalten.map(({ zeile }) => zeile);
}

/** The lines of a text: a sentence that fills a good part of one ends it. */
function textzeilen(text: string, maxZeichen: number): string[] {
  const teile: { text: string }[][] = [[]];
  let laenge = 0;
  for (const wort of text.split(' ')) {
    teile.at(-1)!.push({ text: wort });
    laenge += wort.length + 1;
    if (!SATZENDE.test(wort) || laenge <= 0.4 * maxZeichen) continue;
    teile.push([]);
    laenge = 0;
  }
  return teile
    .flatMap((worte) => umbrechen(worte, maxZeichen))
    .map((worte) => worte.map((wort) => wort.text).join(' '));
}

/** When so much of what is said in a stretch is over: where a share ends, and where the next one begins behind a silence. */
function sprechzeiten<A extends Zeitbezug>(
  { von, bis }: Zeitraum<A>,
  stimme: readonly Zeitraum<A>[],
  text: string,
) {
  const dauer = (stellen: readonly Zeitraum<A>[]) =>
    stellen.reduce((summe, stelle) => summe + stelle.bis - stelle.von, 0);
  const darin = stimme
    .filter((stelle) => stelle.von < bis && stelle.bis > von)
    .map((stelle) => ({ von: Math.max(von, stelle.von), bis: Math.min(bis, stelle.bis) }));
  // Whoever speaks far from the microphone is heard by the recogniser alone; what is loud there is the next one's word.
  const stellen = dauer(darin) >= kuerzesteDauer(text) ? darin : [{ von, bis }];
  const gesamt = dauer(stellen);
  return (anteil: number): { ende: number; anfang: number } => {
    let rest = anteil * gesamt;
    for (const [i, stelle] of stellen.entries()) {
      const laenge = stelle.bis - stelle.von;
      if (rest < laenge - WORTLAENGE) return { ende: stelle.von + rest, anfang: stelle.von + rest };
      if (rest < laenge + WORTLAENGE) return { ende: stelle.bis, anfang: stellen[i + 1]?.von ?? stelle.bis };
      rest -= laenge;
    }
    return { ende: bis, anfang: bis };
  };
}

/**
 * Cues that fit: long ones are split, and their time is shared by length. No line begins in a silence if it is known where
 * somebody speaks.
 */
export function zusammenfassen<A extends Zeitbezug>(
  zeilen: readonly Sprachzeile<A>[],
  maxZeichen: number = ZEILE_MAX_ZEICHEN,
  laengste = 4.5,
  stimme: readonly Zeitraum<A>[] = [],
): Sprachzeile<A>[] {
  const passend = zeilen.flatMap(({ von, bis, text: roh, ...rest }) => {
    const text = einzeilig(roh);
    const dauer = Math.max(0.5, bis - von);
    if (!text) return [];
    if (text.length <= maxZeichen && dauer <= laengste) return [{ ...rest, von, bis, text }];
    const teile = textzeilen(text, maxZeichen);
    const zeichen = teile.reduce((summe, teil) => summe + teil.length, 0);
    const bei = sprechzeiten({ von, bis: von + dauer }, stimme, text);
    let gesagt = 0;
    let start: number = von;
    return teile.map((teil) => {
      const anfang = start;
      gesagt += teil.length;
      const grenze = gesagt < zeichen ? bei(gesagt / zeichen) : { ende: von + dauer, anfang: 0 };
      const ende = Math.max(grenze.ende, anfang + 0.5);
      start = Math.max(grenze.anfang, ende);
      return { ...rest, von: anfang, bis: ende, text: teil };
    });
  });
  passend.sort((a, b) => a.von - b.von);
  return passend.map((zeile, i) => {
    const danach = passend[i + 1];
    if (!danach || danach.von >= zeile.bis) return zeile;
    return { ...zeile, bis: Math.max(zeile.von + 0.3, danach.von - 0.02) };
  });
}
