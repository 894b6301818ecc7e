/** Width of a text in the font that the caller draws with, at a font size. */
export type Messer = (text: string, groesse: number) => number;

/** The lines as they were typed. */
export const textzeilen = (text: string): string[] => text.split(/\r\n|\r|\n/);

/** Lines of a text that are at most `breite` wide. They break at blanks only; a longer word stands alone. */
export function umbrechen(messen: (text: string) => number, text: string, breite: number): string[] {
  return textzeilen(text).flatMap((absatz) => {
    const zeilen: string[] = [];
    let zeile: string | null = null;
    for (const wort of absatz.split(' ')) {
      const laenger: string = zeile === null ? wort : `${zeile} ${wort}`;
      if (zeile && messen(laenger) > breite) {
        zeilen.push(zeile);
        zeile = wort;
      } else zeile = laenger;
    }
    return [...zeilen, zeile ?? ''];
  });
}

/** Width of the widest line, at least 1. */
export const breitesteZeile = (messen: (text: string) => number, zeilen: readonly string[]): number =>
  Math.max(1, ...zeilen.map(messen));
