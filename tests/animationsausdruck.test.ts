/*
 * Has FFmpeg evaluate the expressions of each animation for a whole clip and compares every value
 * with what `animStand` gives for the same moment. It needs `ffmpeg` on the path.
 */
import { execFileSync } from 'node:child_process';
import { expect, test } from 'vitest';
import { type Animationsstand, animAusdruecke, animStand } from '../src/lib/animation/stand.ts';
import { ANIMATIONEN } from '../src/lib/animation/tabelle.ts';

/** FFmpeg computes each motion as the monitor does. */
const LAENGE = 1.3;
/**
 * Times `LAENGE` this has to be a whole number, as it is the expected count of values: 50 * 1.3 =
 * 65.
 */
const RATE = 50;

/** The values of an expression for every frame of the clip. */
function gerechnet(ausdruecke: string[]): number[][] {
  // Each expression becomes a channel of a sound whose sample rate is the frame rate, so one
  // sample is one frame.
  const quelle = `aevalsrc=exprs='${ausdruecke.join('|')}':s=${RATE}:d=${LAENGE}`;
  const argumente = ['-v', 'error', '-f', 'lavfi', '-i', quelle, '-f', 'f64le', '-'];
  const bytes = execFileSync('ffmpeg', argumente);
  const werte = new Float64Array(bytes.buffer, bytes.byteOffset, bytes.length / 8);
  // The channels come interleaved: of three expressions, the second has the values 1, 4, 7 and so
  // on.
  return ausdruecke.map((_, k) => Array.from(werte).filter((_, i) => i % ausdruecke.length === k));
}

const einzeln = ANIMATIONEN.filter(({ id }) => id !== 'keine').map(({ seite, id }) => ({ [seite]: id }));
/**
 * Both durations together are far longer than the clip, so the two sides also have to agree on how
 * they are limited.
 */
const gemischt = { ein: 'rolle', aus: 'wirbel', kombo: 'puls', dauerEin: 1, dauerAus: 9 };

test.each([...einzeln, gemischt])('%o', (animation) => {
  const ausdruecke = Object.entries(animAusdruecke(animation, LAENGE));
  gerechnet(ausdruecke.map(([, text]) => text)).forEach((werte, k) => {
    const feld = ausdruecke[k]![0] as keyof Animationsstand;
    expect(werte).toHaveLength(RATE * LAENGE);
    werte.forEach((wert, i) => {
      expect(wert, `${feld} bei ${i}`).toBeCloseTo(animStand(animation, i / RATE, LAENGE)[feld], 4);
    });
  });
});
