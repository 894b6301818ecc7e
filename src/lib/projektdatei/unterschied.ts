import { istDatensatz } from '../datensatz.ts';

/** What makes one JSON value of another, itself JSON. What stays as it is doesn't appear in it. */
export type Unterschied =
  | { wert: unknown }
  | { felder: [name: string, anders: Unterschied][]; weg?: string[]; reihe?: string[] }
  | { liste: Stueck[] };

/** A run of the old list, one record of it with changes, or a new record. */
type Stueck = [ab: number, anzahl: number] | [stelle: number, anders: Unterschied] | [neu: unknown];

type Satz = Record<string, unknown>;

/** A field as JSON has it: an inherited one is none, and neither is one that is undefined. */
const feld = (satz: Satz, name: string): unknown => (Object.hasOwn(satz, name) ? satz[name] : undefined);
const feldnamen = (satz: Satz): string[] => Object.keys(satz).filter((name) => satz[name] !== undefined);

/**
 * What changes `alt` into `neu`; null when nothing does. Whatever both share is passed over at once, so that it costs
 * as much as the edit was large, not the project.
 */
export function unterschied(alt: unknown, neu: unknown): Unterschied | null {
  if (Object.is(alt, neu)) return null;
  if (istDatensatz(alt) && istDatensatz(neu)) return felderUnterschied(alt, neu);
  if (Array.isArray(alt) && Array.isArray(neu)) {
    const stellen = stellenNachId(alt);
    if (stellen && stellenNachId(neu)) return listenUnterschied(alt, neu, stellen);
    if (alt.length === neu.length && alt.every((eines, i) => !unterschied(eines, neu[i]))) return null;
  }
  return { wert: neu };
}

function felderUnterschied(alt: Satz, neu: Satz): Unterschied | null {
  const [vorher, nachher] = [feldnamen(alt), feldnamen(neu)];
  const felder: [string, Unterschied][] = [];
  for (const name of nachher) {
    const bisher = feld(alt, name);
    const anders = bisher === undefined ? { wert: neu[name] } : unterschied(bisher, neu[name]);
    if (anders) felder.push([name, anders]);
  }
  const weg = vorher.filter((name) => feld(neu, name) === undefined);
  const geblieben = weg.length ? vorher.filter((name) => feld(neu, name) !== undefined) : vorher;
  // What is new comes last by itself. An undo puts a medium back between the others.
  const verschoben = geblieben.some((name, i) => name !== nachher[i]);
  if (!felder.length && !weg.length && !verschoben) return null;
  return { felder, ...(weg.length && { weg }), ...(verschoben && { reihe: nachher }) };
}

/** Where each record of a list stands by its id; null for a list of anything else. */
function stellenNachId(liste: readonly unknown[]): Map<unknown, number> | null {
  const stellen = new Map<unknown, number>();
  for (const [i, satz] of liste.entries()) {
    if (!istDatensatz(satz) || typeof satz.id !== 'string') return null;
    stellen.set(satz.id, i);
  }
  return stellen.size === liste.length ? stellen : null;
}

function listenUnterschied(
  alt: readonly Satz[],
  neu: readonly Satz[],
  stellen: Map<unknown, number>,
): Unterschied | null {
  const stuecke: Stueck[] = [];
  for (const satz of neu) {
    const stelle = stellen.get(satz.id);
    const anders = stelle === undefined ? null : unterschied(alt[stelle], satz);
    const zuletzt = stuecke.at(-1);
    if (stelle === undefined) stuecke.push([satz]);
    else if (anders) stuecke.push([stelle, anders]);
    else if (typeof zuletzt?.[1] === 'number' && (zuletzt[0] as number) + zuletzt[1] === stelle)
      zuletzt[1] += 1;
    else stuecke.push([stelle, 1]);
  }
  const [erstes] = stuecke;
  const unveraendert = stuecke.length === 1 && erstes?.[0] === 0 && erstes[1] === alt.length;
  return unveraendert || (!alt.length && !neu.length) ? null : { liste: stuecke };
}

/** The error of a difference that belongs to another value, or to none. */
const unpassend = () => new Error('Der Nachtrag passt nicht zu diesem Projekt.');

/** The value that a difference makes of an old one, which stays as it is. Fails when it doesn't fit. */
export function anwenden(alt: unknown, anders: Unterschied): unknown {
  if ('wert' in anders) return anders.wert;
  if ('liste' in anders) {
    if (!Array.isArray(alt)) throw unpassend();
    return anders.liste.flatMap((stueck) => ausStueck(alt, stueck));
  }
  if (!istDatensatz(alt)) throw unpassend();
  const felder = new Map(Object.entries(alt));
  for (const name of anders.weg ?? []) felder.delete(name);
  for (const [name, wie] of anders.felder) felder.set(name, anwenden(felder.get(name), wie));
  const vorn = (anders.reihe ?? []).filter((name) => felder.has(name));
  const geordnet = new Map([...vorn.map((name) => [name, felder.get(name)] as const), ...felder]);
  return Object.fromEntries(geordnet);
}

function ausStueck(alt: readonly unknown[], stueck: Stueck): unknown[] {
  if (stueck.length === 1) return stueck;
  const [ab, wie] = stueck;
  const ende = typeof wie === 'number' ? ab + wie : ab + 1;
  if (ende > alt.length) throw unpassend();
  return typeof wie === 'number' ? alt.slice(ab, ende) : [anwenden(alt[ab], wie)];
}

const istZahl = (wert: unknown): wert is number => Number.isInteger(wert) && (wert as number) >= 0;
const istNamensliste = (wert: unknown): boolean =>
  wert === undefined || (Array.isArray(wert) && wert.every((name) => typeof name === 'string'));

/** Whether an outside value is a difference. */
export function istUnterschied(wert: unknown): wert is Unterschied {
  if (!istDatensatz(wert)) return false;
  if (Object.hasOwn(wert, 'wert')) return true;
  const { felder, weg, reihe, liste } = wert;
  if (Array.isArray(liste)) return liste.every(istStueck);
  const istFeld = (eines: unknown) =>
    Array.isArray(eines) && eines.length === 2 && typeof eines[0] === 'string' && istUnterschied(eines[1]);
  return Array.isArray(felder) && felder.every(istFeld) && istNamensliste(weg) && istNamensliste(reihe);
}

function istStueck(wert: unknown): boolean {
  if (!Array.isArray(wert)) return false;
  const [ab, wie] = wert;
  return wert.length === 1 || (wert.length === 2 && istZahl(ab) && (istZahl(wie) || istUnterschied(wie)));
}
