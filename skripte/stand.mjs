// Which state of the sources this is, for fault reports.
import { execFileSync } from 'node:child_process';
import { join } from 'node:path';

/** An archive of the sources names its commit here; in a clone the words stay as they are. */
const IM_ARCHIV = '$Format:%h$';

/** The commit of the sources, with a "+" where somebody has changed them since; empty when nobody knows. */
export function quellcommit() {
  if (!IM_ARCHIV.startsWith('$')) return IM_ARCHIV;
  try {
    const git = ['-C', join(import.meta.dirname, '..'), 'describe', '--always', '--exclude=*', '--dirty=+'];
    return execFileSync('git', git, { encoding: 'utf8', stdio: ['ignore', 'pipe', 'ignore'] }).trim();
  } catch {
    return '';
  }
}
