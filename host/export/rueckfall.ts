import type { Arbeit } from '../../src/lib/arbeit.ts';
import type { ExportErgebnis, ExportFortschritt, ExportNutzlast } from '../../src/lib/export/nutzlast.ts';
import { fehlertext } from '../ablage/fehlertext.ts';
import { Lauffehler } from '../medien/lauf.ts';
import { exportieren } from './exportieren.ts';
import type { vorgaenger } from './ziel.ts';

const NOCH_EINMAL = 'Die Grafikkarte hat abgebrochen - es läuft noch einmal auf dem Prozessor.';

/**
 * Exports, and does it once more on the processor when the graphics card fails. `hinweis` says so in the result; it
 * gets the reason.
 */
export async function filmMitRueckfall(
  nutzlast: ExportNutzlast,
  arbeit: Arbeit<ExportFortschritt>,
  vorher: ReturnType<typeof vorgaenger>,
  hinweis: (grund: string) => string,
): Promise<ExportErgebnis> {
  const { output } = nutzlast;
  try {
    return await exportieren(nutzlast, arbeit, vorher);
  } catch (fehler) {
    // A full disk or a missing file is no fault of the card, and hours of work would end there once more.
    const karteSchuld = (fehler as Error | null)?.cause instanceof Lauffehler;
    if (!output.beschleunigung || arbeit.signal.aborted || !karteSchuld) throw fehler;
    const zeiten = { vorbereiten: 0, aufbauen: 0, rechnen: 0 };
    arbeit.melden({ phase: 'vorbereiten', text: NOCH_EINMAL, percent: 0, zeiten });
    const ohneKarte = { ...nutzlast, output: { ...output, beschleunigung: '' } };
    const ergebnis = await exportieren(ohneKarte, arbeit, vorher);
    return { ...ergebnis, hinweis: hinweis(fehlertext(fehler).split('\n')[0]!.replace(/\.$/, '')) };
  }
}
