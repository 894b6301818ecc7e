import type { Quellfarbe } from '../../src/lib/projekt/farbtypen.ts';
import type { Medium } from '../../src/lib/projekt/typen.ts';
import { type Ausschnitt, ausschnitt } from '../medien/ausschnitt.ts';
import type { Befund } from '../medien/befund.ts';
import { farbeVon } from '../medien/bildkette.ts';
import { ffprobeZahl, gemesseneBildrate } from '../medien/ffprobe.ts';
import { BILDSPUR } from '../medien/spuren.ts';
import type { Auftritt } from './auftritt.ts';
import type { Filmlauf } from './lauf.ts';
import { type Bilderstrom, filmzeiten, imTakt, quellzeitImFilm } from './takt.ts';

/** Seconds that are read before a clip's first frame, so that the picture is there that shows then. */
const ANLAUF = 0.25;
/** Frames that are read beyond the last one: only the next one tells how long it shows. */
const NACHLAUF = 2;

/**
 * Threads that decode a file, by its size. Left alone, each of a dozen files would take all processors and hold a
 * picture in memory for each.
 */
const faeden = ({ bild }: Befund) =>
  String(Math.max(1, Math.ceil((2 * (bild?.width ?? 0) * (bild?.height ?? 0)) / (1920 * 1088))));

/** The colours of a file: as the user has set them, or as the file itself says. */
export const quellfarbe = ({ farbe }: Medium, quelle: Befund): Quellfarbe =>
  farbe?.vonHand ? farbe : farbeVon(quelle);

/** The pictures of a clip's file for the frames in which it shows. */
export async function dateibilder(
  lauf: Filmlauf,
  auftritt: Auftritt,
  pfad: string,
  quelle: Befund,
): Promise<Bilderstrom> {
  const oeffnen = async (stelle?: Ausschnitt) =>
    lauf.eingabe(['-threads', faeden(quelle), ...(await ausschnitt(pfad, stelle))], BILDSPUR);
  if (quelle.standbild) return { marke: await oeffnen(), einzeln: true };
  const { clip, von, bis, steht } = auftritt;
  const erste = quellzeitImFilm(clip, steht ?? lauf.zeit(von));
  const frame = 1 / gemesseneBildrate(quelle.bild);
  const letzte = quellzeitImFilm(clip, steht ?? lauf.zeit(bis)) + NACHLAUF * frame;
  // A recording's sound may go on when its picture has ended.
  const ende = ffprobeZahl(quelle.bild?.duration) || quelle.dauer;
  const anlauf = Math.max(ANLAUF, NACHLAUF * frame);
  const ab = Math.max(0, Math.min(erste, ende - ANLAUF) - anlauf);
  const spur = await oeffnen({ von: ab });
  return imTakt(lauf, auftritt, spur, filmzeiten(clip, ab, letzte), ab);
}
