/*
 * Checks on real temporary folders which work folders count as left behind. Names with this
 * computer's mark are judged by process and by the list of running work; age decides for the
 * others. The mark is module state that rechnerMerken replaces, so the order of those calls
 * matters.
 */
import { mkdirSync, readdirSync, renameSync } from 'node:fs';
import { mkdtemp, rm, utimes } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { basename, join } from 'node:path';
import { expect, onTestFinished, test, vi } from 'vitest';
import { rechnerMerken, resteFinden, wegraeumen, werkordner } from './reste.ts';

test('a killed program finds its own folder again, and leaves that of another computer of the same name', async () => {
  const nas = await mkdtemp(join(tmpdir(), 'velmo-test-reste-'));
  onTestFinished(() => rm(nas, { recursive: true }));
  const verwaiste = async () =>
    (await resteFinden(nas, (name) => name.startsWith('werk-'))).map((ort) => basename(ort));
  for (const name of ['schnittplatz', 'laptop']) mkdirSync(join(nas, name));

  rechnerMerken(join(nas, 'schnittplatz'));
  // No process has that number.
  const seiner = basename(await werkordner(nas, 'werk-')).replace(`-${process.pid}-`, '-99999999-');
  // The folder that werkordner made lies there too, but its name is still in work, so just this
  // one is reported.
  mkdirSync(join(nas, seiner));
  expect(await verwaiste()).toEqual([seiner]);
  // Another mark gives another hash, so age decides, and a folder made just now is too young.
  rechnerMerken(join(nas, 'laptop'));
  expect(await verwaiste()).toEqual([]);
  rechnerMerken(join(nas, 'schnittplatz'));
  expect(await verwaiste()).toEqual([seiner]);
});

test('what a running program works in is no remainder, whatever the clock says', async () => {
  const ordner = await mkdtemp(join(tmpdir(), 'velmo-test-uhr-'));
  onTestFinished(() => rm(ordner, { recursive: true }));
  rechnerMerken(ordner);
  const eigener = await werkordner(ordner, 'werk-');
  const fremder = join(ordner, 'werk-von-nebenan');
  mkdirSync(fremder);
  const gestern = new Date(Date.now() - 2 * 86_400_000);
  // Two days exceed the limit of one, yet the running work is decided before its date is looked
  // at.
  await utimes(eigener, gestern, gestern);
  // A day off here is none on the drive.
  vi.useFakeTimers({ now: Date.now() + 3 * 86_400_000, toFake: ['Date'] });
  onTestFinished(() => void vi.useRealTimers());
  expect(await resteFinden(ordner, (name) => name.startsWith('werk-'))).toEqual([]);
});

test('what a run had on a drive that was pulled out is a remainder once the drive is back', async () => {
  const ort = await mkdtemp(join(tmpdir(), 'velmo-test-laufwerk-'));
  onTestFinished(() => rm(ort, { recursive: true }));
  const [stick, abgezogen] = [join(ort, 'stick'), join(ort, 'abgezogen')];
  mkdirSync(stick);
  const halber = await werkordner(stick, 'werk-');
  const laufender = await werkordner(stick, 'werk-');
  // With the path gone, wegraeumen deletes nothing but still forgets the name, which makes the
  // folder a remainder on its return.
  renameSync(stick, abgezogen);
  await wegraeumen(halber);
  renameSync(abgezogen, stick);
  expect(await resteFinden(stick, (name) => name.startsWith('werk-'))).toEqual([halber]);
  await wegraeumen(laufender);
  expect(readdirSync(stick)).toEqual([basename(halber)]);
});
