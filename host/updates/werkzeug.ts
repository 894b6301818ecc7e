import { spawn } from 'node:child_process';
import { baumBeenden, baumMitUnsEndend } from '../prozessbaum.ts';

interface Werkzeugwahl {
  signal?: AbortSignal | undefined;
  cwd?: string;
  umgebung?: Record<string, string>;
  /** Codes besides 0 with which the program has done its work. */
  auchGut?: number[];
}

/** What is kept of the words of a program: its first ones tell why it failed. */
const WORTE = 20_000;

const KEIN_PLATZ = /ENOSPC|no space left|disk full/i;

/** Runs a program with a list of arguments to its end; fails with its own words. */
export async function versuche(
  programm: string,
  argumente: string[],
  { signal, cwd, umgebung, auchGut = [] }: Werkzeugwahl = {},
): Promise<void> {
  signal?.throwIfAborted();
  const prozess = spawn(programm, argumente, {
    cwd,
    // Else names with umlauts come out wrong on a system that doesn't speak UTF-8.
    env: { ...process.env, ...(process.platform === 'linux' && { LC_ALL: 'C.UTF-8' }), ...umgebung },
    stdio: ['ignore', 'ignore', 'pipe'],
    windowsHide: true,
    detached: process.platform !== 'win32',
  });
  const abbrechen = () => baumBeenden(prozess, true);
  const loslassen = baumMitUnsEndend(prozess);
  signal?.addEventListener('abort', abbrechen);
  try {
    let worte = '';
    prozess.stderr.setEncoding('utf8').on('data', (text: string) => {
      worte = (worte + text).slice(0, WORTE);
    });
    const code = await new Promise<number | null>((fertig, scheitern) => {
      prozess.on('close', fertig);
      prozess.on('error', (fehler: NodeJS.ErrnoException) =>
        // Left as it is, the failure would read as if the user's file were missing.
        scheitern(fehler.code === 'ENOENT' ? new Error(`Das Programm „${programm}" fehlt.`) : fehler),
      );
    });
    signal?.throwIfAborted();
    if (code === 0 || auchGut.includes(code ?? -1)) return;
    const fehler = new Error(worte.trim() || `„${programm}" endet mit ${code}.`);
    throw KEIN_PLATZ.test(worte) ? Object.assign(fehler, { code: 'ENOSPC' }) : fehler;
  } finally {
    signal?.removeEventListener('abort', abbrechen);
    loslassen();
  }
}
