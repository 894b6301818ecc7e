import { join } from 'node:path';
import { imPfad, startbar } from '../startbar.ts';

/** Places where installers put the programs, for hosts that the desktop starts with a short search path. */
const UEBLICHE_ORTE: Partial<Record<NodeJS.Platform, string[]>> = {
  darwin: ['/opt/homebrew/bin', '/usr/local/bin', '/opt/local/bin'],
  win32: ['C:\\Program Files\\ffmpeg\\bin', 'C:\\ffmpeg\\bin'],
  linux: ['/usr/local/bin', '/usr/bin', '/snap/bin'],
};

/** Path of a program on the search path or in a usual place; its bare name when it is nowhere. */
function resolveBin(programm: 'ffmpeg' | 'ffprobe'): string {
  const datei = process.platform === 'win32' ? `${programm}.exe` : programm;
  const uebliche = (UEBLICHE_ORTE[process.platform] ?? []).map((ort) => join(ort, datei));
  return [...imPfad(datei), ...uebliche].find(startbar) ?? programm;
}

/** How `ffmpeg` is started. */
export const FFMPEG = resolveBin('ffmpeg');
/** How `ffprobe` is started. */
export const FFPROBE = resolveBin('ffprobe');
