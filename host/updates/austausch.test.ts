import { mkdirSync, mkdtempSync, readdirSync, readFileSync, rmSync, statSync, writeFileSync } from 'node:fs';
import { rename } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { dirname, join, relative } from 'node:path';
import { beforeEach, expect, onTestFinished, test, vi } from 'vitest';
import { zuruecklegen } from '../../skripte/zuruecklegen.mjs';
import { austauschen } from './austausch.ts';

let ordner: string;
let arbeit: string;

function schreiben(wurzel: string, dateien: Record<string, string>): void {
  for (const [name, inhalt] of Object.entries(dateien)) {
    mkdirSync(dirname(join(wurzel, name)), { recursive: true });
    writeFileSync(join(wurzel, name), inhalt);
  }
}

/** Every file below a folder with its content, but what updates keep for themselves. */
const stand = (wurzel: string) =>
  Object.fromEntries(
    readdirSync(wurzel, { recursive: true })
      .map((name) => join(wurzel, String(name)))
      .filter((pfad) => statSync(pfad).isFile() && !relative(wurzel, pfad).startsWith('.velmo'))
      .map((pfad) => [relative(wurzel, pfad), readFileSync(pfad, 'utf8')])
      .sort(),
  );

const EIGENES = { '.git/HEAD': 'main', 'Notizen.txt': 'meine', 'dist/alt/host.js': 'läuft' };
const ALT = { 'package.json': '1', 'skripte/start.mjs': '1', 'src/a.ts': '1', 'src/weg.ts': '1' };
const NEU = { 'package.json': '2', 'skripte/start.mjs': '2', 'src/a.ts': '2', 'lib/dazu.ts': '2' };

beforeEach(() => {
  ordner = mkdtempSync(join(tmpdir(), 'velmo-tausch-'));
  onTestFinished(() => rmSync(ordner, { recursive: true }));
  arbeit = join(ordner, '.velmo', 'update-1');
  schreiben(ordner, { ...ALT, ...EIGENES });
  schreiben(join(arbeit, 'neu'), { ...NEU, '.git/HEAD': 'fremd' });
});

/** As many as this exchange takes. */
const SCHRITTE = 9;

test('a new version takes the place of the old one, and what is the user’s stays', async () => {
  const umbenennen = vi.fn(rename);
  const alt = await austauschen(ordner, join(arbeit, 'neu'), arbeit, umbenennen);
  expect(umbenennen).toHaveBeenCalledTimes(SCHRITTE);
  expect(stand(ordner)).toEqual({ ...NEU, ...EIGENES });
  expect(stand(alt)).toEqual(ALT);
});

/** Renames, but in the step `nr` something else happens. */
function gestoert(nr: number, statt: () => Promise<void>) {
  let schritt = 0;
  return ((von, nach) => (++schritt === nr ? statt() : rename(von, nach))) as typeof rename;
}

test.each(Array.from({ length: SCHRITTE }, (_, i) => i + 1))(
  'the old version is whole again when step %i fails, and after a power cut in it',
  async (nr) => {
    const fehlt = gestoert(nr, () => Promise.reject(new Error('Das Laufwerk ist weg.')));
    await expect(austauschen(ordner, join(arbeit, 'neu'), arbeit, fehlt)).rejects.toThrow('Laufwerk');
    expect(stand(ordner)).toEqual({ ...ALT, ...EIGENES });

    rmSync(arbeit, { recursive: true });
    schreiben(join(arbeit, 'neu'), NEU);
    // A program that is killed does nothing more at all; the next start tidies up.
    await new Promise<void>((erreicht) => {
      const tot = gestoert(nr, () => {
        erreicht();
        return new Promise(() => {});
      });
      void austauschen(ordner, join(arbeit, 'neu'), arbeit, tot);
    });
    await zuruecklegen(ordner);
    expect(stand(ordner)).toEqual({ ...ALT, ...EIGENES });
  },
);
