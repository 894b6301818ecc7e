import { useEffect, useState } from 'react';
import { useStore } from 'zustand';
import type { Arbeit } from '../../lib/arbeit.ts';
import type { Phasenzeiten } from '../../lib/export/nutzlast.ts';
import type { Exportverlauf } from '../export/starten.ts';
import { laufBeginnen, laufplatz } from '../lauf/lauf.ts';

/** What a finished export leaves to be said. */
export interface Exportende {
  pfad: string;
  text: string;
  zeiten: Phasenzeiten | null;
}

interface Laufend extends Exportverlauf {
  /** Name of the film that is being made; null when it is something else. */
  film: string | null;
  beginn: number;
}

/** What the dialog shows of the export that it has started. */
export type Exportlauf =
  { art: 'ruht'; fehler: string } | ({ art: 'laeuft' } & Laufend) | ({ art: 'fertig' } & Exportende);

type Exportarbeit = (begleitung: Arbeit<Exportverlauf & Partial<Laufend>>) => Promise<Exportende | null>;

const ANFANG = { text: '', prozent: 0 };

/** Runs one export after another for the dialog and keeps how far it is. */
export function useExportlauf() {
  const [platz] = useState(() => laufplatz<Exportende | null>());
  const { phase, ergebnis, fehler } = useStore(platz);
  const [stand, setStand] = useState<Laufend>({ ...ANFANG, film: null, beginn: 0 });
  const abbrechen = () => platz.getState().lauf?.abbrechen();
  useEffect(() => () => platz.getState().lauf?.abbrechen(), [platz]);

  /** Work that gives null has ended without a result that is worth a word. */
  async function beginnen(film: string | null, arbeit: Exportarbeit): Promise<void> {
    if (platz.getState().phase === 'laeuft') return;
    setStand({ ...ANFANG, film, beginn: Date.now() });
    // The film is the timeline as it was, whatever is open by then.
    const lauf = laufBeginnen({ was: 'Der Export', ueberdauert: true, still: true, hostFragt: true, platz });
    await lauf.tun(({ signal }) =>
      arbeit({ signal, melden: (neu) => setStand((alt) => ({ ...alt, ...neu })) }),
    );
  }

  const ruht: Exportlauf = ergebnis ? { art: 'fertig', ...ergebnis } : { art: 'ruht', fehler };
  const lauf: Exportlauf = phase === 'laeuft' ? { art: 'laeuft', ...stand } : ruht;
  return { lauf, beginnen, abbrechen, zurueck: abbrechen };
}
