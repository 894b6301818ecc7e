// The one way to give a file or folder another name, for the program and for what runs before it is built.
import { rename } from 'node:fs/promises';
import { setTimeout as warten } from 'node:timers/promises';

/** Virus scanners, search indexes and players hold a new file for a moment, and some systems then refuse. */
const BESETZT = ['EBUSY', 'EPERM', 'EACCES'];
const GEDULD_MS = 4000;
const PAUSE_MS = 500;

/** Like `rename`, and tries again for seconds while another program has the file. */
export async function umbenennen(von, nach, geduldMs = GEDULD_MS) {
  const frist = performance.now() + geduldMs;
  for (let pause = 20; ; pause = Math.min(PAUSE_MS, pause * 2)) {
    try {
      return await rename(von, nach);
    } catch (fehler) {
      if (!BESETZT.includes(fehler.code) || performance.now() + pause > frist) throw fehler;
    }
    await warten(pause);
  }
}
