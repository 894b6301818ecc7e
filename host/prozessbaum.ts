import { type ChildProcess, execFile } from 'node:child_process';

/** Ends a program and those that it has started. Elsewhere than on Windows it must have been started `detached`. */
export function baumBeenden({ pid }: ChildProcess, hart: boolean): void {
  if (!pid) return;
  if (process.platform === 'win32') {
    execFile('taskkill', ['/pid', String(pid), '/T', '/F'], { windowsHide: true }, () => {});
    return;
  }
  try {
    process.kill(-pid, hart ? 'SIGKILL' : 'SIGTERM');
  } catch {
    // They have ended already.
  }
}
