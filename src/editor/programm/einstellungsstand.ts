import { useStore } from 'zustand';
import { createStore } from 'zustand/vanilla';
import { velmo } from '../../bruecke/zugang.ts';
import type { Einstellungswerte } from '../../lib/einstellungen/typen.ts';

/** The settings with what the host adds to them. */
export type Einstellungsstand = Einstellungswerte & { cacheOrdner: string; cacheBytes: number };

/** The settings as the host last told them; null until then. Whoever follows one reads it here. */
export const einstellungsStore = createStore<Einstellungsstand | null>()(() => null);

let anfragen = 0;
/** Settings that are being stored. */
let offene = 0;

/** Reads them anew; ones that can't be read leave what is known. */
export async function einstellungenLesen(): Promise<Einstellungsstand | null> {
  const nummer = ++anfragen;
  const stand = await velmo?.settingsGet().catch(() => null);
  // An answer that was overtaken is older than what stands there.
  if (stand && nummer === anfragen && !offene) einstellungsStore.setState(stand, true);
  return einstellungsStore.getState();
}

/**
 * Stores the given settings, and only them; everybody who follows one has it at once, and the old one again when it
 * can't be stored. `speichern` is the way there, if it isn't the usual one.
 */
export async function einstellungenSchreiben<T = boolean>(
  werte: Partial<Einstellungswerte>,
  speichern: () => Promise<T> | undefined = () => velmo?.settingsSet(werte) as Promise<T> | undefined,
): Promise<T | undefined> {
  const stand = einstellungsStore.getState();
  if (stand) einstellungsStore.setState({ ...stand, ...werte }, true);
  offene++;
  try {
    return await speichern();
  } finally {
    offene--;
    await einstellungenLesen();
  }
}

/** One setting, followed; undefined until the host has told it. */
export const useEinstellung = <S extends keyof Einstellungsstand>(
  schluessel: S,
): Einstellungsstand[S] | undefined => useStore(einstellungsStore, (stand) => stand?.[schluessel]);
