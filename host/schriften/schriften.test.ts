/*
 * Checks what is read from font file names, and how folders are remembered and searched, using
 * real files. Each test gets its own temporary root, which holds both the font folders and the
 * stored list, and which is removed afterwards so that no test sees another's files. The fonts are
 * just zero bytes, since collecting goes by name and size alone.
 */
import { mkdir, mkdtemp, readFile, rm, writeFile } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { dirname, join } from 'node:path';
import { afterEach, beforeEach, expect, it } from 'vitest';
import type { Benutzerordner } from '../schale/schale.ts';
import { deuten } from './dateiname.ts';
import { schriften } from './schriften.ts';

let wurzel: string;
let eigene: ReturnType<typeof schriften>;
const hier = (pfad: string) => join(wurzel, pfad);

beforeEach(async () => {
  wurzel = await mkdtemp(join(tmpdir(), 'velmo-schriften-'));
  // The cast is enough because `schriften` takes nothing but `daten` from this object.
  eigene = schriften({ daten: hier('daten') } as Benutzerordner);
});
afterEach(() => rm(wurzel, { recursive: true, force: true }));

async function anlegen(...pfade: string[]): Promise<void> {
  for (const pfad of pfade) {
    await mkdir(dirname(hier(pfad)), { recursive: true });
    // 1024 bytes is exactly the least size that `sammeln` accepts, and 900 falls below it.
    await writeFile(hier(pfad), Buffer.alloc(pfad.includes('winzig') ? 900 : 1024));
  }
}

// Only the end of a name is searched: in "Inter-Extra-Bold" the second look meets "Extra", which
// is no weight by itself and stays in the family. "Bold" alone remains as the family, and
// "constructor" must not hit a property that every object inherits.
it.each([
  ['Montserrat-BoldItalic.ttf', 'Montserrat', 700, true],
  ['Montserrat-Bold-Italic.ttf', 'Montserrat', 700, true],
  ['Anton-Italic.otf', 'Anton', 400, true],
  ['BebasNeue_Bold.ttf', 'Bebas Neue', 700, false],
  ['SomeFontItalic.ttf', 'Some Font', 400, true],
  ['Roboto-Condensed-Bold.ttf', 'Roboto Condensed', 700, false],
  ['Inter-Extra-Bold.otf', 'Inter Extra', 700, false],
  ['Bold.ttf', 'Bold', 700, false],
  ['constructor.ttf', 'constructor', 400, false],
])('reads "%s" as %s %d', (datei, familie, gewicht, kursiv) => {
  expect(deuten(datei)).toEqual({ familie, gewicht, kursiv });
});

it('bundles the font files of all folders into families, and counts a folder that is gone as empty', async () => {
  // Two of these four count: `winzig.ttf` is too small and `Notiz.txt` has the wrong ending, while
  // the upper-case `.TTF` is accepted.
  await anlegen('a/Zeta.ttf', 'a/tief/OpenSans-BoldItalic.TTF', 'a/winzig.ttf', 'a/Notiz.txt');
  // "Open Sans" and "OpenSans" must end up as the same family, across both folders.
  await anlegen('b/Open Sans-Bold.otf', 'b/OpenSans-Regular.woff2');
  for (const ordner of ['a', 'b', 'weg']) await eigene.ordnerHinzu(hier(ordner));
  const stand = await eigene.durchsehen();
  expect(stand.ordner.map(({ da, anzahl }) => [da, anzahl])).toEqual([
    [true, 2],
    [true, 2],
    [false, 0],
  ]);
  expect(stand.familien.map(({ familie }) => familie)).toEqual(['Open Sans', 'Zeta']);
  expect(stand.familien[0]).toMatchObject({ gewichte: [400, 700], kursivDa: true });
  expect(stand.familien[0]!.schnitte.map(({ name }) => name)).toEqual([
    'OpenSans-Regular.woff2',
    'Open Sans-Bold.otf',
    'OpenSans-BoldItalic.TTF',
  ]);
});

it('remembers a folder once: not inside a remembered one, and in place of those inside it', async () => {
  await anlegen('daten/schriften.json');
  // The unknown key `spaeter` has to survive each change of the list.
  await writeFile(hier('daten/schriften.json'), '{"ordner": [], "spaeter": 1}');
  const gemerkt = async () => JSON.parse(await readFile(hier('daten/schriften.json'), 'utf8'));
  // `x/b/c` is dropped because `x/b` already covers it.
  for (const ordner of ['x/a', 'x/b', 'x/b/c', 'xy']) await eigene.ordnerHinzu(hier(ordner));
  expect(await gemerkt()).toEqual({ ordner: [hier('x/a'), hier('x/b'), hier('xy')], spaeter: 1 });
  // `x` replaces `x/a` and `x/b`, but not `xy`, which merely begins with the same letter.
  await eigene.ordnerHinzu(hier('x'));
  await eigene.ordnerWeg(hier('xy'));
  expect((await gemerkt()).ordner).toEqual([hier('x')]);
});
