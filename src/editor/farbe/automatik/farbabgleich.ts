import { farbAbgleich, type Kanalstatistik, statistik } from '../../../lib/farbe/abgleich.ts';
import { standBei } from '../../../lib/farbe/farbkeyframes.ts';
import { clipZeit } from '../../../lib/farbe/farbziel.ts';
import type { Clip, Medium } from '../../../lib/projekt/typen.ts';
import { cliplaufBeginnen } from '../../lauf/cliplauf.ts';
import { editorStore } from '../../store/store.ts';
import { gesehenesBild } from '../../wiedergabe/gesehen.ts';
import { ergebnisSetzen, schrittziel } from '../schreiben.ts';

/** Height of the compared pictures in pixels. */
const HOEHE = 160;

type Farbstaende = Pick<Clip, 'grade' | 'gradeKnoten' | 'farbKf'>;

/** Mean and spread of the picture in the middle of a clip, as it is after some of its steps and its sliders. */
async function mitteMessen(clip: Clip, medium: Medium, davor: Farbstaende): Promise<Kanalstatistik | null> {
  const bild = await gesehenesBild(clip, medium, clip.in + (clip.out - clip.in) / 2, HOEHE, davor, clip);
  return bild && statistik(bild.data);
}

/** Lift and gain that make a clip look like another one, after some of its own steps. */
export async function abgleichRechnen(
  clip: Clip,
  davor: Farbstaende,
  vorbild: Clip,
): Promise<ReturnType<typeof farbAbgleich>> {
  const { assets } = editorStore.getState().project;
  const messen = (einer: Clip, stand: Farbstaende) => {
    const medium = assets[einer.assetId ?? ''];
    return medium ? mitteMessen(einer, medium, stand) : null;
  };
  const [eigene, fremde] = await Promise.all([messen(clip, davor), messen(vorbild, vorbild)]).catch(() => []);
  if (!eigene || !fremde) throw new Error('Color Match: Bild ließ sich nicht lesen.');
  return farbAbgleich(eigene, fremde);
}

/** Gives a step of a clip the lift and gain that make its picture look like that of another clip. */
export async function farbenUebernehmen(clip: Clip, nummer: number, vorbild: Clip): Promise<void> {
  const { project, playhead, setStatus } = editorStore.getState();
  const anderes = project.assets[vorbild.assetId ?? ''];
  if (!anderes) return;
  const ziel = schrittziel(clip, nummer);
  const lauf = cliplaufBeginnen(clip, { was: 'Color Match', imFilm: true });
  setStatus('Color Match: Farben werden verglichen…');
  // What the step gets is what it has to change.
  const { grade, gradeKnoten } = standBei(clip, clipZeit(clip, playhead));
  const davor = nummer ? { grade, gradeKnoten: gradeKnoten.slice(0, nummer - 1) } : {};
  const abgleich = await lauf.tun(() => abgleichRechnen(clip, davor, vorbild));
  if (abgleich && ergebnisSetzen(lauf, ziel, { lift: abgleich.lift, gain: abgleich.gain }))
    setStatus(`Color Match: Farben an „${anderes.name}" angeglichen.`);
}
