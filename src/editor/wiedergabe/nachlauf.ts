/**
 * An element that strays from the clock by more than `ab` seconds is faster or slower by the share `schub`, until it
 * is back. That is heard a little, so what is heard may stray farther and comes back slowly.
 */
const NACHLAUF = { hoerbar: { ab: 0.035, schub: 0.04 }, stumm: { ab: 0.03, schub: 0.25 } };

/** Close enough to go on at the plain speed. */
const EINGEHOLT = 0.008;

/** The speed for an element that should play at `tempo`, plays at `bisher` and is `rueckstand` seconds behind. */
export function nachlaufrate(tempo: number, bisher: number, rueckstand: number, hoerbar: boolean): number {
  const { ab, schub } = NACHLAUF[hoerbar ? 'hoerbar' : 'stumm'];
  const rate = tempo * (1 + Math.sign(rueckstand) * schub);
  // Once under way it comes back whole: each change of speed costs the browser a moment.
  const holtAuf = Math.abs(bisher - rate) < (schub * tempo) / 2;
  return Math.abs(rueckstand) > (holtAuf ? EINGEHOLT : ab) ? rate : tempo;
}
