import { istDatensatz } from '../datensatz.ts';
import type { Wortschatzeintrag } from '../projekt/typen.ts';
import { normal } from './klang.ts';

/** Shorter words sound like too many others. */
export const KURZ_UNTER = 4;

/** Names that every vocabulary begins with. */
export const WORTSCHATZ_START: readonly Wortschatzeintrag[] = [
  { wort: 'Murovin', auch: ['Muro Win', 'Mauer Wein', 'Muro Vin', 'Murowin'], zusammen: true },
  { wort: 'Holzstift', auch: ['Rollstift'] },
  { wort: 'Velmo', auch: ['Welmo', 'Wellmo'], zusammen: true },
];

/** Whether a value from outside is an entry. */
export const istEintrag = (wert: unknown): wert is Wortschatzeintrag =>
  istDatensatz(wert) &&
  typeof wert.wort === 'string' &&
  (wert.auch === undefined ||
    (Array.isArray(wert.auch) && wert.auch.every((eines) => typeof eines === 'string')));

/** The user's names with a new one; `gehoert` are its mishearings with commas between them. */
export function wortAufnehmen(
  eigene: readonly Wortschatzeintrag[],
  wort: string,
  gehoert: string,
): Wortschatzeintrag[] {
  const auch = gehoert.split(',').flatMap((eines) => eines.trim() || []);
  const neu: Wortschatzeintrag = { wort: wort.trim(), ...(auch.length > 0 && { auch }), zusammen: true };
  return [...eigene.filter((alter) => alter.wort !== neu.wort), neu];
}

/** The user's names, and the built-in ones that he has not written himself. */
export function wortschatzMischen(eigene: readonly Wortschatzeintrag[]): Wortschatzeintrag[] {
  const lang = eigene.filter(({ wort }) => wort.trim().length >= KURZ_UNTER);
  const bekannt = new Set(lang.map(({ wort }) => normal(wort)));
  return [...lang, ...WORTSCHATZ_START.filter(({ wort }) => !bekannt.has(normal(wort)))];
}
