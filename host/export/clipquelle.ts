import { liestWeiter } from '../../src/lib/export/weiterlesen.ts';
import { RGB_MATRIX } from '../../src/lib/farbe/eingang.ts';
import type { Quellfarbe } from '../../src/lib/projekt/farbtypen.ts';
import type { Medium } from '../../src/lib/projekt/typen.ts';
import type { Sekunden } from '../../src/lib/sekunden.ts';
import { ausschnitt } from '../medien/ausschnitt.ts';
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
  String(Math.max(1, Math.round(2 * Math.sqrt(((bild?.width ?? 0) * (bild?.height ?? 0)) / (1920 * 1080)))));

/** The colours of a file: as the user has set them, or as the file itself says. */
export function quellfarbe({ farbe }: Medium, quelle: Befund): Quellfarbe {
  const gelesen = farbeVon(quelle);
  if (!farbe?.vonHand) return gelesen;
  return gelesen.matrix === RGB_MATRIX ? { ...farbe, matrix: RGB_MATRIX } : farbe;
}

/** Second from which a clip's file has to be read for the first of some frames. */
function leseanfang(lauf: Filmlauf, { clip, von, steht }: Auftritt, quelle: Befund): Sekunden<'datei'> {
  if (quelle.standbild) return 0;
  const erste = quellzeitImFilm(clip, steht ?? lauf.zeit(von));
  // A recording's sound may go on when its picture has ended.
  const ende = ffprobeZahl(quelle.bild?.duration) || quelle.dauer;
  const anlauf = Math.max(ANLAUF, NACHLAUF / gemesseneBildrate(quelle.bild));
  return Math.max(0, Math.min(erste, ende - ANLAUF) - anlauf);
}

/** The pictures of a clip's file for the frames in which it shows. */
export async function dateibilder(
  lauf: Filmlauf,
  auftritt: Auftritt,
  pfad: string,
  quelle: Befund,
): Promise<Bilderstrom> {
  const { clip, bis, steht } = auftritt;
  // A clip that the page finishes has a file of its own for each part of it.
  const name = `${clip.id} ${pfad}`;
  // A run is built from its beginning, so whoever asks later needs later pictures.
  let lesung = lauf.gelesene.get(name);
  if (!lesung) {
    // In a transition both show at once: all that lies between them in the file would have to be kept until then.
    if (steht === undefined)
      lesung = [...lauf.gelesene.values()].find((eine) => eine.pfad === pfad && liestWeiter(eine.clip, clip));
    if (!lesung) {
      const ab = leseanfang(lauf, auftritt, quelle);
      const argumente = await ausschnitt(pfad, quelle.standbild ? {} : { von: ab });
      const strom = lauf.eingabe(['-threads', faeden(quelle), ...argumente], BILDSPUR);
      lesung = { strom, pfad, ab, clip };
    }
    lauf.gelesene.set(name, Object.assign(lesung, { clip }));
  }
  const spur = lauf.graph.anteil(lesung.strom);
  if (quelle.standbild) return { marke: spur, einzeln: true };
  const letzte = quellzeitImFilm(clip, steht ?? lauf.zeit(bis)) + NACHLAUF / gemesseneBildrate(quelle.bild);
  return imTakt(lauf, auftritt, spur, filmzeiten(clip, lesung.ab, letzte), lesung.ab);
}
