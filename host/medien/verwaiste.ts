import { execFile } from 'node:child_process';
import { basename } from 'node:path';
import { promisify } from 'node:util';
import { FORMATE } from './eingaben.ts';

const LISTE = ['-axww', '-o', 'pid=,ppid=,args='];
const LAENGSTE_LISTE = 64 * 1024 * 1024;

/**
 * Ends the ffmpeg runs of a Velmo that was killed, where the system hasn't done so. They are known by our own list of
 * formats among their arguments; those of a running Velmo still have it as their parent.
 */
export async function verwaisteLaeufeBeenden(): Promise<void> {
  if (process.platform === 'win32') return;
  const { stdout } = await promisify(execFile)('ps', LISTE, { maxBuffer: LAENGSTE_LISTE });
  const prozesse = new Map<string, { elter: string; aufruf: string }>();
  for (const zeile of stdout.split('\n')) {
    const [, pid, elter, aufruf] = /^\s*(\d+)\s+(\d+)\s+(.*)$/.exec(zeile) ?? [];
    if (pid && elter && aufruf) prozesse.set(pid, { elter, aufruf });
  }
  const velmo = basename(process.execPath);
  for (const [pid, { elter, aufruf }] of prozesse) {
    if (!aufruf.includes(FORMATE) || prozesse.get(elter)?.aufruf.includes(velmo)) continue;
    try {
      process.kill(Number(pid), 'SIGKILL');
    } catch {
      // It has ended by now, or is another user's.
    }
  }
}
