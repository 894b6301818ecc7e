import type { AdsPlan } from '../../lib/projekt/anzeigentypen.ts';
import type { Lerngeltung } from '../../lib/projekt/lernen.ts';
import { type Befehlsergebnis, befehlAnwenden } from '../../lib/regie/befehlanwenden.ts';
import { befehlLesen, befehlVerstehen, type VelmiBefehl } from '../../lib/regie/befehle.ts';
import { lernEreignisNeu, paarAusEreignis } from '../../lib/regie/lernbeispiele.ts';
import { neuerZaehler } from '../../lib/regie/modellzugang.ts';
import { kiAuftragStellen, kiStandLesen } from '../ki/kizugang.ts';
import { editorStore } from '../store/store.ts';

/** What a sentence to the assistant changes about an ad. */

export const GELTUNGEN: readonly { wert: Lerngeltung; text: string }[] = [
  { wert: 'variante', text: 'nur diese Variante' },
  { wert: 'projekt', text: 'dieses Projekt' },
  { wert: 'marke', text: 'diese Marke' },
];

export interface Chatzeile {
  von: 'nutzer' | 'velmi';
  text: string;
  stufe?: 'ausgefuehrt' | 'gespeichert' | 'zurueck';
  planId?: string;
  ereignisId?: string;
}

const SCHON_DA =
  'Diese Änderung steht schon so da — ich mache sie nicht noch einmal. Wenn sie weiter gehen soll, sag es noch einmal nach der Vorschau.';

async function verstehen(text: string): Promise<VelmiBefehl> {
  try {
    const zugang = { stand: await kiStandLesen(), anfragen: kiAuftragStellen };
    return (await befehlVerstehen(text, zugang, neuerZaehler())).befehl;
  } catch {
    return befehlLesen(text);
  }
}

export interface Chatwunsch {
  text: string;
  eintrag: AdsPlan;
  nummer: number;
  beiSekunde: number;
  geltung: Lerngeltung;
  /** What was changed in this chat at which place: the same wish twice is one. */
  gemacht: Set<string>;
}

/** Carries a sentence out on an ad, or keeps it as an example; gives the answer. */
export async function satzAusfuehren(wunsch: Chatwunsch): Promise<Chatzeile> {
  const { text, eintrag, nummer, beiSekunde, geltung, gemacht } = wunsch;
  const { projektMarke, project, velmiLernenAufnehmen, velmiPaarAufnehmen, adsPlanErsetzen } =
    editorStore.getState();
  const { id: variantenId, abdruck } = eintrag.plan;
  const ereignis = lernEreignisNeu({
    ...{ projektId: project.name || 'ohne-projekt', variantenId, planVersion: abdruck },
    ...{ kommentar: text, geltung, herkunft: 'nutzer' },
  });
  velmiLernenAufnehmen(ereignis);
  const befehl = await verstehen(text);

  // The model's answer may take long: another project, or another cut of the ad, may be there by then.
  const jetzt = editorStore.getState();
  const aktueller = jetzt.project.regieAds?.plaene.find(({ plan }) => plan.id === variantenId);
  if (jetzt.projektMarke !== projektMarke || !aktueller)
    return { von: 'velmi', text: 'Diese Variante gibt es nicht mehr.', stufe: 'gespeichert' };
  const schluessel = [abdruck, befehl.art, befehl.nummer, beiSekunde.toFixed(2)].join('|');
  if (gemacht.has(schluessel)) return { von: 'velmi', text: SCHON_DA, stufe: 'gespeichert' };
  const ergebnis: Befehlsergebnis = befehlAnwenden(befehl, aktueller.schnittplan, aktueller.eingabe, {
    beiSekunde,
  });
  if (!ergebnis.getan) {
    const gilt = GELTUNGEN.find(({ wert }) => wert === geltung)!.text;
    const antwort = `${ergebnis.satz || 'Notiert.'} (Variante ${nummer}, Geltung: ${gilt})`;
    return { von: 'velmi', text: antwort, stufe: 'gespeichert', ereignisId: ereignis.id };
  }
  gemacht.add(schluessel);
  adsPlanErsetzen(variantenId, ergebnis.schnittplan, ergebnis.eingabe);
  const { paar: wahl } = ergebnis;
  const paar =
    wahl &&
    paarAusEreignis(
      ereignis,
      'broll',
      variantenId,
      { id: wahl.bevorzugtId, merkmale: wahl.bevorzugtMerkmale },
      { id: wahl.abgelehntId, merkmale: wahl.abgelehntMerkmale },
    );
  if (paar) velmiPaarAufnehmen(paar);
  return {
    von: 'velmi',
    text: ergebnis.satz,
    stufe: 'ausgefuehrt',
    planId: variantenId,
    ereignisId: ereignis.id,
  };
}
