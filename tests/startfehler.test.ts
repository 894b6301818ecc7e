/*
 * Starts the built host with a useless file as its browser and expects it to give up by itself.
 * Each case writes another file: an empty one, a script that fails with a message, and one that
 * answers but reports version 90.0, below the required 112. The reason has to stand in the crash
 * log.
 */
import { spawn } from 'node:child_process';
import { once } from 'node:events';
import { mkdtempSync, readFileSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { expect, onTestFinished, test } from 'vitest';
// @ts-expect-error The build runs as plain JavaScript.
import { bauen } from '../skripte/bauen.mjs';

/** A browser that answers every question with its version. */
const ALTER_BROWSER = `#!${process.execPath}
const { createReadStream, writeSync } = require('node:fs');
createReadStream(null, { fd: 3 }).on('data', (daten) => {
  for (const frage of String(daten).split('\\0').filter(Boolean))
    writeSync(4, JSON.stringify({ id: JSON.parse(frage).id, result: { product: 'Chrome/90.0' } }) + '\\0');
});`;

test.each([
  ['a browser', '', 'Der Browser startet nicht: '],
  ['a working browser', '#!/bin/sh\necho "No usable sandbox!" >&2; exit 1', 'No usable sandbox!'],
  ['a browser that is new enough', ALTER_BROWSER, 'ab Fassung 112, und hier ist es 90.0'],
])(
  'a start without %s ends, and the crash log says why',
  async (_was, inhalt, grund) => {
    const ordner = mkdtempSync(join(tmpdir(), 'velmo-startfehler-'));
    onTestFinished(() => rmSync(ordner, { recursive: true }));
    const browser = join(ordner, 'browser');
    writeFileSync(browser, inhalt, { mode: 0o755 });
    // Both folders point into the test's own one, so the log lands in `Velmo` below it and not in
    // the settings of whoever runs the tests.
    const umgebung = { HOME: ordner, XDG_CONFIG_HOME: ordner, VELMO_PROBE: '1', VELMO_BROWSER: browser };
    const prozess = spawn(process.execPath, [join(await bauen(), 'host', 'main.js')], {
      env: { ...process.env, ...umgebung },
      stdio: 'ignore',
    });
    // Code and signal: the host left with 1 of its own accord and was not killed.
    expect(await once(prozess, 'exit')).toEqual([1, null]);
    expect(readFileSync(join(ordner, 'Velmo', 'absturz-protokoll.txt'), 'utf8')).toContain(grund);
  },
  60_000,
);
