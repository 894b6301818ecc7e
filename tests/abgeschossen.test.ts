import { once } from 'node:events';
import { mkdtemp, readdir, readFile, rm } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { expect, test } from 'vitest';
import { alsProzess } from './ts-prozess.ts';

const MALE = 30;
/** Ten times as much only takes ten times as long: the kills are spread over a save, however long it is. */
const MEGABYTES = 5;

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
