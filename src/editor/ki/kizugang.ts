import { velmo } from '../../bruecke/zugang.ts';
import { fehlerworte } from '../../lib/fehlerworte.ts';
import type { Budgetstand } from '../../lib/ki/budget.ts';
import { fehlschlag } from '../../lib/ki/dienst.ts';
import type { KiAntwort, KiAuftrag, KiTestantwort, KiWerte, KiZugangStand } from '../../lib/ki/typen.ts';

/** The access to the online language model as the window knows it, with what was spent today. */
export type KiZugang = KiZugangStand & { topf?: Budgetstand };

/** No access, and everything as it is at first. */
export const kiStandLeer: KiZugang = {
  verbunden: false,
  ablage: 'keine',
  verschluesselungMoeglich: false,
  endung: '',
  modell: '',
  basis: '',
  budgetLauf: 0,
  budgetTag: 0,
  freigabe: { text: true, bilder: false, referenz: false },
  gesetztAm: 0,
};

const NUR_HIER = 'Nur in der Anwendung verfügbar.';

export async function kiStandLesen(): Promise<KiZugang> {
  const antwort = await velmo?.kiStand().catch(() => null);
  return { ...kiStandLeer, ...antwort };
}

/** Hands a key over to the host, which never gives it back. */
export async function kiZugangSetzen(schluessel: string, werte: Partial<KiWerte> = {}) {
  return (await velmo?.kiVerbinden(schluessel, werte)) ?? { ok: false as const, fehler: NUR_HIER };
}

export async function kiZugangLoeschen() {
  return (await velmo?.kiEntfernen()) ?? { ok: false as const, fehler: NUR_HIER };
}

/** Stores the given settings of the access, and only them; gives the new state. */
export async function kiWerteAendern(werte: Partial<KiWerte>): Promise<KiZugang> {
  const antwort = await velmo?.kiEinstellen(werte);
  if (antwort?.ok === false) throw new Error(antwort.fehler);
  return { ...kiStandLeer, ...antwort };
}

export async function kiVerbindungTesten(modell: string): Promise<KiTestantwort> {
  return (await velmo?.kiTest(modell)) ?? fehlschlag('unbekannt', { text: NUR_HIER });
}

/** Asks the online language model, within the user's limits. Every failure is an answer. */
export async function kiAuftragStellen(auftrag: KiAuftrag): Promise<KiAntwort> {
  try {
    return (await velmo?.kiAnfrage(auftrag)) ?? fehlschlag('keinSchluessel', { text: NUR_HIER });
  } catch (fehler) {
    return fehlschlag('unbekannt', { text: fehlerworte(fehler) });
  }
}
