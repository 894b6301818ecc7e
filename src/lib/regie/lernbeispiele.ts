import { type Lernereignis, MERKMAL_VERSION, type VelmiPaar } from '../projekt/lernen.ts';
import { MERKMALE } from './rangmodell.ts';

let zaehler = 0;

/** A sentence to the assistant as the project remembers it. */
export function lernEreignisNeu(felder: Omit<Lernereignis, 'id' | 'alsPaar' | 'zeit'>): Lernereignis {
  const zeit = Date.now();
  zaehler++;
  return { ...felder, id: `le-${zeit.toString(36)}-${zaehler}`, alsPaar: false, zeit };
}

/** A recording that the user chose or refused, with its features. */
export interface Vergleichsseite {
  id: string;
  merkmale: readonly number[];
}

/** What the ranking model can learn from a choice; null when it says nothing. */
export function paarAusEreignis(
  ereignis: Lernereignis,
  aufgabe: string,
  quellGruppe: string,
  bevorzugt: Vergleichsseite | null | undefined,
  abgelehnt: Vergleichsseite | null | undefined,
): VelmiPaar | null {
  const ganz =
    bevorzugt?.merkmale.length === MERKMALE.length && abgelehnt?.merkmale.length === MERKMALE.length;
  if (!ganz || bevorzugt.id === abgelehnt.id || ereignis.herkunft !== 'nutzer') return null;
  const { id, projektId, geltung, kommentar, zeit } = ereignis;
  return {
    id: `tp-${id}`,
    ereignisId: id,
    aufgabe,
    projektId,
    geltung,
    quellGruppe,
    bevorzugtId: bevorzugt.id,
    abgelehntId: abgelehnt.id,
    bevorzugtMerkmale: [...bevorzugt.merkmale],
    abgelehntMerkmale: [...abgelehnt.merkmale],
    merkmalVersion: MERKMAL_VERSION,
    vomNutzerBestaetigt: true,
    grund: kommentar,
    zeit,
  };
}
