import { readdirSync, readFileSync } from 'node:fs';
import { join } from 'node:path';
import { expect, test } from 'vitest';
// @ts-expect-error The build runs as plain JavaScript.
import { bauen } from '../skripte/bauen.mjs';

test('tests see the build that users get, without the slow checks of React', async () => {
  const ordner = join(await bauen(), 'seiten', 'assets');
  const skripte = readdirSync(ordner).filter((name) => name.endsWith('.js'));
  const text = skripte.map((name) => readFileSync(join(ordner, name), 'utf8')).join('');
  expect(text).toContain('Minified React error');
});
