/** How scripts other than ours are written. */

export type Schreibrichtung = 'ltr' | 'rtl';

const NACH_LINKS =
  /^\P{L}*[\p{Script=Hebrew}\p{Script=Arabic}\p{Script=Syriac}\p{Script=Thaana}\p{Script=Nko}]/u;
const VERBUNDEN = /[\p{Script=Arabic}\p{Script=Syriac}\p{Script=Nko}\p{Script=Mongolian}]/u;

/** From where a line is read: its first letter tells. */
export const schreibrichtung = (zeile: string): Schreibrichtung => (NACH_LINKS.test(zeile) ? 'rtl' : 'ltr');

/** Whether the letters of a text are joined. */
export const istVerbunden = (text: string): boolean => VERBUNDEN.test(text);
