/*
 * Checks at double speed how lag, present speed and audibility together decide an element's next
 * speed.
 */
import { expect, test } from 'vitest';
import { nachlaufrate } from './nachlauf.ts';

// A lag of 0.02 keeps 2.08 but not 2.5: heard, only speeds within 0.04 of 2.08 count as catching
// up.
test.each([
  { fall: 'stays while it is nearly right', bisher: 2, rueckstand: 0.02, hoerbar: true, rate: 2 },
  { fall: 'is a little faster when it is late', bisher: 2, rueckstand: 0.05, hoerbar: true, rate: 2.08 },
  { fall: 'goes on so until it is back', bisher: 2.08, rueckstand: 0.02, hoerbar: true, rate: 2.08 },
  { fall: 'and then plays plainly', bisher: 2.08, rueckstand: 0.005, hoerbar: true, rate: 2 },
  { fall: 'hurries unheard', bisher: 2, rueckstand: 0.05, hoerbar: false, rate: 2.5 },
  { fall: 'but not into a cut where it is heard', bisher: 2.5, rueckstand: 0.02, hoerbar: true, rate: 2 },
  { fall: 'waits when it is early', bisher: 2, rueckstand: -0.05, hoerbar: true, rate: 1.92 },
])('an element at double speed $fall', ({ bisher, rueckstand, hoerbar, rate }) => {
  // Rounding in 2 × 1.04 is tolerated; the default tolerance of 0.005 still separates 2 from 2.08.
  expect(nachlaufrate(2, bisher, rueckstand, hoerbar)).toBeCloseTo(rate);
});
