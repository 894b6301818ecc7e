import { spawn } from 'node:child_process';
import { once } from 'node:events';
import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { expect, onTestFinished, test } from 'vitest';
import { alsProzess } from '../tests/ts-prozess.ts';

const lebt = (pid: number) => {
  try {
    return process.kill(pid, 0);
  } catch {
    return false;
  }
};

test.skipIf(process.platform === 'win32')(
  'what a program has started ends with us, also when we are killed',
  async () => {
    const ordner = mkdtempSync(join(tmpdir(), 'velmo-test-baum-'));
    onTestFinished(() => rmSync(ordner, { recursive: true }));
    await alsProzess(join(import.meta.dirname, 'prozessbaum.ts'), ordner);
    const skript = `
    import { spawn } from 'node:child_process';
    import { baumMitUnsEndend } from ${JSON.stringify(join(ordner, 'prozess.mjs'))};
    const kind = ['-c', 'sleep 60 & echo $!; wait'];
    baumMitUnsEndend(spawn('sh', kind, { detached: true, stdio: ['ignore', 'inherit', 'ignore'] }));`;
    const wir = spawn(process.execPath, ['--input-type=module', '-e', skript], {
      stdio: ['ignore', 'pipe', 'inherit'],
    });
    const [enkel] = await once(wir.stdout!, 'data');
    expect(lebt(Number(enkel))).toBe(true);
    wir.kill('SIGKILL');
    await expect.poll(() => lebt(Number(enkel))).toBe(false);
  },
);
