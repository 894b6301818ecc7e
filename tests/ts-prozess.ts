import { type ChildProcess, spawn } from 'node:child_process';
import { join } from 'node:path';
import { build } from 'vite';

/** Builds a TypeScript module into a folder, so that tests can run and kill it as a process of its own. */
export async function alsProzess(
  datei: string,
  ordner: string,
): Promise<(...argumente: string[]) => ChildProcess> {
  await build({
    configFile: false,
    logLevel: 'error',
    build: {
      ssr: datei,
      outDir: ordner,
      emptyOutDir: false,
      rollupOptions: { output: { entryFileNames: 'prozess.mjs' } },
    },
  });
  return (...argumente) =>
    spawn(process.execPath, [join(ordner, 'prozess.mjs'), ...argumente], {
      stdio: ['ignore', 'ignore', 'inherit'],
    });
}
