/** Milliseconds between two times at which the playing film writes the playhead. */
export const KOPF_SCHREIBEN_MS = 33;

/** However long a frame took, the film goes on by no more than this many seconds. */
const LAENGSTER_SCHRITT = 0.25;

/** The playhead was moved by somebody else when it is farther than this from where the clock left it. */
const FREMD = 0.02;

/** The time of the playing film. */
export interface Uhrstand {
  zeit: number;
  /** When the last frame came, and when the playhead was last written, in milliseconds. */
  zuletzt: number;
  schriftzeit: number;
  /** What the clock last wrote into the playhead. */
  geschrieben: number;
}

/** The clock at the first frame of playing. */
export function uhrStarten(jetzt: number, kopf: number): Uhrstand {
  return { zeit: kopf, zuletzt: jetzt, schriftzeit: jetzt, geschrieben: kopf };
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
  kopf: number,
  ende: number,
): { uhr: Uhrstand; schreiben: boolean; amEnde: boolean } {
  const von = kopfBewegt(uhr, kopf) ? kopf : uhr.zeit;
  const zeit = Math.min(ende, von + Math.min(LAENGSTER_SCHRITT, (jetzt - uhr.zuletzt) / 1000));
  const amEnde = zeit >= ende;
  const schreiben = amEnde || jetzt - uhr.schriftzeit >= KOPF_SCHREIBEN_MS;
  const neu = schreiben
    ? { zeit, zuletzt: jetzt, schriftzeit: jetzt, geschrieben: zeit }
    : { ...uhr, zeit, zuletzt: jetzt, geschrieben: von === uhr.zeit ? uhr.geschrieben : kopf };
  return { uhr: neu, schreiben, amEnde };
}
