/*
 * Finds out whether the two media programs can be used and whether the cache folder takes files.
 * Each program is looked up on disk and then really started with `-version`; an error while
 * starting becomes text in its finding instead of an exception.
 */
import { rmSync, statSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { fehlerworte } from '../../src/lib/fehlerworte.ts';
import type { Programmbefund, Systembefund } from '../../src/lib/medien/typen.ts';
import { cacheDir } from './cache.ts';
import { run } from './lauf.ts';
import { FFMPEG, FFPROBE } from './programme.ts';

async function programmPruefen(name: string, pfad: string): Promise<Programmbefund> {
  const befund: Programmbefund = {
    name,
    pfad,
    da: false,
    rechte: null,
    startet: false,
    fassung: null,
    fehler: null,
  };
  const datei = statSync(pfad, { throwIfNoEntry: false });
  if (datei?.isFile()) {
    befund.da = true;
    // The mask drops the bits for the kind of file: a mode of 0o100755 becomes "0755".
    befund.rechte = `0${(datei.mode & 0o777).toString(8)}`;
    befund.ausfuehrbar = (datei.mode & 0o111) !== 0;
  }
  // Tried whatever the lookup gave, so `da` and `startet` are separate answers and `fehler` can
  // say why.
  try {
    const { stdout } = await run(pfad, ['-version']);
    befund.startet = true;
    befund.fassung = (stdout.split(/\r?\n/, 1)[0] ?? '').slice(0, 80);
  } catch (fehler) {
    befund.fehler = fehlerworte(fehler).slice(0, 200);
  }
  return befund;
}

/**
 * Decided by a real write and delete; a file that can be written but not removed also counts as
 * false.
 */
function schreibbar(ordner: string): boolean {
  const pfad = join(ordner, 'schreibtest.txt');
  try {
    writeFileSync(pfad, 'ok');
    rmSync(pfad);
    return true;
  } catch {
    return false;
  }
}

/** Tests the two programs and the cache folder; never fails. */
export async function systemPruefung(): Promise<Systembefund> {
  return {
    plattform: process.platform,
    arch: process.arch,
    // Both programs come from the system; the installation carries none of its own.
    ressourcen: null,
    cache: cacheDir(),
    schreibbar: schreibbar(cacheDir()),
    ffmpeg: await programmPruefen('FFmpeg', FFMPEG),
    ffprobe: await programmPruefen('FFprobe', FFPROBE),
  };
}
