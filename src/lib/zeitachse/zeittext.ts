import type { Spurart } from '../projekt/typen.ts';
import type { Platzierung } from './platzierung.ts';

/** A time as minutes, colon, seconds with one decimal: 1:05,3. */
export function zeitMinSek(sekunden: number): string {
  // Rounded first, so that 59.97 s reads as a full minute and never as 0:60,0.
  const zehntel = Math.round(Math.max(0, sekunden) * 10);
  const imMinutenrest = String(Math.floor(zehntel / 10) % 60).padStart(2, '0');
  return `${Math.floor(zehntel / 600)}:${imMinutenrest},${zehntel % 10}`;
}

/** A duration in seconds: 2,5 s. */
export function dauerSek(sekunden: number, stellen = 1): string {
  return `${sekunden.toFixed(stellen).replace('.', ',')} s`;
}

/** The line beside the pointer while a clip is dragged over the timeline. */
export function platzierungText(platz: Platzierung, art: Spurart): string {
  const spur = platz.neu
    ? `Neue ${art === 'video' ? 'Videospur' : 'Tonspur'} ${platz.name}`
    : platz.name + (platz.grund === 'ausgewichen' ? ' (ausgewichen)' : '');
  return `${zeitMinSek(platz.start)} · ${dauerSek(platz.dauer)} · ${spur}`;
}
