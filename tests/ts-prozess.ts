import { type ChildProcess, spawn } from 'node:child_process';
import { mkdtemp } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { build } from 'vite';

/** Builds a TypeScript module once, so that tests can run and kill it as a process of its own. */
export async function alsProzess(datei: string): Promise<(...argumente: string[]) => ChildProcess> {
  const ziel = await mkdtemp(join(tmpdir(), 'velmo-prozess-'));
  await build({
    configFile: false,
    logLevel: 'error',
    build: { ssr: datei, outDir: ziel, rollupOptions: { output: { entryFileNames: 'prozess.mjs' } } },
  });
  return (...argumente) =>
    spawn(process.execPath, [join(ziel, 'prozess.mjs'), ...argumente], {
      stdio: ['ignore', 'pipe', 'inherit'],
    });
}
