import { prozentText } from '../anzeige/werte.ts';
import { MERKMAL_VERSION, type VelmiModellFassung, type VelmiPaar } from '../projekt/lernen.ts';
import { MERKMALE, punktzahl } from './rangmodell.ts';

const LERNRATE = 0.25;
/** Share by which a weight shrinks with each step, so that none grows without end. */
const ABKLINGEN = 0.01;
const DURCHGAENGE = 40;
const MINDESTENS = 6;
/** Share of the source groups that only test. */
const PRUEFANTEIL = 0.3;

/** What came of a training. */
export interface Trainingsergebnis {
  trainiert: boolean;
  aktiviert: boolean;
  /** For the user. */
  grund: string;
  /** Share of the held-back pairs that the active and the new version rank as the user did. */
  vorher: number;
  nachher: number;
  lernPaare: number;
  pruefPaare: number;
  /** The new version, if it is better. */
  neu: VelmiModellFassung | null;
}

/** The share of pairs whose preferred recording scores higher. */
export function paarTreffer(gewichte: readonly number[], paare: readonly VelmiPaar[]): number {
  if (!paare.length) return 0;
  const treffer = paare.filter(
    ({ bevorzugtMerkmale, abgelehntMerkmale }) =>
      punktzahl(gewichte, bevorzugtMerkmale) > punktzahl(gewichte, abgelehntMerkmale),
  );
  return treffer.length / paare.length;
}

/** The weights after one more pair. */
export function lernSchritt(
  gewichte: readonly number[],
  bevorzugt: readonly number[],
  abgelehnt: readonly number[],
  rate = LERNRATE,
  abklingen = ABKLINGEN,
): number[] {
  if (gewichte.length !== bevorzugt.length || gewichte.length !== abgelehnt.length)
    throw new Error('Merkmalslängen passen nicht zusammen.');
  if (![...gewichte, ...bevorzugt, ...abgelehnt].every(Number.isFinite))
    throw new Error('Ungültiges Merkmal oder Gewicht.');
  const abstand = bevorzugt.map((wert, i) => wert - abgelehnt[i]!);
  const rand = abstand.reduce((summe, wert, i) => summe + wert * gewichte[i]!, 0);
  if (!Number.isFinite(rand)) throw new Error('Ungültiger Rand.');
  // e to the power of a large number would be infinite: each side has the form that stays small.
  const zug = rand >= 0 ? Math.exp(-rand) / (1 + Math.exp(-rand)) : 1 / (1 + Math.exp(rand));
  const neue = gewichte.map((gewicht, i) => gewicht + rate * (zug * abstand[i]! - abklingen * gewicht));
  if (!neue.every(Number.isFinite)) throw new Error('Ungültiges trainiertes Gewicht.');
  return neue;
}

/** Parts the pairs by their source, so that the test holds nothing that the training has seen. */
export function beispieleTeilen(
  paare: readonly VelmiPaar[],
  anteil = PRUEFANTEIL,
): { lernen: VelmiPaar[]; pruefen: VelmiPaar[] } {
  const gruppen = new Map<string, VelmiPaar[]>();
  for (const paar of paare) gruppen.set(paar.quellGruppe, [...(gruppen.get(paar.quellGruppe) ?? []), paar]);
  const geordnet = [...gruppen.keys()].sort().map((gruppe) => gruppen.get(gruppe)!);
  const zurueck = Math.min(Math.max(1, Math.round(geordnet.length * anteil)), geordnet.length - 1);
  return {
    lernen: geordnet.slice(Math.max(0, zurueck)).flat(),
    pruefen: geordnet.slice(0, Math.max(0, zurueck)).flat(),
  };
}

/** Learns from the user's choices. The result only becomes active if it ranks the held-back ones better. */
export function modellTrainieren(
  aktiv: VelmiModellFassung | null,
  paare: readonly VelmiPaar[],
  bereichId: string,
  geltung: VelmiModellFassung['geltung'],
): Trainingsergebnis {
  const brauchbar = paare.filter(
    (paar) =>
      paar.vomNutzerBestaetigt &&
      paar.merkmalVersion === MERKMAL_VERSION &&
      paar.bevorzugtMerkmale.length === MERKMALE.length &&
      paar.abgelehntMerkmale.length === MERKMALE.length,
  );
  const nichts = { trainiert: false, aktiviert: false, vorher: 0, nachher: 0, pruefPaare: 0, neu: null };
  if (brauchbar.length < MINDESTENS) {
    const grund = `${brauchbar.length} bestätigte Beispiele — unter ${MINDESTENS} wird nicht trainiert. Aus so wenigen Fällen lässt sich keine Verbesserung belegen.`;
    return { ...nichts, grund, lernPaare: brauchbar.length };
  }
  const { lernen, pruefen } = beispieleTeilen(brauchbar);
  if (!pruefen.length) {
    const grund =
      'Alle Beispiele stammen aus derselben Materialfamilie. Ohne unabhängige Prüfbeispiele wäre jede Verbesserung nur Erinnerung.';
    return { ...nichts, grund, lernPaare: lernen.length };
  }

  const anfang = aktiv?.merkmalVersion === MERKMAL_VERSION ? aktiv.gewichte : MERKMALE.map(() => 0);
  let gewichte = [...anfang];
  for (let i = 0; i < DURCHGAENGE; i++)
    for (const { bevorzugtMerkmale, abgelehntMerkmale } of lernen)
      gewichte = lernSchritt(gewichte, bevorzugtMerkmale, abgelehntMerkmale);

  const vorher = paarTreffer(anfang, pruefen);
  const nachher = paarTreffer(gewichte, pruefen);
  const ergebnis = { trainiert: true, vorher, nachher, lernPaare: lernen.length, pruefPaare: pruefen.length };
  if (nachher <= vorher) {
    const grund = `Die neue Fassung trifft ${prozentText(nachher)} der zurückgehaltenen Beispiele, die bisherige ${prozentText(vorher)}. Sie wird NICHT aktiviert — die alte bleibt.`;
    return { ...ergebnis, aktiviert: false, grund, neu: null };
  }
  const neu: VelmiModellFassung = {
    version: (aktiv?.version ?? 0) + 1,
    gewichte,
    merkmalVersion: MERKMAL_VERSION,
    guete: nachher,
    ausPaaren: lernen.length,
    geltung,
    bereichId,
    zeit: Date.now(),
  };
  const grund = `Von ${prozentText(vorher)} auf ${prozentText(nachher)} auf ${pruefen.length} zurückgehaltenen Beispielen. Fassung ${neu.version} ist aktiv.`;
  return { ...ergebnis, aktiviert: true, grund, neu };
}
