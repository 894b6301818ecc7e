import { prozentText } from '../anzeige/werte.ts';
import type { Planlogeintrag, Quellstelle } from '../projekt/typen.ts';
import { type Plansicht, planAbdruck, stellenAufRaster } from './planlog.ts';

/** From this share of common source time on, two ads tell the same story. */
export const FAST_GLEICH_AB = 0.9;

/** How an ad stands to those that were made before. */
export interface PlanvergleichErgebnis {
  art: 'gleich' | 'fastGleich' | 'hookTest' | 'eigenstaendig';
  zu: Planlogeintrag | null;
  /** Common source time, from 0 to 1. */
  anteil: number;
  text: string;
}

/** Length of all spans together. */
export const quellzeitSumme = (stellen: readonly Quellstelle[]): number =>
  stellen.reduce((summe, { von, bis }) => summe + Math.max(0, bis - von), 0);

/** The share of source time that two lists of spans have in common. */
export function quellzeitUeberlapp(a: readonly Quellstelle[], b: readonly Quellstelle[]): number {
  const laengere = Math.max(quellzeitSumme(a), quellzeitSumme(b));
  if (!laengere) return 0;
  const gemeinsam = a.flatMap((eine) =>
    b
      .filter(({ assetId }) => assetId === eine.assetId)
      .map(({ von, bis }) => Math.max(0, Math.min(eine.bis, bis) - Math.max(eine.von, von))),
  );
  return Math.min(1, gemeinsam.reduce((summe, sekunden) => summe + sekunden, 0) / laengere);
}

/** An ad of the log as the user knows it. */
const genannt = ({ ansatz, planId }: Planlogeintrag) => (ansatz ? `„${ansatz}"` : planId);

/** Whether two ads are cut from one recording that was made anew between them: the same times are other words by then. */
const neuAufgenommen = (a: readonly Quellstelle[], b: readonly Quellstelle[]): boolean =>
  a.some((x) =>
    b.some((y) => x.assetId === y.assetId && x.quellStand && y.quellStand && x.quellStand !== y.quellStand),
  );

/** Whether an ad shows a recording that was not there when the logged one was planned. */
const zeigtNeues = ({ gezeigt = [] }: Plansicht, { brolls }: Planlogeintrag): boolean =>
  brolls !== undefined && gezeigt.some((stand) => !brolls.includes(stand));

/** Compares an ad with those of the log that were made from the same material. */
export function planVergleich(sicht: Plansicht, ganzes: readonly Planlogeintrag[]): PlanvergleichErgebnis {
  const { hookSegmentId, ohneHookIds } = sicht;
  const log = ganzes.filter(
    (eintrag) => !neuAufgenommen(eintrag.stellen, sicht.stellen) && !zeigtNeues(sicht, eintrag),
  );
  const abdruck = planAbdruck(sicht.stellen);
  const gleicher = log.find((eintrag) => eintrag.abdruck === abdruck);
  if (gleicher) {
    const text = `Diesen Plan gibt es schon (${genannt(gleicher)}) — dieselben Stellen in derselben Reihenfolge.`;
    return { art: 'gleich', zu: gleicher, anteil: 1, text };
  }

  const stellen = stellenAufRaster(sicht.stellen);
  const anteilMit = (eintrag: Planlogeintrag) => quellzeitUeberlapp(stellen, eintrag.stellen);
  const hookTest = (zu: Planlogeintrag, anteil: number): PlanvergleichErgebnis => ({
    art: 'hookTest',
    zu,
    anteil,
    text: `Hook-Test zu ${genannt(zu)}: derselbe Hauptteil, ein anderer Einstieg.`,
  });
  /** Whether a logged ad has all that follows this one's opening, which it doesn't share. */
  const andererEinstieg = (eintrag: Planlogeintrag) =>
    hookSegmentId !== null &&
    hookSegmentId !== eintrag.hookSegmentId &&
    ohneHookIds.length > 0 &&
    ohneHookIds.every((id) => eintrag.segmentIds.includes(id));

  let naechster: Planlogeintrag | null = null;
  let anteil = 0;
  for (const eintrag of log) {
    const gemeinsam = anteilMit(eintrag);
    if (gemeinsam > anteil) [naechster, anteil] = [eintrag, gemeinsam];
  }
  if (naechster && anteil >= FAST_GLEICH_AB) {
    if (andererEinstieg(naechster)) return hookTest(naechster, anteil);
    const text = `Fast dieselbe Geschichte wie ${genannt(naechster)} (${prozentText(anteil)} derselben Quellzeit).`;
    return { art: 'fastGleich', zu: naechster, anteil, text };
  }

  const verwandter = log.find(
    (eintrag) =>
      eintrag.hookSegmentId !== null &&
      andererEinstieg(eintrag) &&
      eintrag.segmentIds.filter((id) => id !== eintrag.hookSegmentId).length === ohneHookIds.length,
  );
  if (verwandter) return hookTest(verwandter, anteilMit(verwandter));
  return { art: 'eigenstaendig', zu: null, anteil, text: 'Eine eigenständige Variante.' };
}
