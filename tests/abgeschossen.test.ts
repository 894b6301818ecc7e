import { once } from 'node:events';
import { mkdtemp, readFile, rm } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { expect, test } from 'vitest';
import { alsProzess } from './ts-prozess.ts';

test('a project file is whole whenever the program is killed while saving', { timeout: 60_000 }, async () => {
  const ordner = await mkdtemp(join(tmpdir(), 'velmo-abgeschossen-'));
  const pfad = join(ordner, 'Film.velmoproj');
  const dauerspeichern = await alsProzess(join(import.meta.dirname, 'dauerspeichern.ts'));
  let stand = 0;
  for (let mal = 0; mal < 30; mal++) {
    const prozess = dauerspeichern(pfad, String(stand));
    await once(prozess.stdout!, 'data');
    // Spread over the time of a save, so that the kill hits each of its steps.
    await new Promise((weiter) => setTimeout(weiter, mal * 11));
    prozess.kill('SIGKILL');
    await once(prozess, 'exit');
    const projekt = JSON.parse(await readFile(pfad, 'utf8'));
    expect(projekt.clips).toHaveLength(50);
    expect(projekt.stand).toBeGreaterThanOrEqual(stand);
    stand = projekt.stand;
  }
  await rm(ordner, { recursive: true });
});
