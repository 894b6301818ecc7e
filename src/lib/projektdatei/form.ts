import { istDatensatz, jederWert } from '../datensatz.ts';
import { neueId } from '../projekt/id.ts';

/**
 * Reads a value of a file as what it should be; undefined when it can't be that. `verloren` is told of every list
 * entry that had to be left out on the way. What is as it should be comes back itself: of a long project that is nearly
 * all, and nobody has to copy it or compare it with the file later.
 */
export type Leser<T> = (wert: unknown, verloren: () => void) => T | undefined;

/** Whether a record can do without a field. */
type Kann<T, K extends keyof T> = Record<never, never> extends Pick<T, K> ? true : false;

type Felder<T> = { [K in keyof T]-?: Leser<T[K]> };
/** A reader for each field that a record can't do without. */
type Pflicht<T> = { [K in keyof T as Kann<T, K> extends true ? never : K]: Leser<T[K]> };
/** A reader for each of the other fields. */
type Kuer<T> = { [K in keyof T as Kann<T, K> extends true ? K : never]-?: Leser<Exclude<T[K], undefined>> };

export const zahl: Leser<number> = (wert) => (Number.isFinite(wert) ? (wert as number) : undefined);
/** A number within bounds that the record's readers rely on. */
export const zahlIn =
  (von: number, bis: number): Leser<number> =>
  (wert) =>
    typeof wert === 'number' && wert >= von && wert <= bis ? wert : undefined;
/** Seconds of a timeline or file, within a hundred days: what lies beyond would make a film without an end. */
export const sekunden = zahlIn(-8_640_000, 8_640_000);
export const schalter: Leser<boolean> = (wert) => (typeof wert === 'boolean' ? wert : undefined);
export const text: Leser<string> = (wert) => (typeof wert === 'string' ? wert : undefined);
/** A picture that the file itself holds; any other address is a stranger's. */
export const bild: Leser<string> = (wert) =>
  typeof wert === 'string' && wert.startsWith('data:image/') ? wert : undefined;
/** A text that names something, so it can't be empty. */
export const kennung: Leser<string> = (wert) => (typeof wert === 'string' && wert) || undefined;
export const zahlenpaar: Leser<[number, number]> = (wert) =>
  Array.isArray(wert) && wert.length === 2 && wert.every(Number.isFinite)
    ? (wert as [number, number])
    : undefined;

/** Anything: its own rules check it when they read it. */
export const ungelesen = (wert: unknown) => wert as never;

/** One of a few values. */
export const eines =
  <T>(...werte: T[]): Leser<T> =>
  (wert) =>
    werte.find((einer) => einer === wert);

/** A field that is only there when it holds. */
export const ja = eines<true>(true);

/** The value, or another one where it is missing or beyond use. */
export const sonst =
  <T>(lesen: Leser<T>, ersatz: T): Leser<T> =>
  (wert, verloren) =>
    lesen(wert, verloren) ?? ersatz;

const gleicheArt = (wert: unknown, muster: unknown) =>
  typeof wert === 'number'
    ? typeof muster === 'number' && Number.isFinite(wert)
    : typeof wert === typeof muster;

/** Fields with base values, which hold wherever a value of that kind is missing. */
export function grundwerte<T extends object>(werte: T): Felder<T> {
  const felder = Object.entries(werte).map(([feld, grundwert]) => [
    feld,
    (wert: unknown) => (gleicheArt(wert, grundwert) ? wert : grundwert),
  ]);
  return Object.fromEntries(felder);
}

/** A record of which any field may be missing; what isn't of the pattern's kind goes. */
export function teilweise<T extends object>(muster: T): Leser<Partial<T>> {
  return (wert) => {
    if (!istDatensatz(wert)) return undefined;
    const felder = Object.entries(wert);
    const gute = felder.filter(([feld, einer]) => gleicheArt(einer, muster[feld as keyof T]));
    return (gute.length === felder.length ? wert : Object.fromEntries(gute)) as Partial<T>;
  };
}

/** A list without the entries beyond use. */
export function liste<T>(eintrag: Leser<T>): Leser<T[]> {
  return (wert, verloren) => {
    if (!Array.isArray(wert)) return undefined;
    const gelesen: T[] = [];
    for (const einer of wert) {
      const einzeln = eintrag(einer, verloren);
      if (einzeln === undefined) verloren();
      else gelesen.push(einzeln);
    }
    const wieZuvor = gelesen.length === wert.length && gelesen.every((einer, i) => einer === wert[i]);
    return wieZuvor ? wert : gelesen;
  };
}

/** The beginning of a list that would be too long for the window. */
export const hoechstens =
  <T>(anzahl: number, lesen: Leser<T[]>): Leser<T[]> =>
  (wert, verloren) => {
    const gelesen = lesen(wert, verloren);
    gelesen?.slice(anzahl).forEach(verloren);
    return gelesen && gelesen.length > anzahl ? gelesen.slice(0, anzahl) : gelesen;
  };

/** A list in which each record has an id of its own: of two that share one, the window would lose sight of the second. */
export const mitEigenenIds =
  <T extends { id: string }>(lesen: Leser<T[]>): Leser<T[]> =>
  (wert, verloren) => {
    const gelesen = lesen(wert, verloren);
    const vergeben = new Set(gelesen?.map(({ id }) => id));
    if (!gelesen || vergeben.size === gelesen.length) return gelesen;
    vergeben.clear();
    return gelesen.map((einer) => {
      const neu = vergeben.has(einer.id) ? { ...einer, id: neueId(einer.id.split('_')[0]) } : einer;
      vergeben.add(neu.id);
      return neu;
    });
  };

/** A record whose fields are all of one kind, without those beyond use. */
export function karte<T>(eintrag: Leser<T>): Leser<Record<string, T>> {
  return (wert, verloren) => {
    if (!istDatensatz(wert)) return undefined;
    const gelesen = jederWert(wert, (einer) => eintrag(einer, verloren));
    const felder = Object.entries(gelesen);
    const gute = felder.filter(([, einer]) => einer !== undefined);
    return (gute.length === felder.length ? gelesen : Object.fromEntries(gute)) as Record<string, T>;
  };
}

/**
 * A record. Without a field that it can't do without it is beyond use; any other field goes when it is. The compiler
 * asks for a reader for each field, so that nothing in the record is vouched for unread. Fields of later versions
 * stay as they are.
 */
export function datensatz<T extends object>(muss: Pflicht<T>, kann: Kuer<T>): Leser<T> {
  const pflicht = Object.entries<Leser<unknown>>(muss);
  const kuer = new Map(Object.entries<Leser<unknown>>(kann));
  return (wert, verloren) => {
    if (!istDatensatz(wert)) return undefined;
    let neu = wert;
    const setzen = (feld: string, gelesen: unknown) => {
      if (neu === wert) neu = { ...wert };
      if (gelesen === undefined) delete neu[feld];
      else neu[feld] = gelesen;
    };
    for (const [feld, lesen] of pflicht) {
      const gelesen = lesen(wert[feld], verloren);
      if (gelesen === undefined) return undefined;
      if (gelesen !== wert[feld]) setzen(feld, gelesen);
    }
    // The other way round would take longer: of some fifty such fields a clip has a few.
    for (const feld of Object.keys(wert)) {
      const lesen = kuer.get(feld);
      if (!lesen) continue;
      const gelesen = lesen(wert[feld], verloren);
      if (gelesen !== wert[feld]) setzen(feld, gelesen);
    }
    return neu as T;
  };
}
