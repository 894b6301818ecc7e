/*
 * Runs the folder dialog against a small shell script named zenity instead of the real program,
 * and checks both shapes of the answer: a list when several folders may be chosen, a plain string
 * otherwise.
 */
import { chmodSync, mkdtempSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { expect, it, onTestFinished, vi } from 'vitest';
import { zenity } from './zenity.ts';

it('several folders can be chosen at once, and one where only one is wanted', async () => {
  const platz = mkdtempSync(join(tmpdir(), 'velmo-zenity-'));
  onTestFinished(() => {
    vi.unstubAllEnvs();
    rmSync(platz, { recursive: true });
  });
  // Answers as the program does when the user marks two folders, if it may.
  const antwort = 'case "$*" in *--multiple*) echo /schriften/a///schriften/b;; *) echo /schriften/a;; esac';
  writeFileSync(join(platz, 'zenity'), `#!/bin/sh\n${antwort}\n`);
  chmodSync(join(platz, 'zenity'), 0o755);
  // Put first on PATH, the script wins over an installed zenity, while the rest stays reachable.
  vi.stubEnv('PATH', `${platz}:${process.env.PATH}`);
  const ort = { ordner: platz, abbruch: new AbortController().signal };
  expect(await zenity.ordner({}, ort, true)).toEqual(['/schriften/a', '/schriften/b']);
  expect(await zenity.ordner({}, ort)).toBe('/schriften/a');
});
