/*
 * Checks how the probe's raw colour fields become the values the program works with, and which of
 * them `angenommen` lists as assumed. One test reads no fields at all, the table changes single
 * fields of a complete record, and the last looks only at bit depths.
 */
import { expect, test } from 'vitest';
import { bitsAusPixelformat, quellFarbeAus } from './quellfarbe.ts';
import type { FarbRoh } from './typen.ts';

/**
 * Every field that can be assumed is filled here, so an entry in `angenommen` comes from the field
 * a case overrides.
 */
const roh = (felder: Partial<FarbRoh>): FarbRoh => ({
  color_primaries: 'bt709',
  color_transfer: 'bt709',
  color_space: 'bt709',
  color_range: 'tv',
  pix_fmt: 'yuv420p',
  sample_aspect_ratio: '1:1',
  side_data_list: null,
  tags: { rotate: null, creation_time: null },
  ...felder,
});

test('a file without tags is read as plain Rec. 709, and every assumption is named', () => {
  expect(quellFarbeAus(null)).toEqual({
    primaer: 'bt709',
    transfer: 'bt709',
    matrix: 'bt709',
    bereich: 'tv',
    bits: 8,
    pixelSeite: 1,
    drehung: 0,
    aufgenommen: null,
    hdrMeta: null,
    angenommen: ['primaer', 'transfer', 'matrix', 'bereich', 'bits', 'pixelSeite'],
  });
});

// A ratio such as “0:1” is well formed and so not listed as assumed, though its zero makes the
// pixels square; “N/A” doesn't parse and is listed. “gbr” has no entry in the matrix names, and
// without a size the fallback is bt709. A rotation in the side data wins over the tag, even with
// the opposite sign.
test.each<[Partial<FarbRoh>, object]>([
  [{ color_primaries: ' BT2020 ' }, { primaer: 'bt2020', angenommen: [] }],
  [{ color_transfer: 'smpte170m' }, { transfer: 'bt709', angenommen: [] }],
  [{ color_space: 'gbr' }, { matrix: 'bt709', angenommen: ['matrix'] }],
  [{ color_range: 'full' }, { bereich: 'pc' }],
  [{ sample_aspect_ratio: '4:3' }, { pixelSeite: 4 / 3 }],
  [{ sample_aspect_ratio: '0:1' }, { pixelSeite: 1, angenommen: [] }],
  [{ sample_aspect_ratio: '1:0' }, { pixelSeite: 1, angenommen: [] }],
  [{ sample_aspect_ratio: 'N/A' }, { pixelSeite: 1, angenommen: ['pixelSeite'] }],
  [
    { side_data_list: [{ rotation: -90 }], tags: { rotate: '90', creation_time: 'x' } },
    { drehung: -90, aufgenommen: 'x' },
  ],
  [{ tags: { rotate: '180', creation_time: null } }, { drehung: 180 }],
  [
    { side_data_list: [{ side_data_type: 'Content light level metadata' }] },
    { hdrMeta: { mastering: null, licht: { side_data_type: 'Content light level metadata' } } },
  ],
])('%j reads as %j', (felder, erwartet) => {
  expect(quellFarbeAus(roh(felder))).toMatchObject(erwartet);
});

test('the bit depth stands in the name of the pixel format', () => {
  // Only digits after the last “p” count: “yuv420p” has none and gives 8, as does a missing name.
  const formate = ['yuv420p', 'yuv422p10le', 'yuva444p12be', 'yuv420p16le', null];
  expect(formate.map(bitsAusPixelformat)).toEqual([8, 10, 12, 16, 8]);
});
