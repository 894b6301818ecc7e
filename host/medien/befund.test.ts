/*
 * Stores one JPEG under two names and expects a different format for each, so what is remembered
 * by content must be kept apart by file name as well as by fingerprint.
 */
import { copyFileSync } from 'node:fs';
import { afterAll, expect, test } from 'vitest';
import { medienordner, testbild } from '../../tests/testmedien.ts';
import { befund } from './befund.ts';

const medien = medienordner();
afterAll(medien.aufraeumen);

test('a picture that lies there under two names can be read under both', async () => {
  const namen = ['a.jpg', 'b.jfif'].map(medien.pfad);
  medien.machen('a.jpg', ...testbild());
  copyFileSync(namen[0]!, namen[1]!);
  // ffmpeg takes its reader by the name, too.
  const formate = [];
  for (const datei of namen) formate.push((await befund(datei)).format);
  expect(formate).toEqual(['image2', 'jpeg_pipe']);
});
