import { farbAbgleich, type Kanalstatistik, statistik } from '../../../lib/farbe/abgleich.ts';
import { standBei } from '../../../lib/farbe/farbkeyframes.ts';
import type { Clip, Medium } from '../../../lib/projekt/typen.ts';
import { editorStore } from '../../store/store.ts';
import { gesehenesBild } from '../../wiedergabe/gesehen.ts';
import { clipZeit, spaeterBeginnen, spaeterSetzen } from '../schreiben.ts';

/** Height of the compared pictures in pixels. */
const HOEHE = 160;

/** Mean and spread of the picture in the middle of a clip, as it is after some of its steps. */
async function mitteMessen(
  clip: Clip,
  medium: Medium,
  davor: Pick<Clip, 'grade' | 'gradeKnoten'>,
): Promise<Kanalstatistik | null> {
  const bild = await gesehenesBild(clip, medium, clip.in + (clip.out - clip.in) / 2, HOEHE, davor);
  return bild && statistik(bild.data);
}

/** Gives a step of a clip the lift and gain that make its picture look like that of another clip. */
export async function farbenUebernehmen(clip: Clip, nummer: number, vorbild: Clip): Promise<void> {
  const { project, playhead, setStatus, setFehler } = editorStore.getState();
  const [medium, anderes] = [clip, vorbild].map(({ assetId }) => project.assets[assetId ?? '']);
  if (!medium || !anderes) return;
  const ziel = spaeterBeginnen(clip, nummer);
  setStatus('Color Match: Farben werden verglichen…');
  // What the step gets is what it has to change.
  const { grade, gradeKnoten } = standBei(clip, clipZeit(clip, playhead));
  const davor = nummer ? { grade, gradeKnoten: gradeKnoten.slice(0, nummer - 1) } : {};
  const messungen = await Promise.all([
    mitteMessen(clip, medium, davor),
    mitteMessen(vorbild, anderes, vorbild),
  ]).catch(() => []);
  const [eigene, fremde] = messungen;
  if (!eigene || !fremde) return setFehler('Color Match: Bild ließ sich nicht lesen.');
  const { lift, gain } = farbAbgleich(eigene, fremde);
  if (spaeterSetzen(ziel, () => ({ lift, gain })))
    setStatus(`Color Match: Farben an „${anderes.name}" angeglichen.`);
}
