import { spawn } from 'node:child_process';
import { once } from 'node:events';
import { mkdtempSync, readFileSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { expect, onTestFinished, test } from 'vitest';
// @ts-expect-error The build runs as plain JavaScript.
import { bauen } from '../skripte/bauen.mjs';

test('a start without a working browser ends, and the crash log says why', async () => {
  const ordner = mkdtempSync(join(tmpdir(), 'velmo-startfehler-'));
  onTestFinished(() => rmSync(ordner, { recursive: true }));
  const umgebung = { HOME: ordner, XDG_CONFIG_HOME: ordner, VELMO_PROBE: '1', VELMO_BROWSER: '/bin/false' };
  const prozess = spawn(process.execPath, [join(await bauen(), 'host', 'main.js')], {
    env: { ...process.env, ...umgebung },
    stdio: 'ignore',
  });
  expect(await once(prozess, 'exit')).toEqual([1, null]);
  expect(readFileSync(join(ordner, 'Velmo', 'absturz-protokoll.txt'), 'utf8')).toContain(
    'Der Browser startet nicht: /bin/false',
  );
}, 60_000);
