import { type ChildProcess, execFile, spawn } from 'node:child_process';
import { isAbsolute } from 'node:path';
import { promisify } from 'node:util';
import { imPfad, startbar } from './startbar.ts';

/** Ends a program and those that it has started. Elsewhere than on Windows it must have been started `detached`. */
export function baumBeenden(prozess: ChildProcess, hart: boolean): void {
  const { pid } = prozess;
  if (!pid) return;
  if (process.platform === 'win32') {
    const allein = (fehler: Error | null) => fehler && prozess.kill();
    execFile('taskkill', ['/pid', String(pid), '/T', '/F'], { windowsHide: true }, allein);
    return;
  }
  try {
    process.kill(-pid, hart ? 'SIGKILL' : 'SIGTERM');
  } catch {
    // They have ended already.
  }
}

/** Ends a program at once. What stands in the search path of Windows may only have started the real one. */
export function sofortBeenden(prozess: ChildProcess): void {
  // Its number may be another program's by now.
  if (prozess.exitCode !== null || prozess.signalCode !== null) return;
  if (process.platform === 'win32') baumBeenden(prozess, true);
  else prozess.kill('SIGKILL');
}

/** Waits until its input ends, as it does with whoever holds the other end, and then ends a group of programs. */
const WAECHTER = 'read -r _; kill -s KILL -- "-$1"';

/**
 * Ends a program and those that it has started together with ours, even when that is killed. Started as for `baumBeenden`;
 * gives the way to let go of it once it has ended.
 */
export function baumMitUnsEndend(prozess: ChildProcess): () => void {
  const beenden = () => baumBeenden(prozess, true);
  process.once('exit', beenden);
  if (!prozess.pid || process.platform === 'win32') return () => void process.off('exit', beenden);
  const waechter = spawn('/bin/sh', ['-c', WAECHTER, 'sh', String(prozess.pid)], {
    stdio: ['pipe', 'ignore', 'ignore'],
    // What ends us may mean our whole group.
    detached: true,
  });
  waechter.on('error', () => {});
  return () => {
    process.off('exit', beenden);
    waechter.kill('SIGKILL');
  };
}

/** Lets Linux end a program when ours is gone, even when that was killed. Windows does so by itself. */
const ANHAENGEN = ['--pdeathsig', 'KILL', '--'];

async function anhaengerFinden(): Promise<string | null> {
  const setpriv = process.platform === 'linux' ? imPfad('setpriv').find(startbar) : undefined;
  if (!setpriv) return null;
  // Small systems have one that can't do it.
  const geht = promisify(execFile)(setpriv, [...ANHAENGEN, setpriv, '--version']);
  return geht.then(
    () => setpriv,
    () => null,
  );
}

let anhaenger: Promise<string | null> | undefined;

/** The command by which a program starts so that it won't outlive ours, where the system can see to that. */
export async function mitUnsEndend(
  programm: string,
  argumente: readonly string[],
): Promise<[befehl: string, argumente: readonly string[]]> {
  anhaenger ??= anhaengerFinden();
  // One that is missing fails by itself, with a reason that callers know.
  const setpriv = isAbsolute(programm) && startbar(programm) ? await anhaenger : null;
  return setpriv ? [setpriv, [...ANHAENGEN, programm, ...argumente]] : [programm, argumente];
}
