import { useEffect, useRef, useState } from 'react';
import type { Arbeit } from '../../lib/arbeit.ts';
import type { ExportFortschritt, Phasenzeiten } from '../../lib/export/nutzlast.ts';
import { fehlerworte } from '../../lib/fehlerworte.ts';
import type { Exportverlauf } from '../export/starten.ts';

/** What a finished export leaves to be said. */
export interface Exportende {
  pfad: string;
  text: string;
  zeiten: Phasenzeiten | null;
}

/** What the dialog shows of the export that it has started. */
export type Exportlauf =
  | { art: 'ruht'; fehler: string }
  | {
      art: 'laeuft';
      /** Name of the film that is being made; null when it is something else. */
      film: string | null;
      text: string;
      prozent: number;
      phase: ExportFortschritt['phase'] | null;
      zeiten: Phasenzeiten | null;
      beginn: number;
    }
  | ({ art: 'fertig' } & Exportende);

type Exportarbeit = (begleitung: Arbeit<Exportverlauf>) => Promise<Exportende | null>;

const RUHE: Exportlauf = { art: 'ruht', fehler: '' };

/** Runs one export after another for the dialog and keeps how far it is. */
export function useExportlauf() {
  const [lauf, setLauf] = useState<Exportlauf>(RUHE);
  const abbruch = useRef<AbortController | null>(null);
  useEffect(() => () => abbruch.current?.abort(), []);

  /** Work that gives null has ended without a result that is worth a word. */
  async function beginnen(film: string | null, arbeit: Exportarbeit): Promise<void> {
    if (abbruch.current) return;
    const eigener = new AbortController();
    abbruch.current = eigener;
    const anfang = { art: 'laeuft', film, text: '', prozent: 0, phase: null, zeiten: null } as const;
    setLauf({ ...anfang, beginn: Date.now() });
    const melden = (stand: Exportverlauf) =>
      setLauf((alt) => {
        if (alt.art !== 'laeuft') return alt;
        if (!('phase' in stand)) return { ...alt, ...stand };
        const { phase, text = alt.text, percent: prozent, zeiten } = stand;
        return { ...alt, phase, text, prozent, zeiten };
      });
    try {
      const ende = await arbeit({ signal: eigener.signal, melden });
      setLauf(ende ? { art: 'fertig', ...ende } : RUHE);
    } catch (fehler) {
      setLauf(eigener.signal.aborted ? RUHE : { art: 'ruht', fehler: fehlerworte(fehler) });
    } finally {
      abbruch.current = null;
    }
  }

  return {
    lauf,
    beginnen,
    abbrechen: () => abbruch.current?.abort(),
    zurueck: () => setLauf(RUHE),
  };
}
