/** How far long work is. */
export interface Fortschritt {
  text: string;
  prozent: number;
}

/** What long work gets, in the window as in the host. */
export interface Arbeit<S = Fortschritt> {
  /** Aborts when nobody wants the result any more. Runs of ffmpeg, downloads and timers take it as it is. */
  readonly signal: AbortSignal;
  /** Tells everybody who waits how far the work is. */
  readonly melden: (stand: S) => void;
}

/** What somebody who waits may bring: a way to leave early, and an ear for the progress. */
export type Wunsch<S = Fortschritt> = Partial<Arbeit<S>>;
