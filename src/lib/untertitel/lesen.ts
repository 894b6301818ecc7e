import type { Untertitelzeile } from '../projekt/typen.ts';

/**
 * These look at no character twice, however long a line is: with a broken or hostile file the window would stand still.
 */
const ZEITSTEMPEL = /(?<!\d)(?:(\d{1,4}):)?(\d{1,4}):(\d{1,4})[,.](\d{1,3})/;
/** "<i>", "</font>", "<c.gelb>" or "<00:01.500>", but not the "<" of "5 < 6". */
const AUSZEICHNUNG = /<\/?[a-z][^<>]*>|<[\d:.]+>/gi;
/** A sign that nobody sees. Behind "<" it says that no mark follows, but something that is said. */
export const KEINE_MARKE = '\u2060';
/** What other subtitle formats leave behind: "{\an8}" puts a line at the top. */
const STEUERZEICHEN = /\{\\[^{}]*\}/g;

/** Seconds of a time stamp of a subtitle file; text around it doesn't matter, text without one reads as 0. */
export function zeitstempelLesen(text: string): number {
  const treffer = ZEITSTEMPEL.exec(text);
  if (!treffer) return 0;
  const [, stunden = 0, minuten, sekunden, bruch = ''] = treffer;
  const ganze = Number(stunden) * 3600 + Number(minuten) * 60 + Number(sekunden);
  return (ganze * 1000 + Number(bruch.padEnd(3, '0'))) / 1000;
}

/** A time line begins with a time; an arrow in what is said does not make one. */
const ZEITZEILE = /^[\s\d:.,]*-->/;

const istNummer = (zeile: string | undefined) => /^\s*\d+\s*$/.test(zeile ?? '');

/**
 * The lines that are said between two time lines. In WebVTT a blank line ends them. In SRT files text goes on behind one,
 * up to the next cue, which may be damaged.
 */
function gesprochen(zeilen: readonly string[], istVtt: boolean): readonly string[] {
  const ende = zeilen.findIndex((zeile, i) => {
    if (zeile !== '') return false;
    return istVtt || zeilen.slice(i + 1, i + 3).some((naechste) => ZEITSTEMPEL.test(naechste));
  });
  return ende < 0 ? zeilen : zeilen.slice(0, ende);
}

/** The cues of an SRT or WebVTT file, by time. Headers, notes, names of cues and damaged cues are left out. */
export function untertitelLesen(text: string): Untertitelzeile[] {
  const istVtt = /^\uFEFF?WEBVTT/.test(text);
  const zeilen = text.replaceAll('\r', '').split('\n');
  const zeitzeilen = zeilen.flatMap((zeile, i) => (ZEITZEILE.test(zeile) ? [i] : []));
  return zeitzeilen
    .map((i, nr) => {
      const [start, ende] = zeilen[i]!.split('-->').map(zeitstempelLesen);
      const naechste = zeitzeilen[nr + 1] ?? zeilen.length;
      // A bare number right above a time is that of its cue, unless nothing else was said before it.
      const bis = nr + 1 < zeitzeilen.length && istNummer(zeilen[naechste - 1]) ? naechste - 1 : naechste;
      const gesagt = klartext(gesprochen(zeilen.slice(i + 1, bis), istVtt));
      const worte = gesagt || klartext(gesprochen(zeilen.slice(i + 1, naechste), istVtt));
      return { start: start ?? 0, ende: ende ?? 0, text: istVtt ? ohneZeichenkuerzel(worte) : worte };
    })
    .filter((zeile) => zeile.ende > zeile.start && zeile.text)
    .sort((a, b) => a.start - b.start);
}

/** No frame holds more characters; a broken file may give one cue all that follows, and drawing it would take minutes. */
const LAENGSTER_TEXT = 2000;

const ZEICHEN: Record<string, string> = {
  amp: '&',
  lt: '<',
  gt: '>',
  quot: '"',
  apos: "'",
  nbsp: '\u00A0',
  lrm: '\u200E',
  rlm: '\u200F',
};

/** WebVTT writes some characters as web pages do: "&amp;" is "&". */
function ohneZeichenkuerzel(text: string): string {
  return text.replace(/&(?:(\w+)|#(\d{1,6})|#x([\da-f]{1,5}));/gi, (kuerzel, name, dezimal, hex) => {
    if (name) return ZEICHEN[name] ?? kuerzel;
    return String.fromCodePoint(dezimal ? Number(dezimal) : Number.parseInt(hex, 16));
  });
}

/** Lines without what isn't said. */
function klartext(zeilen: readonly string[]): string {
  return zeilen
    .filter((zeile) => zeile.trim())
    .join('\n')
    .replace(AUSZEICHNUNG, '')
    .replace(STEUERZEICHEN, '')
    .replaceAll(KEINE_MARKE, '')
    .trim()
    .slice(0, LAENGSTER_TEXT);
}
