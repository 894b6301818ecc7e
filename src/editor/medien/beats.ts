import { velmo } from '../../bruecke/zugang.ts';
import type { Clip, Medium } from '../../lib/projekt/typen.ts';
import type { Sekunden } from '../../lib/sekunden.ts';
import { beatsWaehlen, type Takt } from '../../lib/ton/beats.ts';
import { einsatzKurve } from '../../lib/ton/einsatzkurve.ts';
import { clipBeats } from '../../lib/zeitachse/einrasten.ts';
import { laufBeginnen, laufplatz } from '../lauf/lauf.ts';
import { editorStore } from '../store/store.ts';

/** Finds the beat in the sound of a file; fails with a sentence for the user. */
export async function beatsErkennen(pfad: string, dauer: number): Promise<Takt> {
  if (!velmo) throw new Error('Keine Verbindung zu FFmpeg.');
  const ton = await velmo.pcm(pfad, 0, Math.max(1, dauer));
  if (!ton) throw new Error('Der Ton ließ sich nicht lesen.');
  return beatsWaehlen(einsatzKurve(new Float32Array(ton)));
}

/** What was found, and what it is good for. */
export const taktworte = ({ beats, bpm }: Takt): string =>
  beats.length
    ? `${beats.length} Beats erkannt · ${bpm} BPM. Clips rasten jetzt auf dem Takt ein.`
    : 'Keine Beats gefunden.';

/** One search at a time; `stelle` of its run is the file. */
export const beatsuche = laufplatz<Takt>();

/** Finds the beat of a file and keeps it there: all clips of it share it. */
export async function beatsSetzen({ id, path, duration }: Medium): Promise<void> {
  const { updateAsset, setStatus } = editorStore.getState();
  const lauf = laufBeginnen<Takt>({
    was: 'Die Beat-Erkennung',
    stelle: id,
    jedeZeitachse: true,
    platz: beatsuche,
  });
  setStatus('Beats werden erkannt…');
  const takt = await lauf.tun(() => beatsErkennen(path, duration));
  if (!takt) return;
  if (!takt.beats.length) {
    beatsuche.setState({
      fehler: 'Kein gleichmäßiger Takt gefunden. Bei Sprache ohne Musik ist das normal.',
    });
    setStatus(taktworte(takt));
    return;
  }
  lauf.schreiben(() => {
    updateAsset(id, takt, path);
    setStatus(taktworte(takt));
  });
}

/** Sets a marker on every beat that a clip plays, in one step. */
export function beatsAlsMarker(clip: Clip, beats: readonly Sekunden<'datei'>[]): void {
  const { addMarkers, setStatus } = editorStore.getState();
  const anzahl = () => editorStore.getState().project.markers.length;
  const vorher = anzahl();
  addMarkers(clipBeats(clip, beats).map((zeit) => clip.start + zeit));
  const neue = anzahl() - vorher;
  setStatus(neue ? `${neue} Marker auf die Beats gesetzt.` : 'Auf den Beats stehen schon Marker.');
}
