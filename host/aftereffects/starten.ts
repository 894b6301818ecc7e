import { spawn } from 'node:child_process';
import { once } from 'node:events';
import { pruefeApp, pruefeSkript } from './pruefen.ts';
import type { AeUmgebung } from './suche.ts';

/** Starts After Effects with a script. It runs on its own: its start alone can take a minute. */
export async function starten(app: string, skript: unknown, umgebung: AeUmgebung): Promise<void> {
  await pruefeApp(app, umgebung);
  const argumente = ['-r', await pruefeSkript(skript, umgebung)];
  const prozess =
    umgebung.platt === 'darwin'
      ? spawn('open', ['-a', app, '--args', ...argumente], { detached: true, stdio: 'ignore' })
      : spawn(app, argumente, { detached: true, stdio: 'ignore' });
  await once(prozess, 'spawn');
  prozess.unref();
}
