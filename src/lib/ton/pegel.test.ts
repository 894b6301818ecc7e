import { expect, test } from 'vitest';
import { tonpegel } from './pegel.ts';

test('a recording is as loud as what is said in it, and its quietest second is its noise', () => {
  // Ten seconds of noise, of which somebody speaks over three; then the recorder gives nothing.
  const sekunde = (spitze: number) => Array(30).fill(spitze);
  const peaks = [0.01, 0.01, 0.3, 0.3, 0.3, 0.01, 0.01, 0.01, 0.01, 0.01, 0].flatMap(sekunde);
  expect(tonpegel(peaks, 11)).toEqual({ laut: -20, leise: -50 });
  expect(tonpegel(sekunde(0), 1)).toBeUndefined();
});
