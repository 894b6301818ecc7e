import { begrenzt } from '../../lib/begrenzt.ts';
import type { Sekunden } from '../../lib/sekunden.ts';

/** Milliseconds between two times at which the playing film writes the playhead. */
export const KOPF_SCHREIBEN_MS = 33;

/**
 * However long a frame took, the film goes on by no more than this many seconds. While the page hangs its media play on;
 * the film has to be where they are then, or all of them would jump back.
 */
const LAENGSTER_SCHRITT = 2;

/** For so many milliseconds after a start or a jump the clock waits for the media. */
const ANLAUF_MS = 500;

/** By no more than this many seconds the film is ever ahead of its media: a machine that can't keep up plays slower. */
const HALT = 0.1;

/** The playhead was moved by somebody else when it is farther than this from where the clock left it. */
const FREMD = 0.02;

/** The time of the playing film. */
export interface Uhrstand {
  zeit: Sekunden<'film'>;
  /** The same one frame earlier. */
  davor: Sekunden<'film'>;
  /** When the last frame came, and when the playhead was last written, in milliseconds. */
  zuletzt: number;
  schriftzeit: number;
  /** What the clock last wrote into the playhead. */
  geschrieben: number;
  /** Where and when the film began to play, or was taken up after a jump. */
  start: { zeit: number; um: number };
}

/** The clock at the first frame of playing. */
export function uhrStarten(jetzt: number, kopf: Sekunden<'film'>): Uhrstand {
  return {
    zeit: kopf,
    davor: kopf,
    zuletzt: jetzt,
    schriftzeit: jetzt,
    geschrieben: kopf,
    start: { zeit: kopf, um: jetzt },
  };
}

/** Whether the playhead is no longer where the clock left it. */
export const kopfBewegt = ({ geschrieben }: Uhrstand, kopf: number): boolean =>
  Math.abs(kopf - geschrieben) > FREMD;

/**
 * The clock one frame later. A playhead that was moved meanwhile wins. `schreiben` says that it is time to write the
 * playhead again, `amEnde` that the film is over.
 */
export function uhrWeiter(
  uhr: Uhrstand,
  jetzt: number,
  kopf: Sekunden<'film'>,
  ende: number,
): { uhr: Uhrstand; schreiben: boolean; amEnde: boolean } {
  const von = kopfBewegt(uhr, kopf) ? { ...uhrStarten(jetzt, kopf), zuletzt: uhr.zuletzt } : uhr;
  const schritt = begrenzt((jetzt - uhr.zuletzt) / 1000, 0, LAENGSTER_SCHRITT);
  const zeit = Math.min(ende, von.zeit + schritt);
  const amEnde = zeit >= ende;
  const schreiben = amEnde || jetzt - von.schriftzeit >= KOPF_SCHREIBEN_MS;
  const neu = { ...von, zeit, davor: von.zeit, zuletzt: jetzt };
  return { uhr: schreiben ? { ...neu, schriftzeit: jetzt, geschrieben: zeit } : neu, schreiben, amEnde };
}

/**
 * The clock of a film whose media are `rueckstand` seconds behind. They need a moment to start; the film begins with
 * them, so that sound and picture of several files are together from the first frame on. Later it only waits for those
 * that fall behind.
 */
export function uhrMitMedien(uhr: Uhrstand, rueckstand: number): Uhrstand {
  const { start, zuletzt, zeit, davor } = uhr;
  const laeuftAn = zuletzt - start.um <= ANLAUF_MS;
  const zuviel = laeuftAn ? rueckstand : rueckstand - HALT;
  // Once under way it stands still, but never goes back over a cut.
  return zuviel <= 0 ? uhr : { ...uhr, zeit: Math.max(laeuftAn ? start.zeit : davor, zeit - zuviel) };
}
