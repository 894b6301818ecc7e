import { mkdir, mkdtemp, rm, symlink, writeFile } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { afterAll, beforeAll, expect, test } from 'vitest';
import { fehlende } from './fehlende.ts';

let ordner: string;
beforeAll(async () => {
  ordner = await mkdtemp(join(tmpdir(), 'velmo-fehlende-'));
});
afterAll(() => rm(ordner, { recursive: true, force: true }));

test.each([3, 50])('of %i files in a folder exactly those are missing that are gone', async (anzahl) => {
  const ort = join(ordner, String(anzahl));
  await mkdir(ort);
  const filme = Array.from({ length: anzahl }, (_, i) => join(ort, `Übung ${i}.mp4`));
  await Promise.all(filme.slice(2).map((film) => writeFile(film, '')));
  const [guter, toter] = [join(ort, 'guter'), join(ort, 'toter')];
  await symlink(filme[2]!, guter);
  await symlink(filme[0]!, toter);
  const woanders = join(ordner, 'gibt es nicht', 'a.mp4');
  const gefragt = [...filme, guter, toter, woanders, 'package.json'];
  expect([...(await fehlende(gefragt))].sort()).toEqual(
    [filme[0]!, filme[1]!, toter, woanders, 'package.json'].sort(),
  );
});
