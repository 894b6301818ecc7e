declare const achse: unique symbol;

/** From where a time can count. A subsystem with another beginning adds it here. */
export type Zeitbezug =
  /** From the start of a media file. */
  | 'datei'
  /** From the start of the stretch of a file that was heard or measured. */
  | 'abschnitt'
  /** From the start of a clip on the timeline: at double speed half as many as of its file. */
  | 'clip'
  /** From the start of the timeline. */
  | 'film'
  /** From the start of a take that was cut from a recording. */
  | 'take'
  /** From the start of a line in an ad's cut plan; it runs on where something was cut out. */
  | 'eintrag'
  /** From the start of an ad that is still a plan. */
  | 'plan';

/**
 * Seconds that say from where they count, so that those of a file don't pass for those of the film. Plain numbers fit
 * everywhere, and what is computed from seconds is a plain number again.
 */
export type Sekunden<A extends Zeitbezug> = number & { readonly [achse]?: A };
