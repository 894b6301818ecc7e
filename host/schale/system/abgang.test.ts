/*
 * Runs the exit function in a child Node process that has an open call hanging, then judges it by
 * the signal and the output with which the child closes.
 */
import { execFileSync, spawn } from 'node:child_process';
import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { expect, it, onTestFinished } from 'vitest';
import { prozessBeenden } from './abgang.ts';

it.skipIf(process.platform === 'win32')('the program ends though a drive never answers it', async () => {
  const ordner = mkdtempSync(join(tmpdir(), 'velmo-test-abgang-'));
  onTestFinished(() => rmSync(ordner, { recursive: true }));
  // Whoever opens it for reading holds a thread until somebody writes.
  const tor = join(ordner, 'tor');
  execFileSync('mkfifo', [tor]);
  // The function's source text is pasted in, so it can use globals but no imports. The empty
  // SIGTERM handler would swallow the signal if the function didn't remove it first.
  const skript = `
    process.on('SIGTERM', () => {});
    process.once('exit', () => console.log('aufgeräumt'));
    require('node:fs').open('${tor}', () => {});
    setTimeout(${prozessBeenden}, 100);`;
  // A child that hangs is killed with SIGKILL, which the expected SIGTERM tells apart.
  const prozess = spawn(process.execPath, ['-e', skript], { timeout: 10_000, killSignal: 'SIGKILL' });
  let gesagt = '';
  prozess.stdout.on('data', (text) => {
    gesagt += text;
  });
  const signal = await new Promise((fertig) => prozess.once('close', (_, signal) => fertig(signal)));
  expect([signal, gesagt]).toEqual(['SIGTERM', 'aufgeräumt\n']);
});
