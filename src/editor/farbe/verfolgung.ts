import { mitWort } from '../../lib/anzeige/zahlen.ts';
import { standBei } from '../../lib/farbe/farbkeyframes.ts';
import { clipZeit } from '../../lib/farbe/farbziel.ts';
import { fensterVoll } from '../../lib/farbe/fenster.ts';
import { gradeVoll } from '../../lib/farbe/gradewerte.ts';
import type { Fensterpfad } from '../../lib/farbe/pfad.ts';
import { schrittwerte } from '../../lib/farbe/schritte.ts';
import { unsichereStellen, wegFortsetzen } from '../../lib/farbe/verfolgungsweg.ts';
import type { Clip } from '../../lib/projekt/typen.ts';
import { clipDauer } from '../../lib/tempo/dauer.ts';
import { zeitMinSek } from '../../lib/zeitachse/zeittext.ts';
import { laufBeginnen, laufplatz } from '../lauf/lauf.ts';
import { editorStore } from '../store/store.ts';
import { fensterVerfolgen } from '../wiedergabe/verfolgen.ts';
import { ergebnisSetzen, schrittziel } from './schreiben.ts';

/** The tracker that runs, whatever tab is open meanwhile. */
export const verfolgung = laufplatz<Fensterpfad>();

let genug = new AbortController();

/** Ends the tracker where it is; what it has followed so far stays. */
export const verfolgungStoppen = (): void => genug.abort();

/** Seconds before a clip's end at which a tracker can still begin. */
const ENDE = 0.1;

/** Lets a window follow what it shows, from the playhead to the end of the clip. What it has followed before stays. */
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
  const fenster = fensterVoll(gradeVoll(schrittwerte(standBei(clip, von), nummer)).fenster);
  const neu = await lauf.tun(({ signal, melden }) =>
    fensterVerfolgen(clip, medium, fenster, {
      von,
      melden,
      signal: AbortSignal.any([signal, genug.signal]),
    }),
  );
  if (!neu) return;
  const verlauf = wegFortsetzen(fenster.verlauf, neu);
  const gesetzt = ergebnisSetzen(lauf, ziel, (werte) => ({
    fenster: { ...fensterVoll(werte.fenster), an: true, verlauf },
  }));
  if (!gesetzt) return;
  // Who blurs a face must know where it stays bare.
  const davor = verlauf[0]!.t > 0 ? ' Vor dem Abspielkopf steht das Fenster still.' : '';
  const stellen = unsichereStellen(verlauf, clipDauer(clip)).map((t) => zeitMinSek(clip.start + t));
  const nachsehen = stellen.length
    ? ` Das Motiv war nicht immer sicher zu finden. Sieh nach bei ${stellen.slice(0, 5).join(' · ')}${stellen.length > 5 ? ' …' : ''}`
    : '';
  editorStore
    .getState()
    .setStatus(`Tracker: ${mitWort(neu.length, 'Position', 'Positionen')} verfolgt.${davor}${nachsehen}`);
}
