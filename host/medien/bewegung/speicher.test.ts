/*
 * Checks the order of use and the byte count of a store limited to 100 bytes.
 */
import { expect, it } from 'vitest';
import { erstelleBewegungsspeicher } from './speicher.ts';

const messung = (bilder: number) => ({
  bilder: Array.from({ length: bilder }, () => new Uint8Array(10)),
  gb: 5,
  gh: 2,
  fps: 4,
});

it('pushes out what was used least recently, and never keeps what alone fills the store', () => {
  const speicher = erstelleBewegungsspeicher(100);
  speicher.legen('a', messung(4));
  speicher.legen('b', messung(4));
  speicher.holen('a');
  // 40 + 40 + 50 makes 130, so b goes, as reading a moved it behind b; 90 remain.
  speicher.legen('c', messung(5));
  speicher.legen('riese', messung(11));
  expect(['a', 'b', 'c', 'riese'].filter((name) => speicher.holen(name))).toEqual(['a', 'c']);
  // The old 40 bytes come off first: 90 - 40 + 10 = 60.
  speicher.legen('a', messung(1));
  expect(speicher.zaehlerLesen()).toMatchObject({ eintraege: 2, bytes: 60, geloest: 1 });
});
