/*
 * Exchanges two program versions on real files in a trial folder and compares the whole content
 * afterwards. `tauschen` passes in the rename that a test chooses, so a test can count the steps
 * or disturb one of them. The last test takes each step in turn, first with a rename that fails,
 * then with one that never ends.
 */
import { readdirSync, readFileSync, rmSync, statSync } from 'node:fs';
import { rename } from 'node:fs/promises';
import { join, relative } from 'node:path';
import { beforeEach, expect, test, vi } from 'vitest';
import { zuruecklegen } from '../../skripte/zuruecklegen.mjs';
import { probeordner } from '../../tests/probeordner.ts';
import { austauschen } from './austausch.ts';

const { hier, anlegen } = probeordner();
const ARBEIT = '.velmo/update-1';

const schreiben = (wurzel: string, dateien: Record<string, string>) =>
  Object.entries(dateien).forEach(([name, inhalt]) => void anlegen(join(wurzel, name), inhalt));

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
/**
 * `src/weg.ts` is missing from `NEU`, so it goes only because `src` moves as a whole; `lib` has
 * nothing old to move away.
 */
const ALT = { 'package.json': '1', 'skripte/start.mjs': '1', 'src/a.ts': '1', 'src/weg.ts': '1' };
const NEU = { 'package.json': '2', 'skripte/start.mjs': '2', 'src/a.ts': '2', 'lib/dazu.ts': '2' };

beforeEach(() => {
  schreiben('', { ...ALT, ...EIGENES });
  schreiben(`${ARBEIT}/neu`, { ...NEU, '.git/HEAD': 'fremd' });
});

const tauschen = (umbenennen: typeof rename) =>
  austauschen(hier(), hier(ARBEIT, 'neu'), hier(ARBEIT), umbenennen);

/** As many as this exchange takes. */
const SCHRITTE = 9;

test('a new version takes the place of the old one, and what is the user’s stays', async () => {
  const umbenennen = vi.fn(rename);
  const alt = await tauschen(umbenennen);
  // One rename brings the prepared folder in, `lib` takes one, `src`, `package.json` and `skripte`
  // take two each, and the last clears the folder away: 1 + 1 + 6 + 1 = 9.
  expect(umbenennen).toHaveBeenCalledTimes(SCHRITTE);
  expect(stand(hier())).toEqual({ ...NEU, ...EIGENES });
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
    await expect(tauschen(fehlt)).rejects.toThrow('Laufwerk');
    expect(stand(hier())).toEqual({ ...ALT, ...EIGENES });

    // The first run has already moved `neu` away, so the second needs a fresh work folder.
    rmSync(hier(ARBEIT), { recursive: true });
    schreiben(`${ARBEIT}/neu`, NEU);
    // A program that is killed does nothing more at all; the next start tidies up.
    await new Promise<void>((erreicht) => {
      // The promise never settles, so the exchange stays in this step and its own `catch` can't
      // tidy up; only `zuruecklegen` is left to do it.
      const tot = gestoert(nr, () => {
        erreicht();
        return new Promise(() => {});
      });
      void tauschen(tot);
    });
    await zuruecklegen(hier());
    expect(stand(hier())).toEqual({ ...ALT, ...EIGENES });
  },
);
