import type { Untertitelzeile } from '../projekt/typen.ts';

/**
 * These look at no character twice, however long a line is: with a broken or hostile file the window would stand still.
 */
const ZEITSTEMPEL = /(?<!\d)(?:(\d{1,4}):)?(\d{1,4}):(\d{1,4})[,.](\d{1,3})/;
/** "<i>", "</font>", "<c.gelb>" or "<00:01.500>", but not the "<" of "5 < 6". */
const AUSZEICHNUNG = /<\/?[a-z][^<>]*>|<[\d:.]+>/gi;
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

/**
 * The cues of an SRT or WebVTT file, by time. Text is what stands between a time line and the next blank
 * line; headers, notes and the names of cues stand elsewhere. Damaged cues are left out.
 */
export function untertitelLesen(text: string): Untertitelzeile[] {
  const entziffern = /^\uFEFF?WEBVTT/.test(text) ? ohneZeichenkuerzel : (zeile: string) => zeile;
  const bloecke: { zeit: string; zeilen: string[] }[] = [];
  let offen: string[] | undefined;
  for (const zeile of text.replaceAll('\r', '').split('\n')) {
    if (zeile.includes('-->')) {
      offen = [];
      bloecke.push({ zeit: zeile, zeilen: offen });
    } else if (zeile === '') {
      offen = undefined;
    } else {
      offen?.push(zeile);
    }
  }

  return bloecke
    .map(({ zeit, zeilen }) => {
      const [start, ende] = zeit.split('-->').map(zeitstempelLesen);
      return { start: start ?? 0, ende: ende ?? 0, text: entziffern(klartext(zeilen)) };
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

/** A bare number under other text is that of the next cue, whose blank line is missing; alone it is what is said. */
function klartext(zeilen: string[]): string {
  const gefuellt = zeilen.filter((zeile) => zeile.trim());
  const ohneNummern = gefuellt.filter((zeile) => !/^\s*\d+\s*$/.test(zeile));
  return (ohneNummern.length ? ohneNummern : gefuellt)
    .join('\n')
    .replace(AUSZEICHNUNG, '')
    .replace(STEUERZEICHEN, '')
    .trim()
    .slice(0, LAENGSTER_TEXT);
}
