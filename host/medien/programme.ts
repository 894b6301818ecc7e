import { join } from 'node:path';
import { ffmpegorte } from '../../skripte/ffmpegorte.mjs';
import { imPfad, startbar } from '../startbar.ts';

/** Path of a program on the search path or in a usual place; its bare name when it is nowhere. */
function resolveBin(programm: 'ffmpeg' | 'ffprobe'): string {
  const datei = process.platform === 'win32' ? `${programm}.exe` : programm;
  const uebliche = ffmpegorte(process.env, process.platform).map((ort) => join(ort, datei));
  return [...imPfad(datei), ...uebliche].find(startbar) ?? programm;
}

/** How `ffmpeg` is started. */
export const FFMPEG = resolveBin('ffmpeg');
/** How `ffprobe` is started. */
export const FFPROBE = resolveBin('ffprobe');
