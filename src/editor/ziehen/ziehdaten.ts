import type { Quellauswahl } from '../../lib/medien/quellauswahl.ts';

/** What a tile carries while it is dragged inside the editor; every panel writes it and the drop targets read it. */
export type Ziehdaten =
  /** `teil` when only a part of the file is meant. */
  | { kind: 'asset'; assetId: string; teil?: Quellauswahl }
  /** A file that isn't in the project yet; the drop brings it there. */
  | { kind: 'datei'; pfad: string; dauer: number; hatBild: boolean; hatTon: boolean }
  /** A text template or one of the older title styles. */
  | { kind: 'text'; preset?: string }
  | { kind: 'sticker'; preset: string }
  | { kind: 'look' | 'eigenfilter' | 'filter' | 'effekt'; id: string }
  | { kind: 'animation'; id: string; seite: 'ein' | 'aus' | 'kombo' }
  /** `assetId` only with the type "custom": the file that holds the user's own transition. */
  | { kind: 'transition'; type: string; assetId?: string };

/** Data type under which a drag carries its `Ziehdaten` as JSON. */
export const ZIEHDATEN_TYP = 'application/velmo';

/** The payload of a drop; null when it has none or it can't be read. */
export function ziehdatenLesen(daten: Pick<DataTransfer, 'getData'>): Ziehdaten | null {
  try {
    const wert: unknown = JSON.parse(daten.getData(ZIEHDATEN_TYP));
    return wert && typeof wert === 'object' && 'kind' in wert ? (wert as Ziehdaten) : null;
  } catch {
    return null;
  }
}
