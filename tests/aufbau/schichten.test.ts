/*
 * Checks the layers of the program on its real source files: what each one imports goes to
 * `einwand`, which answers null for an allowed import. A second test looks for a single word
 * outside its folders, and a table of forbidden imports shows that `einwand` does refuse.
 */
import { readdirSync, readFileSync } from 'node:fs';
import { join } from 'node:path';
import { parseSync } from 'vite';
import { expect, test } from 'vitest';
import { einwand } from './schichten.ts';

const WURZEL = join(import.meta.dirname, '../..');

/**
 * Paths get forward slashes on every system, because the patterns below are written with them.
 */
const dateien = ['src', 'host'].flatMap((seite) =>
  readdirSync(join(WURZEL, seite), { recursive: true, encoding: 'utf8' })
    .map((datei) => join(seite, datei).replaceAll('\\', '/'))
    .filter((datei) => /\.(tsx?|css)$/.test(datei) && !/\.test\.|\.d\.ts$|galerie/.test(datei)),
);

/** Whatever a file names to be loaded, also only for its types. */
function importe(datei: string): string[] {
  const text = readFileSync(join(WURZEL, datei), 'utf8');
  if (datei.endsWith('.css'))
    return [...text.matchAll(/(?:composes:.* from|@import) ["'](.+?)["']/g)].map(([, ziel]) => ziel!);
  // The parser finds static imports and exports; an export of the file's own names has no module
  // and drops out. Calls of `import()` are searched in the text, only with a path in single
  // quotes.
  const { staticImports, staticExports } = parseSync(datei, text).module;
  return [
    ...staticImports.map(({ moduleRequest }) => moduleRequest.value),
    ...staticExports.flatMap(({ entries }) =>
      entries.flatMap(({ moduleRequest }) => moduleRequest?.value ?? []),
    ),
    ...[...text.matchAll(/\bimport\(\s*'(.+?)'/g)].map(([, ziel]) => ziel!),
  ];
}

test('every folder has its place, and imports only point to where its layer may look', () => {
  const einwaende = dateien.flatMap((datei) => importe(datei).map((angabe) => einwand(datei, angabe)));
  // With an empty list of files the next check would pass without having looked at anything.
  expect(dateien.length).toBeGreaterThan(1000);
  expect([...new Set(einwaende.filter((einer) => einer !== null))]).toEqual([]);
});

test('late results reach the project through a run, which knows whether they still belong there', () => {
  const andere = dateien.filter((datei) => !/^src\/editor\/(store|lauf)\//.test(datei));
  // Searches the text and not the calls, so even a comment with this word counts.
  const rufer = andere.filter((datei) => /\bnachreichen\b/.test(readFileSync(join(WURZEL, datei), 'utf8')));
  expect(rufer).toEqual([]);
});

// Each row holds a name for the test, the importing file and what it asks for.
test.each([
  ['a folder made up on the spot', 'src/editor/neues/Panel.tsx', '../store/store.ts'],
  ['a helper loose in the editor', 'src/editor/helfer.ts', './store/store.ts'],
  ['one panel in another', 'src/editor/regie/Regie.tsx', '../shorts/Shorts.tsx'],
  ['a panel in a service', 'src/editor/medien/einlesen.ts', '../medienpool/MediaCard.tsx'],
  ['a rule in the records of a project', 'src/lib/projekt/typen.ts', '../clip/finden.ts'],
  ['requests in a service of the host', 'host/medien/cache.ts', '../anfragen/medien.ts'],
  ['the inside of the desktop shell in a service', 'host/medien/cache.ts', '../schale/server/server.ts'],
  ['Node.js in a page', 'src/editor/medien/einlesen.ts', 'node:fs/promises'],
  ['React in a rule', 'src/lib/clip/finden.ts', 'react/jsx-runtime'],
])('%s is refused', (_, datei, angabe) => {
  expect(einwand(datei, angabe)).not.toBeNull();
});
