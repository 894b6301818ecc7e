import { createStore } from 'zustand/vanilla';
import { velmo } from '../../bruecke/zugang.ts';
import type { Modellbestand } from '../../lib/modellbestand/bestand.ts';
import type { Holfortschritt } from '../../lib/modellbestand/holergebnis.ts';

interface Stand {
  /** Null until it has been looked at. */
  bestand: Modellbestand | null;
  /** Models that are being fetched right now, by their ids. */
  unterwegs: Readonly<Record<string, Holfortschritt>>;
}

/** What lies in the model folder, as far as anybody has looked. */
export const modellbestandStore = createStore<Stand>()(() => ({ bestand: null, unterwegs: {} }));

let anfragen = 0;

/** Looks again; a folder that can't be read leaves what is known. */
export async function modellbestandLesen(): Promise<void> {
  const nummer = ++anfragen;
  const bestand = await velmo?.modelleInfo().catch(() => null);
  if (bestand && nummer === anfragen) modellbestandStore.setState({ bestand });
}

velmo?.onModellFortschritt((stand) => {
  const { [stand.modell]: _, ...andere } = modellbestandStore.getState().unterwegs;
  const fertig = stand.prozent >= 100;
  modellbestandStore.setState({ unterwegs: fertig ? andere : { ...andere, [stand.modell]: stand } });
  if (fertig) void modellbestandLesen();
});
