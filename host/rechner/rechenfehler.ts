/** A job that ended without a value: what it was, in German, and whether it was stopped instead of failing. */
export class Rechenfehler extends Error {
  constructor(
    satz: string,
    readonly abgebrochen = false,
  ) {
    super(satz);
  }
}
