import { createStore } from 'zustand/vanilla';
import { standBei } from '../../lib/farbe/farbkeyframes.ts';
import { fensterVoll } from '../../lib/farbe/fenster.ts';
import { gradeVoll } from '../../lib/farbe/gradewerte.ts';
import { schrittwerte } from '../../lib/farbe/schritte.ts';
import type { Clip } from '../../lib/projekt/typen.ts';
import { clipDauer } from '../../lib/tempo/dauer.ts';
import { editorStore } from '../store/store.ts';
import { fensterVerfolgen } from '../wiedergabe/verfolgen.ts';
import { clipZeit, spaeterBeginnen, spaeterSetzen } from './schreiben.ts';

/** The tracker that runs, whatever tab is open meanwhile. */
export interface Verfolgungslauf {
  clipId: string;
  /** Name of the step whose window moves; null for the first. */
  knotenId: string | null;
  anteil: number;
  /** Ends it where it is. */
  stoppen: () => void;
}

export const verfolgungStore = createStore<{ lauf: Verfolgungslauf | null }>(() => ({ lauf: null }));

/** Seconds before a clip's end at which a tracker can still begin, and under which it begins at the start. */
const ENDE = 0.1;
const ANFANG = 0.05;

/** Lets a window follow what it shows, from the playhead to the end of the clip. */
export async function motivVerfolgen(clip: Clip, nummer: number): Promise<void> {
  const { project, playhead, setStatus, setFehler } = editorStore.getState();
  const medium = project.assets[clip.assetId ?? ''];
  if (!medium || verfolgungStore.getState().lauf) return;
  const von = Math.max(0, Math.min(clipDauer(clip) - ENDE, clipZeit(clip, playhead)));
  const ziel = spaeterBeginnen(clip, nummer);
  const abbruch = new AbortController();
  const lauf = { clipId: clip.id, knotenId: ziel.knotenId, stoppen: () => abbruch.abort() };
  const melden = (anteil: number) => verfolgungStore.setState({ lauf: { ...lauf, anteil } });
  melden(0);
  try {
    const { fenster } = gradeVoll(schrittwerte(standBei(clip, von), nummer));
    const verlauf = await fensterVerfolgen(clip, medium, fensterVoll(fenster), {
      von,
      melden,
      signal: abbruch.signal,
    });
    const da = spaeterSetzen(ziel, (werte) => ({
      fenster: { ...fensterVoll(werte.fenster), an: true, verlauf },
    }));
    const spaeter = von > ANFANG;
    const verfolgte = verlauf.length - (spaeter ? 1 : 0);
    // Who blurs a face must know where it stays bare.
    const davor = spaeter ? ' Vor dem Abspielkopf steht das Fenster still.' : '';
    if (da) setStatus(`Tracker: ${verfolgte} Positionen verfolgt.${davor}`);
  } catch (fehler) {
    setFehler(fehler instanceof Error ? fehler.message : String(fehler));
  } finally {
    verfolgungStore.setState({ lauf: null });
  }
}
