import { existsSync } from 'node:fs';

const LINUX = [
  '/usr/share/fonts/truetype/dejavu/DejaVuSans.ttf',
  '/usr/share/fonts/truetype/liberation/LiberationSans-Regular.ttf',
  '/usr/share/fonts/TTF/DejaVuSans.ttf',
];
const ORTE: Partial<Record<NodeJS.Platform, string[]>> = {
  win32: ['segoeui', 'arial', 'calibri', 'tahoma'].map((name) => `C:\\Windows\\Fonts\\${name}.ttf`),
  darwin: [
    '/System/Library/Fonts/Helvetica.ttc',
    '/System/Library/Fonts/SFNS.ttf',
    '/Library/Fonts/Arial.ttf',
  ],
};

let gefunden: string | null = null;

/** A font file of the system for text that ffmpeg draws; null when none of the usual ones exists. */
export function systemFont(): string | null {
  gefunden ??= (ORTE[process.platform] ?? LINUX).find((pfad) => existsSync(pfad)) ?? null;
  return gefunden;
}
