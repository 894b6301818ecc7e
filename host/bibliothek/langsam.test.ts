import type { PathLike } from 'node:fs';
import { copyFile, mkdtemp, rm } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { basename, join } from 'node:path';
import { expect, onTestFinished, test, vi } from 'vitest';
import { medienordner, testbild } from '../../tests/testmedien.ts';
import type { Benutzerordner } from '../schale/schale.ts';
import { bibliothek } from './bibliothek.ts';

/** Whether files called "Wolke…" are somewhere else: whoever opens one waits for more than a minute. */
const netz = vi.hoisted(() => ({ weg: true }));
vi.mock('node:fs/promises', async (echtes) => {
  const fs = await echtes<typeof import('node:fs/promises')>();
  const open = (pfad: PathLike, ...wie: [string?]) => {
    if (!netz.weg || !basename(String(pfad)).startsWith('Wolke')) return fs.open(pfad, ...wie);
    setImmediate(() => vi.advanceTimersByTime(70_000));
    return new Promise(() => {});
  };
  return { ...fs, open };
});

test('a file that answers only after a minute holds up no other, and has another chance when the user asks', async () => {
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
  onTestFinished(() => void vi.useRealTimers());
  const medien = medienordner();
  const ordner = await mkdtemp(join(tmpdir(), 'bibliothek-'));
  onTestFinished(() => rm(ordner, { recursive: true }).then(medien.aufraeumen));
  const film = medien.machen('film.mp4', ...testbild());
  for (const name of ['a', 'Wolke', 'z']) await copyFile(film, join(ordner, `${name}.mp4`));
  const eigene = bibliothek({ daten: join(ordner, '.daten') } as Benutzerordner);
  await eigene.ordnerHinzu([ordner]);

  const probleme = ({ dateien }: Awaited<ReturnType<typeof eigene.lesen>>) =>
    dateien.flatMap(({ name, fehler }) => (fehler === undefined ? [] : [[name, fehler]]));
  const erste = await eigene.durchsehen();
  expect(erste).toMatchObject({ neu: 2, kaputt: 1 });
  expect(probleme(erste)).toEqual([['Wolke.mp4', 'das Lesen dauert zu lange']]);
  netz.weg = false;
  // Whoever waits for a download doesn't wait for this one, too.
  expect(await eigene.durchsehen({}, false)).toMatchObject({ neu: 0, uebersprungen: 3 });
  const neue = await eigene.durchsehen();
  expect(neue).toMatchObject({ neu: 1, uebersprungen: 2 });
  expect(probleme(neue)).toEqual([]);
});
