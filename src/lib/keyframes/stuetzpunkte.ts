import { feldnamen } from '../datensatz.ts';
import type { Sekunden } from '../sekunden.ts';
/** A point of a table that moves plain values, such as the crop's corner, in clip time. */
export interface Tabellenpunkt {
  t: Sekunden<'clip'>;
}

/**
 * The table between two times, counted from the first of them.
 * Nothing when no value changes there any more, or when the table is too short to move anything.
 */
export function tabellenKfAusschnitt<P extends Tabellenpunkt>(
  tabelle: readonly P[],
  von: Sekunden<'clip'>,
  bis: Sekunden<'clip'> = Number.POSITIVE_INFINITY,
): P[] | undefined {
  if (tabelle.length < 2 || bis <= von) return undefined;

  const innen = tabelle.filter((punkt) => punkt.t > von && punkt.t < bis);
  const neu = [tabellenWert(tabelle, von), ...innen].map((punkt) => ({ ...punkt, t: punkt.t - von }));
  const dauer = bis - von;
  if (Number.isFinite(dauer) && dauer - neu.at(-1)!.t > 1e-6) {
    neu.push({ ...tabellenWert(tabelle, bis), t: dauer });
  }
  return neu.length < 2 ? undefined : neu;
}

/** What a table with at least one point says at a time: on a straight line between two points, constant outside. */
export function tabellenWert<P extends Tabellenpunkt>(tabelle: readonly P[], zeit: Sekunden<'clip'>): P {
  const danach = tabelle.findIndex((punkt) => punkt.t > zeit);
  const a = tabelle[danach - 1];
  const b = tabelle[danach];
  if (!a || !b) return { ...(danach === 0 ? tabelle[0]! : tabelle.at(-1)!), t: zeit };

  const u = (zeit - a.t) / Math.max(1e-9, b.t - a.t);
  const neu = { ...a };
  for (const feld of feldnamen(b)) {
    const von = a[feld];
    const bis = b[feld];
    const gemischt = typeof von === 'number' && typeof bis === 'number' ? von + (bis - von) * u : bis;
    neu[feld] = gemischt as P[keyof P];
  }
  return { ...neu, t: zeit };
}
