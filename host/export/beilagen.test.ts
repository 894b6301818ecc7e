import { createHash } from 'node:crypto';
import { existsSync, readdirSync, statSync, symlinkSync } from 'node:fs';
import { join } from 'node:path';
import { afterAll, expect, test, vi } from 'vitest';
import { medienordner } from '../../tests/testmedien.ts';
import { beilagenAnlegen, beilagenOrdner, folgeAnlegen, frameAblegen, tabelleAblegen } from './beilagen.ts';

/** Names that a file can have: a thousand on Windows, 65,000 on Linux. */
const NAMEN = 10;
vi.mock('node:fs/promises', async (original) => {
  const echtes = await original<typeof import('node:fs/promises')>();
  const vergeben = new Map<unknown, number>();
  const link: typeof echtes.link = async (datei, name) => {
    const namen = vergeben.get(datei) ?? 1;
    if (namen >= NAMEN) throw Object.assign(new Error(), { code: 'EMLINK' });
    vergeben.set(datei, namen + 1);
    await echtes.link(datei, name);
  };
  return { ...echtes, link };
});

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

test('a name that stands over a long film lies on the disk a few times, not once for each frame', async () => {
  const ordner = await beilagenAnlegen();
  const folge = await folgeAnlegen(ordner, 'name');
  await frameAblegen(ordner, folge, 0, Buffer.from('89504e470d0a1a0a', 'hex'), 95);
  const ort = join(beilagenOrdner(ordner), folge);
  const frames = readdirSync(ort);
  expect(frames).toHaveLength(95);
  expect(new Set(frames.map((name) => statSync(join(ort, name)).ino)).size).toBe(10);
});
