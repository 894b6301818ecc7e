import { execFileSync } from 'node:child_process';
import { once } from 'node:events';
import { mkdtemp, readdir, readFile, rm } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { dirname, join } from 'node:path';
import { expect, test } from 'vitest';
import { alteBeilagenEntfernen } from '../host/export/beilagen.ts';
import { cacheDir } from '../host/medien/cache.ts';
import { verwaisteLaeufeBeenden } from '../host/medien/verwaiste.ts';
import { testbild } from './testmedien.ts';
import { medienFuerDatei } from './treiber/fuerdatei.ts';
import { alsProzess } from './ts-prozess.ts';

const MALE = 30;
/** Ten times as much only takes ten times as long: the kills are spread over a save, however long it is. */
const MEGABYTES = 5;

const medien = medienFuerDatei();
const pause = (ms: number) => new Promise((weiter) => setTimeout(weiter, ms));

test('a project file is whole whenever the program is killed while saving', async () => {
  const ordner = await mkdtemp(join(tmpdir(), 'velmo-abgeschossen-'));
  const pfad = join(ordner, 'Film.velmoproj');
  const dauerspeichern = await alsProzess(join(import.meta.dirname, 'dauerspeichern.ts'), ordner);
  /** A save shows on the disk from its first byte to its last step. */
  const unfertig = async () => (await readdir(ordner)).filter((name) => name.startsWith('.'));

  let dauer = 0;
  let stand = 0;
  for (let mal = 0; mal <= MALE; mal++) {
    const prozess = dauerspeichern(pfad, String(stand + 1), String(MEGABYTES));
    while (!(await unfertig()).length) await pause(1);
    const beginn = performance.now();
    // The first run shows how long a save takes here. The kills go beyond that, so that they hit each step
    // on a busy machine too.
    if (mal === 0) while ((await unfertig()).length) await pause(1);
    else await pause((1.5 * dauer * mal) / MALE);
    dauer ||= performance.now() - beginn;
    prozess.kill('SIGKILL');
    await once(prozess, 'exit');

    const projekt = JSON.parse(await readFile(pfad, 'utf8'));
    expect(projekt.clips).toHaveLength(MEGABYTES);
    expect(projekt.stand).toBeGreaterThanOrEqual(stand);
    stand = projekt.stand;
    for (const name of await unfertig()) await rm(join(ordner, name));
  }
  await rm(ordner, { recursive: true });
});

test('what a program leaves that was killed while exporting is gone after the next start', async () => {
  const film = medien.machen('lang.mp4', ...testbild('320x180', 60), '-preset', 'ultrafast');
  const ordner = dirname(film);
  // Inside the project, where it finds its packages.
  const bau = join(import.meta.dirname, '..', '.velmo', 'dauerexport');
  const exportieren = await alsProzess(join(import.meta.dirname, 'dauerexport.ts'), bau);
  const versteckte = async () => (await readdir(ordner)).filter((name) => name.startsWith('.velmo-export-'));
  const laeufe = () => {
    const alle = execFileSync('ps', ['-axww', '-o', 'args='], { encoding: 'utf8', maxBuffer: 1e8 });
    return alle.split('\n').filter((aufruf) => aufruf.includes(film) && aufruf.includes('libx264'));
  };

  const prozess = exportieren(film, join(ordner, 'aus.mp4'));
  await expect.poll(laeufe).not.toEqual([]);
  expect(await versteckte()).toHaveLength(1);
  prozess.kill('SIGKILL');
  await once(prozess, 'exit');

  await verwaisteLaeufeBeenden();
  await alteBeilagenEntfernen();
  await expect.poll(laeufe).toEqual([]);
  expect(await versteckte()).toEqual([]);
  expect(await readdir(cacheDir())).toEqual([]);
});
