import { standBei } from '../../lib/farbe/farbkeyframes.ts';
import { clipZeit } from '../../lib/farbe/farbziel.ts';
import { fensterVoll } from '../../lib/farbe/fenster.ts';
import { gradeVoll } from '../../lib/farbe/gradewerte.ts';
import type { Fensterpfad } from '../../lib/farbe/pfad.ts';
import { schrittwerte } from '../../lib/farbe/schritte.ts';
import type { Clip } from '../../lib/projekt/typen.ts';
import { clipDauer } from '../../lib/tempo/dauer.ts';
import { laufBeginnen, laufplatz } from '../lauf/lauf.ts';
import { editorStore } from '../store/store.ts';
import { fensterVerfolgen } from '../wiedergabe/verfolgen.ts';
import { ergebnisSetzen, schrittziel } from './schreiben.ts';

/** The tracker that runs, whatever tab is open meanwhile. */
export const verfolgung = laufplatz<Fensterpfad>();

let genug = new AbortController();

/** Ends the tracker where it is; what it has followed so far stays. */
export const verfolgungStoppen = (): void => genug.abort();

/** Seconds before a clip's end at which a tracker can still begin, and under which it begins at the start. */
const ENDE = 0.1;
const ANFANG = 0.05;

/** Lets a window follow what it shows, from the playhead to the end of the clip. */
export async function motivVerfolgen(clip: Clip, nummer: number): Promise<void> {
  const { project, playhead } = editorStore.getState();
  const medium = project.assets[clip.assetId ?? ''];
  if (!medium || verfolgung.getState().phase === 'laeuft') return;
  const von = Math.max(0, Math.min(clipDauer(clip) - ENDE, clipZeit(clip, playhead)));
  const ziel = schrittziel(clip, nummer);
  const lauf = laufBeginnen({
    was: 'Die Verfolgung',
    clipIds: [clip.id],
    stelle: ziel.knotenId,
    platz: verfolgung,
  });
  genug = new AbortController();
  const { fenster } = gradeVoll(schrittwerte(standBei(clip, von), nummer));
  const verlauf = await lauf.tun(({ signal, melden }) =>
    fensterVerfolgen(clip, medium, fensterVoll(fenster), {
      von,
      melden,
      signal: AbortSignal.any([signal, genug.signal]),
    }),
  );
  if (!verlauf) return;
  const gesetzt = ergebnisSetzen(lauf, ziel, (werte) => ({
    fenster: { ...fensterVoll(werte.fenster), an: true, verlauf },
  }));
  const spaeter = von > ANFANG;
  const verfolgte = verlauf.length - (spaeter ? 1 : 0);
  // Who blurs a face must know where it stays bare.
  const davor = spaeter ? ' Vor dem Abspielkopf steht das Fenster still.' : '';
  if (gesetzt) editorStore.getState().setStatus(`Tracker: ${verfolgte} Positionen verfolgt.${davor}`);
}
