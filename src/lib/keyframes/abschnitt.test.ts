/*
 * Holds the easing of keyframes against progress measured in a browser, then checks what a segment
 * makes of it. The first test calls the curve with bare control points; the later ones go through
 * keyframes, whose handles come from a preset or are written out. Together they fix the values at
 * and beyond the ends, the holding of a value, and which segments count as straight.
 */
import { expect, it } from 'vitest';
import { abschnittGerade, abschnittWert, bezier, hatKurven } from './abschnitt.ts';
import { vorlageAufAbschnitt } from './tabelle.ts';

/**
 * Each row of measured progress lists its numbers in this order, so a share added or moved here
 * needs new measurements in every row. The shares lie close to both ends because steep and flat
 * starts show there.
 */
const STELLEN = [0.01, 0.1, 0.25, 0.4, 0.5, 0.6, 0.75, 0.9, 0.99];

/** Progress of animations in Chromium 156 with `easing: cubic-bezier(…)`, at these shares of their duration. */
const BROWSER: [kurve: [number, number, number, number], fortschritt: number[]][] = [
  [
    [0.25, 0.1, 0.25, 1],
    [0.0044878, 0.0947963, 0.4085106, 0.6825405, 0.8024034, 0.8852293, 0.960459, 0.9943165, 0.9999463],
  ],
  [
    [0.42, 0, 1, 1],
    [0.0001869, 0.0170266, 0.0934647, 0.2148609, 0.3153567, 0.4291198, 0.6218619, 0.8394278, 0.9830903],
  ],
  [
    [0.42, 0, 0.58, 1],
    [0.0001898, 0.0197225, 0.1291619, 0.3318838, 0.5, 0.6681162, 0.8708381, 0.9802775, 0.9998102],
  ],
  [
    [0.65, 0, 0.35, 1],
    [0.0000798, 0.0089425, 0.0707967, 0.252116, 0.5, 0.747884, 0.9292033, 0.9910575, 0.9999202],
  ],
  [
    [0.34, 0, 0.64, 1.56],
    [0.0004474, 0.0423792, 0.2365823, 0.5230519, 0.7247143, 0.9057377, 1.0878924, 1.1047726, 1.0150355],
  ],
  [
    [0.36, -0.56, 0.66, 1],
    [-0.0150355, -0.1047726, -0.0878924, 0.0942623, 0.2752857, 0.4769481, 0.7634177, 0.9576208, 0.9995526],
  ],
  [
    [0.25, 0, 0.9, 1],
    [0.0005075, 0.0362169, 0.1585041, 0.3165162, 0.4324524, 0.553338, 0.7384611, 0.9165808, 0.9975534],
  ],
  [
    [1, 0, 0, 1],
    [0.0000337, 0.0037617, 0.0297246, 0.1113973, 0.5, 0.8886027, 0.9702754, 0.9962383, 0.9999663],
  ],
  [
    [0, 1, 1, 0],
    [0.1567094, 0.3874003, 0.4790555, 0.4987932, 0.5, 0.5012068, 0.5209445, 0.6125997, 0.8432906],
  ],
  [
    [1, 0, 1, 0],
    [0, 0.0000411, 0.0007645, 0.003838, 0.00878, 0.0182317, 0.0506692, 0.1538538, 0.4829171],
  ],
  [
    [0, 0, 0, 1],
    [0.1192477, 0.4463304, 0.6905508, 0.8286506, 0.8898816, 0.934136, 0.9764454, 0.9965093, 0.9999665],
  ],
];

it.each(BROWSER)('eases like cubic-bezier(%s) in the browser', (kurve, fortschritt) => {
  fortschritt.forEach((soll, i) => {
    // Five digits allow a difference of 0.000005, so the search for the curve's parameter must
    // stay much finer than that.
    expect(bezier(...kurve, STELLEN[i]!)).toBeCloseTo(soll, 5);
  });
  // Outside the duration the progress stays at 0 or 1, even for curves that overshoot on the way.
  expect([bezier(...kurve, -0.2), bezier(...kurve, 1.2)]).toEqual([0, 1]);
});

it('a segment starts and ends with the values of its keyframes, whatever runs between them', () => {
  const gerade = [
    { t: 1, v: 10 },
    { t: 2, v: 20 },
  ];
  const [a, b] = vorlageAufAbschnitt(gerade, 0, 'ueberschwingen');
  // The times 0 and 3 lie outside the segment and get the value of the nearer end.
  expect([0, 1, 2, 3].map((t) => abschnittWert(a!, b!, t))).toEqual([10, 10, 20, 20]);
  // The curve may pass its target: progress of about 1.121 at 0.84 of the way gives 10 + 10 *
  // 1.121.
  expect(abschnittWert(a!, b!, 1.84)).toBeCloseTo(21.21, 2);

  const halt = { t: 1, v: 10, halt: true } as const;
  // The end is tested before the hold, so the jump to 20 comes exactly at the second keyframe.
  expect([1.999, 2].map((t) => abschnittWert(halt, gerade[1]!, t))).toEqual([10, 20]);
});

it('holds and explicit straight handles are no curves', () => {
  const liste = [
    { t: 0, v: 0 },
    { t: 1, v: 1 },
  ];
  const gerade = vorlageAufAbschnitt(liste, 0, 'linear');
  expect(gerade[0]).toHaveProperty('raus');
  expect(abschnittGerade(gerade[0]!, gerade[1]!)).toBe(true);
  // The handle alone would bend the segment, but a hold outranks it.
  expect(hatKurven([{ t: 0, v: 0, halt: true, raus: [0.9, 0] }, liste[1]!])).toBe(false);
  expect(hatKurven(vorlageAufAbschnitt(liste, 0, 'weich'))).toBe(true);
});
