import { useEffect, useRef, useState } from 'react';
import { useStore } from 'zustand';
import { createStore } from 'zustand/vanilla';
import { fehlerworte } from '../../../lib/fehlerworte.ts';
import type { KiWerte } from '../../../lib/ki/typen.ts';
import { type KiZugang, kiStandLesen, kiWerteAendern } from '../../ki/kizugang.ts';

/** What the last step has come to. */
export interface Kimeldung {
  art: 'fehler' | 'ok' | 'info';
  text: string;
}

/** What the user waits for. */
type Schritt = 'eintragen' | 'testen' | 'loeschen';

/** The access as the host last told it; null until then. The settings may be open twice, as a page and over it. */
const zugangStore = createStore<KiZugang | null>()(() => null);

let anfragen = 0;

/** Shows what a request gives, unless a later one has begun meanwhile. */
async function zeigen(anfrage: Promise<KiZugang>): Promise<void> {
  const nummer = ++anfragen;
  const neu = await anfrage;
  if (nummer === anfragen) zugangStore.setState(neu);
}

/** The access as the settings show it; every change is stored at once. */
export function useKiZugang() {
  const stand = useStore(zugangStore);
  const [meldung, setMeldung] = useState<Kimeldung | null>(null);
  const [laeuft, setLaeuft] = useState<Schritt | null>(null);
  const schritte = useRef(0);

  useEffect(() => void zeigen(kiStandLesen()), []);

  async function aendern(werte: Partial<KiWerte>) {
    // At once, so that a second switch builds on the first.
    zugangStore.setState(werte);
    try {
      await zeigen(kiWerteAendern(werte));
    } catch (fehler) {
      setMeldung({ art: 'fehler', text: `Das wurde nicht gespeichert: ${fehlerworte(fehler)}` });
      await zeigen(kiStandLesen());
    }
  }

  /** Takes a step and says how it ended. Only the latest one speaks. */
  async function tun(schritt: Schritt, arbeit: () => Promise<Kimeldung>): Promise<void> {
    const nummer = ++schritte.current;
    setLaeuft(schritt);
    setMeldung(null);
    const ende = await arbeit().catch((fehler): Kimeldung => ({ art: 'fehler', text: fehlerworte(fehler) }));
    if (nummer === schritte.current) {
      setMeldung(ende);
      setLaeuft(null);
    }
    await zeigen(kiStandLesen());
  }

  return { stand, meldung, laeuft, aendern, tun };
}
