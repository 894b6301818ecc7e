import { ausschnitt } from '../medien/ausschnitt.ts';
import type { Befund } from '../medien/befund.ts';
import { zahl } from '../medien/ffprobe.ts';
import { BILDSPUR } from '../medien/spuren.ts';
import type { Auftritt } from './auftritt.ts';
import type { Lauf } from './lauf.ts';
import { type Bilderstrom, filmzeiten, imTakt, quellzeitBei } from './takt.ts';

/** Seconds that are read before a clip's first frame, so that the picture is there that shows then. */
const ANLAUF = 0.25;

const rateAus = (bruch: string | undefined) => {
  const [zaehler = 0, nenner = 1] = (bruch ?? '').split('/').map(Number);
  return zaehler / nenner || 30;
};

/** The pictures of a clip's file for the frames in which it shows. */
export async function dateibilder(
  lauf: Lauf,
  auftritt: Auftritt,
  pfad: string,
  quelle: Befund,
): Promise<Bilderstrom> {
  if (quelle.standbild) return { marke: lauf.eingabe(await ausschnitt(pfad), BILDSPUR), einzeln: true };
  const { clip, von, bis, steht } = auftritt;
  const erste = quellzeitBei(clip, steht ?? lauf.zeit(von));
  const letzte = quellzeitBei(clip, steht ?? lauf.zeit(bis)) + ANLAUF;
  // A recording's sound may go on when its picture has ended.
  const ende = zahl(quelle.bild?.duration) || quelle.dauer;
  const anlauf = Math.max(ANLAUF, 2 / rateAus(quelle.bild?.avg_frame_rate));
  const ab = Math.max(0, Math.min(erste, ende - ANLAUF) - anlauf);
  const spur = lauf.eingabe(await ausschnitt(pfad, { von: ab, bis: letzte }), BILDSPUR);
  return imTakt(lauf, auftritt, spur, filmzeiten(clip, ab, letzte), ab);
}
