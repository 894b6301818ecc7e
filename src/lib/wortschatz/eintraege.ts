import { istDatensatz } from '../datensatz.ts';
import type { Wortschatzeintrag } from '../projekt/typen.ts';
import { normal } from './klang.ts';

/** Shorter words sound like too many others. They are only put right where they were heard as the user has written down. */
export const KURZ_UNTER = 4;
/** Letters of the shortest name. */
const KUERZESTER = 3;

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

/** A name as the user types it; `gehoert` are its mishearings with commas between them. */
export function alsEintrag(wort: string, gehoert: string): Wortschatzeintrag {
  const auch = gehoert.split(',').flatMap((eines) => eines.trim() || []);
  return { wort: wort.trim(), ...(auch.length > 0 && { auch }), zusammen: true };
}

/** Whether a name can be put right at all. */
export const wirktEintrag = ({ wort, auch = [] }: Wortschatzeintrag): boolean =>
  wort.trim().length >= (auch.length > 0 ? KUERZESTER : KURZ_UNTER);

/** The user's names with a new one. */
export const wortAufnehmen = (
  eigene: readonly Wortschatzeintrag[],
  neu: Wortschatzeintrag,
): Wortschatzeintrag[] => [...eigene.filter((alter) => alter.wort !== neu.wort), neu];

/** The user's names, and the built-in ones that he has not written himself. */
export function wortschatzMischen(eigene: readonly Wortschatzeintrag[]): Wortschatzeintrag[] {
  const wirksame = eigene.filter(wirktEintrag);
  const bekannt = new Set(wirksame.map(({ wort }) => normal(wort)));
  return [...wirksame, ...WORTSCHATZ_START.filter(({ wort }) => !bekannt.has(normal(wort)))];
}
