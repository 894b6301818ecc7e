import { mkdirSync } from 'node:fs';
import { mkdtemp, rm } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { basename, join } from 'node:path';
import { expect, onTestFinished, test } from 'vitest';
import { rechnerMerken, resteFinden, werkordner } from './reste.ts';

test('a killed program finds its own folder again, and leaves that of another computer of the same name', async () => {
  const nas = await mkdtemp(join(tmpdir(), 'velmo-test-reste-'));
  onTestFinished(() => rm(nas, { recursive: true }));
  const verwaiste = async () =>
    (await resteFinden(nas, (name) => name.startsWith('werk-'))).map((ort) => basename(ort));
  for (const name of ['schnittplatz', 'laptop']) mkdirSync(join(nas, name));

  rechnerMerken(join(nas, 'schnittplatz'));
  // No process has that number.
  const seiner = basename(await werkordner(nas, 'werk-')).replace(`-${process.pid}-`, '-99999999-');
  mkdirSync(join(nas, seiner));
  expect(await verwaiste()).toEqual([seiner]);
  rechnerMerken(join(nas, 'laptop'));
  expect(await verwaiste()).toEqual([]);
  rechnerMerken(join(nas, 'schnittplatz'));
  expect(await verwaiste()).toEqual([seiner]);
});
