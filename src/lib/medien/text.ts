import { eineStelle } from '../anzeige/zahlen.ts';
import type { Medium } from '../projekt/typen.ts';

/** A length as minutes and seconds: 1:05. */
export function minSek(sekunden: number): string {
  const ganze = Math.round(Math.max(0, sekunden));
  return `${Math.floor(ganze / 60)}:${String(ganze % 60).padStart(2, '0')}`;
}

/** A length, with tenths of a second where they count: 2,5 s, 1:05. */
export const dauerText = (sekunden: number): string =>
  sekunden >= 60 ? minSek(sekunden) : `${eineStelle(sekunden)} s`;

const MIB = 1024 ** 2;
const GIB = 1024 ** 3;

/** The size of a file: 1,4 GB, 12,5 MB, 340 kB. */
export function groesseText(bytes: number): string {
  if (bytes >= GIB) return `${eineStelle(bytes / GIB)} GB`;
  return bytes >= MIB ? `${eineStelle(bytes / MIB)} MB` : `${Math.round(bytes / 1024)} kB`;
}

/** A number of files in words: 1 Datei, 4 Dateien. */
export const dateienText = (anzahl: number): string => `${anzahl} ${anzahl === 1 ? 'Datei' : 'Dateien'}`;

/** Frame size, frame rate and HDR of a file, as far as it has them: 1920×1080 · 29,97 fps · HDR. */
export function bildangaben({ width, height, fps, kind, hdr }: Medium): string {
  const rate = kind === 'video' && fps > 0 && `${String(Math.round(fps * 100) / 100).replace('.', ',')} fps`;
  return [width > 0 && `${width}×${height}`, rate, hdr && 'HDR'].filter(Boolean).join(' · ');
}

/** Whether a name contains what the user searches. File names of some systems write "ü" as two characters. */
export function passtZurSuche(name: string, suche: string): boolean {
  const einheitlich = (text: string) => text.normalize().toLocaleLowerCase('de');
  return einheitlich(name).includes(einheitlich(suche));
}
