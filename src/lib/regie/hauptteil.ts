import { anknuepfungsWort } from '../aussagen/merkmale.ts';
import { inhaltsBegriffe } from '../aussagen/wortarten.ts';
import { ansatzName, erzaehlmuster } from './ansatz.ts';
import type { Segment } from './materialtypen.ts';

/** A main part with all that is the same in every ad that has it: there may be thousands. */
export interface Hauptteil {
  segmente: readonly Segment[];
  ids: ReadonlySet<string>;
  /** The same for the same statements, whatever their order. */
  kennung: string;
  dauer: number;
  text: string;
  ansatz: string;
  muster: string;
  begriffe: ReadonlySet<string>;
  /** Its first statement rests on one that isn't said. */
  haengt: boolean;
}

export function hauptteilBauen(
  segmente: readonly Segment[],
  dauerVon: (segment: Segment) => number,
): Hauptteil {
  const ids = new Set(segmente.map(({ id }) => id));
  const text = segmente.map(({ transkript }) => transkript).join(' ');
  const erstes = segmente[0];
  return {
    segmente,
    ids,
    kennung: [...ids].sort().join('+'),
    dauer: segmente.reduce((summe, segment) => summe + dauerVon(segment), 0),
    text,
    ansatz: ansatzName(segmente),
    muster: erzaehlmuster(segmente),
    begriffe: new Set(inhaltsBegriffe(text)),
    haengt:
      erstes !== undefined &&
      (Boolean(erstes.brauchtVorgaenger) || anknuepfungsWort(erstes.transkript) !== '') &&
      !erstes.brauchtSegmentIds.some((id) => ids.has(id)),
  };
}

/** The largest share of a main part that it has in common with one of others. */
export function hauptteilUeberlapp(ids: ReadonlySet<string>, andere: readonly ReadonlySet<string>[]): number {
  let groesster = 0;
  for (const menge of andere) {
    let gemeinsam = 0;
    for (const id of ids) if (menge.has(id)) gemeinsam++;
    groesster = Math.max(groesster, gemeinsam / (Math.min(ids.size, menge.size) || 1));
  }
  return groesster;
}
