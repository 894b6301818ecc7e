import { farbAbgleich, type Kanalstatistik, statistik } from '../../../lib/farbe/abgleich.ts';
import { standBei } from '../../../lib/farbe/farbkeyframes.ts';
import type { Clip, Medium } from '../../../lib/projekt/typen.ts';
import { laufBeginnen } from '../../lauf/lauf.ts';
import { editorStore } from '../../store/store.ts';
import { gesehenesBild } from '../../wiedergabe/gesehen.ts';
import { clipZeit, ergebnisSetzen, schrittziel } from '../schreiben.ts';

/** Height of the compared pictures in pixels. */
const HOEHE = 160;

/** Mean and spread of the picture in the middle of a clip, as it is after some of its steps and its sliders. */
async function mitteMessen(
  clip: Clip,
  medium: Medium,
  davor: Pick<Clip, 'grade' | 'gradeKnoten'>,
): Promise<Kanalstatistik | null> {
  const bild = await gesehenesBild(clip, medium, clip.in + (clip.out - clip.in) / 2, HOEHE, davor, clip);
  return bild && statistik(bild.data);
}

/** Gives a step of a clip the lift and gain that make its picture look like that of another clip. */
export async function farbenUebernehmen(clip: Clip, nummer: number, vorbild: Clip): Promise<void> {
  const { project, playhead, setStatus } = editorStore.getState();
  const [medium, anderes] = [clip, vorbild].map(({ assetId }) => project.assets[assetId ?? '']);
  if (!medium || !anderes) return;
  const ziel = schrittziel(clip, nummer);
  const lauf = laufBeginnen({ was: 'Color Match', clipIds: [clip.id] });
  setStatus('Color Match: Farben werden verglichen…');
  // What the step gets is what it has to change.
  const { grade, gradeKnoten } = standBei(clip, clipZeit(clip, playhead));
  const davor = nummer ? { grade, gradeKnoten: gradeKnoten.slice(0, nummer - 1) } : {};
  const abgleich = await lauf.tun(async () => {
    const [eigene, fremde] = await Promise.all([
      mitteMessen(clip, medium, davor),
      mitteMessen(vorbild, anderes, vorbild),
    ]).catch(() => []);
    if (!eigene || !fremde) throw new Error('Color Match: Bild ließ sich nicht lesen.');
    return farbAbgleich(eigene, fremde);
  });
  if (abgleich && ergebnisSetzen(lauf, ziel, () => ({ lift: abgleich.lift, gain: abgleich.gain })))
    setStatus(`Color Match: Farben an „${anderes.name}" angeglichen.`);
}
