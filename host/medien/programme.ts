import { accessSync, constants, statSync } from 'node:fs';
import { delimiter, join } from 'node:path';

/** Places where installers put the programs, for hosts that the desktop starts with a short search path. */
const UEBLICHE_ORTE: Partial<Record<NodeJS.Platform, string[]>> = {
  darwin: ['/opt/homebrew/bin', '/usr/local/bin', '/opt/local/bin'],
  win32: ['C:\\Program Files\\ffmpeg\\bin', 'C:\\ffmpeg\\bin'],
  linux: ['/usr/local/bin', '/usr/bin', '/snap/bin'],
};

function istProgramm(pfad: string): boolean {
  try {
    accessSync(pfad, constants.X_OK);
    return statSync(pfad).isFile();
  } catch {
    return false;
  }
}

/** Path of a program on the search path or in a usual place; its bare name when it is nowhere. */
function resolveBin(programm: 'ffmpeg' | 'ffprobe'): string {
  const datei = process.platform === 'win32' ? `${programm}.exe` : programm;
  const orte = [...(process.env.PATH ?? '').split(delimiter), ...(UEBLICHE_ORTE[process.platform] ?? [])];
  return (
    orte
      .filter(Boolean)
      .map((ort) => join(ort, datei))
      .find(istProgramm) ?? programm
  );
}

/** How `ffmpeg` is started. */
export const FFMPEG = resolveBin('ffmpeg');
/** How `ffprobe` is started. */
export const FFPROBE = resolveBin('ffprobe');
