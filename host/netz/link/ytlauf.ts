import { spawn } from 'node:child_process';
import { delimiter, dirname, isAbsolute } from 'node:path';
import { createInterface } from 'node:readline';
import type { Readable } from 'node:stream';
import { FFMPEG } from '../../medien/programme.ts';
import { baumBeenden, baumMitUnsEndend } from '../../prozessbaum.ts';
import { grundDeuten } from './linkfehler.ts';

/** Time to tidy up between the request to end and the end. */
const GNADE_MS = 2500;
/** The code with which yt-dlp ends after as many films as it was told. */
const GENUG = 101;
const WINDOWS = process.platform === 'win32';

/** How the tool runs, and who reads along. */
export interface Ytwunsch {
  signal?: AbortSignal | undefined;
  /** Gets each line of both streams. */
  onZeile?: (zeile: string) => void;
  cwd?: string;
}

/** The environment with our FFmpeg before any other. */
function umgebung(): NodeJS.ProcessEnv {
  if (!isAbsolute(FFMPEG)) return process.env;
  // Windows writes it "Path".
  const name = Object.keys(process.env).find((einer) => einer.toUpperCase() === 'PATH') ?? 'PATH';
  return { ...process.env, [name]: [dirname(FFMPEG), process.env[name]].filter(Boolean).join(delimiter) };
}

/** Reads a stream line by line; progress lines end with a mere carriage return. Gives all of it at the end. */
async function lesen(strom: Readable, onZeile: Ytwunsch['onZeile']): Promise<string> {
  const zeilen: string[] = [];
  for await (const zeile of createInterface({ input: strom, crlfDelay: Number.POSITIVE_INFINITY })) {
    if (!zeile.trim()) continue;
    zeilen.push(zeile);
    onZeile?.(zeile);
  }
  return zeilen.join('\n');
}

/** Runs yt-dlp to its end and gives what it wrote; fails with a sentence for the user. */
export async function ytLauf(
  programm: string,
  argumente: readonly string[],
  { signal, onZeile, cwd }: Ytwunsch = {},
): Promise<string> {
  signal?.throwIfAborted();
  const prozess = spawn(programm, argumente, {
    cwd,
    env: umgebung(),
    stdio: ['ignore', 'pipe', 'pipe'],
    windowsHide: true,
    // A group of its own, so that all of it can be ended.
    detached: !WINDOWS,
  });
  let notfalls: NodeJS.Timeout | undefined;
  const abbrechen = () => {
    baumBeenden(prozess, false);
    notfalls = setTimeout(() => baumBeenden(prozess, true), GNADE_MS);
  };
  const loslassen = baumMitUnsEndend(prozess);
  signal?.addEventListener('abort', abbrechen);
  try {
    const ende = new Promise<number | null>((fertig, scheitern) => {
      prozess.on('error', scheitern);
      prozess.on('close', fertig);
    });
    const [code, ausgabe, klagen] = await Promise.all([
      ende,
      lesen(prozess.stdout, onZeile),
      lesen(prozess.stderr, onZeile),
    ]);
    signal?.throwIfAborted();
    if (code !== 0 && code !== GENUG) throw grundDeuten(klagen || ausgabe);
    return ausgabe;
  } finally {
    clearTimeout(notfalls);
    signal?.removeEventListener('abort', abbrechen);
    loslassen();
  }
}
