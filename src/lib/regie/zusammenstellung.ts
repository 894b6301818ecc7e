import type { Regieauftrag } from '../projekt/anzeigentypen.ts';
import type { Segment } from './materialtypen.ts';

/** Which statements of the main part could make an ad together. */

/** More than these are never looked at. */
export const KOMBINATIONEN_HOECHSTENS = 400;
/** Steps after which the search for all of them gives up. */
const SCHRITTE_HOECHSTENS = 20_000;

export interface Zusammenstellungen {
  listen: Segment[][];
  /** There are more, of which these are a fair choice. */
  begrenzt: boolean;
}

/** What the main part may last, and how long each statement does once it is cut. */
export interface Zeitrahmen {
  mindestens: number;
  hoechstens: number;
  dauerVon: (segment: Segment) => number;
}

/** Numbers that look random and are the same each time, so that a run can be repeated. */
function zufallsreihe(): () => number {
  let stand = 1;
  return () => {
    stand = (Math.imul(stand, 1_103_515_245) + 12_345) & 0x7fffffff;
    return stand / 0x80000000;
  };
}

/** Whether one of some statements can't stand in an ad with one of others. */
export const schliessenSichAus = (eine: readonly Segment[], andere: readonly Segment[]): boolean =>
  eine.some((a) => a.gegner && andere.some((b) => a !== b && a.gegner!.includes(b.id)));

class Baukasten {
  private readonly nachId: Map<string, Segment>;
  private readonly nummer: Map<Segment, number>;
  /** Each statement with all that must be said before it; without those that lack something. */
  readonly bloecke: Segment[][];

  constructor(
    haupt: readonly Segment[],
    private readonly rahmen: Zeitrahmen,
  ) {
    this.nachId = new Map(haupt.map((segment) => [segment.id, segment]));
    this.nummer = new Map(haupt.map((segment, i) => [segment, i]));
    this.bloecke = haupt.flatMap((segment) => {
      const block = this.mitVorgaengern([segment]);
      return block.some(({ brauchtSegmentIds }) => brauchtSegmentIds.some((id) => !this.nachId.has(id)))
        ? []
        : [block];
    });
  }

  /** In the order of the material, but each after what it needs. */
  private mitVorgaengern(auswahl: Iterable<Segment>): Segment[] {
    const gewaehlt = new Set<Segment>();
    const nehmen = (segment: Segment) => {
      if (gewaehlt.has(segment)) return;
      gewaehlt.add(segment);
      for (const id of segment.brauchtSegmentIds) {
        const davor = this.nachId.get(id);
        if (davor) nehmen(davor);
      }
    };
    for (const segment of auswahl) nehmen(segment);
    const reihe = new Set<Segment>();
    const unterwegs = new Set<Segment>();
    const stellen = (segment: Segment) => {
      if (reihe.has(segment) || unterwegs.has(segment)) return;
      unterwegs.add(segment);
      for (const id of segment.brauchtSegmentIds) {
        const davor = this.nachId.get(id);
        if (davor) stellen(davor);
      }
      reihe.add(segment);
    };
    for (const segment of [...gewaehlt].sort((a, b) => this.nummer.get(a)! - this.nummer.get(b)!))
      stellen(segment);
    return [...reihe];
  }

  /** A list with one more block; null if two of them exclude each other, or if they are too long together. */
  mehr(liste: readonly Segment[], block: readonly Segment[]): Segment[] | null {
    const neu = this.mitVorgaengern([...liste, ...block]);
    const gruppen = neu.flatMap(({ takeGruppe }) => takeGruppe ?? []);
    if (neu.length === liste.length || this.dauer(neu) > this.rahmen.hoechstens) return null;
    return new Set(gruppen).size < gruppen.length || schliessenSichAus(neu, neu) ? null : neu;
  }

  dauer(liste: readonly Segment[]): number {
    return liste.reduce((summe, segment) => summe + this.rahmen.dauerVon(segment), 0);
  }

  lang(liste: readonly Segment[]): boolean {
    return liste.length > 0 && this.dauer(liste) >= this.rahmen.mindestens;
  }
}

const kennung = (liste: readonly Segment[]) => liste.map(({ id }) => id).join('+');

/** Every list that fits; null when there are too many. */
function alle(kasten: Baukasten): Segment[][] | null {
  const funde = new Map<string, Segment[]>();
  let schritte = 0;
  const weiter = (liste: Segment[], ab: number): boolean => {
    for (let i = ab; i < kasten.bloecke.length; i++) {
      if (++schritte > SCHRITTE_HOECHSTENS || funde.size > KOMBINATIONEN_HOECHSTENS) return false;
      const neu = kasten.mehr(liste, kasten.bloecke[i]!);
      if (!neu) continue;
      if (kasten.lang(neu)) funde.set(kennung(neu), neu);
      if (!weiter(neu, i + 1)) return false;
    }
    return true;
  };
  return weiter([], 0) && funde.size <= KOMBINATIONEN_HOECHSTENS ? [...funde.values()] : null;
}

/**
 * A choice that spreads over all of the material, so that ads can differ: what was used least comes first. Every other
 * list takes statements as they were spoken one after another, since those go together best.
 */
function gestreut(kasten: Baukasten, { mindestens, hoechstens }: Zeitrahmen): Segment[][] {
  const { bloecke } = kasten;
  const zufall = zufallsreihe();
  const benutzt = new Map(bloecke.map((block) => [block, 0]));
  const funde = new Map<string, Segment[]>();
  for (let i = 0; i < 4 * KOMBINATIONEN_HOECHSTENS && funde.size < KOMBINATIONEN_HOECHSTENS; i++) {
    const nachBedarf = bloecke
      .map((block) => ({ block, rang: benutzt.get(block)! + zufall() }))
      .sort((a, b) => a.rang - b.rang)
      .map(({ block }) => block);
    const anfang = bloecke.indexOf(nachBedarf[0]!);
    const reihe = i % 2 ? nachBedarf : [...bloecke.slice(anfang), ...bloecke.slice(0, anfang).reverse()];
    const ziel = mindestens + zufall() * (hoechstens - mindestens);
    let liste: Segment[] = [];
    for (const block of reihe) {
      if (liste.length && kasten.dauer(liste) >= ziel) break;
      liste = kasten.mehr(liste, block) ?? liste;
    }
    if (!kasten.lang(liste) || funde.has(kennung(liste))) continue;
    funde.set(kennung(liste), liste);
    for (const block of bloecke)
      if (liste.includes(block.at(-1)!)) benutzt.set(block, benutzt.get(block)! + 1);
  }
  return [...funde.values()];
}

export function hauptteilZusammenstellungen(
  haupt: readonly Segment[],
  { hauptteilArt }: Pick<Regieauftrag, 'hauptteilArt'>,
  rahmen: Zeitrahmen,
): Zusammenstellungen {
  if (!haupt.length) return { listen: [], begrenzt: false };
  // A script is told as it is, however long.
  if (hauptteilArt === 'festes-skript') return { listen: [[...haupt]], begrenzt: false };
  const kasten = new Baukasten(haupt, rahmen);
  const listen = alle(kasten);
  return listen ? { listen, begrenzt: false } : { listen: gestreut(kasten, rahmen), begrenzt: true };
}
