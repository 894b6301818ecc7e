/*
 * Mixes more pieces than one run opens, so that `mischen` has to work in groups, and records each
 * report of progress together with whether the final file exists yet.
 */
import { existsSync } from 'node:fs';
import { afterAll, expect, test } from 'vitest';
import { medienordner, testton } from '../../../tests/testmedien.ts';
import { mischen, type Tonstueck } from './mischung.ts';

const RATE = 48_000;
const medien = medienordner();
afterAll(() => medien.aufraeumen());

test('a mix of many pieces tells how far it is while most of them are still to be read', async () => {
  const eingabe = ['-i', medien.machen('ton.wav', ...testton())];
  const stuecke = Array.from(
    { length: 40 },
    (_, i): Tonstueck => ({ ab: (i * RATE) / 10, laenge: RATE / 10, eingabe, filter: [`aresample=${RATE}`] }),
  );
  const datei = medien.pfad('mischung.wav');
  const stand: { sekunden: number; letzterLauf: boolean }[] = [];
  await mischen(
    stuecke,
    { ab: 0, laenge: 4 * RATE, rate: RATE },
    { datei, kodierung: [] },
    {
      signal: new AbortController().signal,
      melden: (sekunden) => stand.push({ sekunden, letzterLauf: existsSync(datei) }),
    },
  );
  // Of 40 pieces the six longest stay single and 34 form groups of 12, 12 and 10. That makes 43
  // files to read, of which the first group has read 12.
  expect(stand[0]).toEqual({ sekunden: expect.closeTo(4 * (12 / 43)), letzterLauf: false });
  const sekunden = stand.map((einer) => einer.sekunden);
  expect(sekunden).toEqual(sekunden.toSorted((a, b) => a - b));
  expect(sekunden.at(-1)).toBeCloseTo(4);
});
