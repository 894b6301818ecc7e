/*
 * Compares the `__velmo` names on the running app's window with those listed in docs/SKRIPTE.md.
 * The page is parsed once, at module load, into a map from name to member list, and both tests
 * work from that map. The first checks the top-level names in both directions; the second walks to
 * each value inside the page and collects what is undefined. Both rely on the project that
 * `beforeAll` opens.
 */
import { readFileSync } from 'node:fs';
import { join } from 'node:path';
import { afterAll, beforeAll, expect, test } from 'vitest';
import { type Velmo, velmoStarten } from '../treiber/velmo.ts';

/** What the page for scripts promises: the members behind each name. Functions and lists have none. */
const versprochen = new Map(
  readFileSync(join(import.meta.dirname, '../../docs/SKRIPTE.md'), 'utf8')
    .split('\n')
    .map((zeile) => /^- `(?<name>__velmo[\w.]*)`(?: \(.*?\))?: (?<rest>.*)$/.exec(zeile)?.groups)
    .filter((gruppen) => gruppen !== undefined)
    .map(({ name, rest }) => [
      name!,
      /^(`\w+`(, )?)+$/.test(rest!) ? rest!.replaceAll('`', '').split(', ') : [],
    ]),
);

/** Only there while the source monitor shows. */
const SPAETER = ['__velmoQuellmarke'];
/** Notes of the program for itself. */
const EIGENE = ['__velmoFehlerLog'];

let velmo: Velmo;

beforeAll(async () => {
  velmo = await velmoStarten();
  await velmo.seite.getByText('Neues Projekt').first().click();
  await velmo.seite.getByText('YouTube 16:9').first().click();
  // The first test reads the window's names a single time, without polling, so the wait has to
  // happen here.
  await velmo.seite.waitForFunction(() => '__velmo' in window && '__velmoFrame' in window);
});

afterAll(() => velmo?.beenden());

test('scripts find every name that was promised to them, and no other', async () => {
  const da = await velmo.seite.evaluate(() =>
    Object.keys(window).filter((name) => name.startsWith('__velmo')),
  );
  // Dotted names are left out because `Object.keys(window)` yields top-level keys alone. The next
  // test follows them.
  const namen = [...versprochen.keys()].filter((name) => !name.includes('.') && !SPAETER.includes(name));
  expect(da.filter((name) => !EIGENE.includes(name)).sort()).toEqual(namen.sort());
});

test('each of them hands out what it shall', async () => {
  const fehlt = await velmo.seite.evaluate(
    async (alle) => {
      const luecken: string[] = [];
      for (const [name, glieder] of alle) {
        // Walks a dotted name from `window` one part at a time. The `?.` lets a missing link end
        // as undefined, so it is listed as a gap and doesn't throw.
        const wert = name
          .split('.')
          .reduce<unknown>((von, teil) => (von as Record<string, unknown>)?.[teil], window);
        if (wert === undefined) luecken.push(name);
        if (!glieder.length) continue;
        // Functions with promised members are called, and the members are looked for on what they
        // resolve to. An entry without members has already been skipped, so its function never
        // runs.
        const modul = typeof wert === 'function' ? await wert() : wert;
        luecken.push(
          ...glieder.filter((glied) => modul?.[glied] === undefined).map((glied) => `${name}.${glied}`),
        );
      }
      return luecken;
    },
    [...versprochen].filter(([name]) => !SPAETER.includes(name)),
  );
  expect(fehlt).toEqual([]);
});
