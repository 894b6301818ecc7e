/** Ends work that nobody wants any more; no failure of the work itself. */
export class Abgebrochen extends Error {
  readonly abgebrochen = true;
  constructor(satz = 'Abgebrochen') {
    super(satz);
  }
}

/** Whether a caught value stands for a cancel. */
export const istAbbruch = (fehler: unknown): boolean =>
  (fehler as { abgebrochen?: unknown } | null)?.abgebrochen === true;
