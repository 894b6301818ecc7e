import fc from 'fast-check';

/**
 * Any thousandth from `min` to `max`, each as likely. `fc.double` takes each exponent as likely, so that nearly
 * all of its numbers are 0 to the eye.
 */
export const zufallszahl = (min: number, max: number) =>
  fc.integer({ min: min * 1000, max: max * 1000 }).map((tausendstel) => tausendstel / 1000);
