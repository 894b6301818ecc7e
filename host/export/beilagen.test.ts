import { createHash } from 'node:crypto';
import { existsSync, symlinkSync } from 'node:fs';
import { join } from 'node:path';
import { afterAll, expect, test } from 'vitest';
import { medienordner } from '../../tests/testmedien.ts';
import { beilagenAnlegen, beilagenOrdner, tabelleAblegen } from './beilagen.ts';

const medien = medienordner();
afterAll(medien.aufraeumen);

test.runIf(existsSync('/dev/full'))(
  'whoever exports to a drive with room reads that it is the cache’s drive which has none',
  async () => {
    const ordner = await beilagenAnlegen();
    const name = `grade_${createHash('md5').update('Tabelle').digest('hex')}.cube`;
    symlinkSync('/dev/full', join(beilagenOrdner(ordner), name));
    await expect(tabelleAblegen(ordner, 'Tabelle')).rejects.toThrow('Laufwerk des Zwischenspeichers');
  },
);
