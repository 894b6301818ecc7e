/*
 * Each check stands alone, so one result can collect several hints, in the order size, rate,
 * length, transparency. A value that is missing or zero skips its check, and a result counts as
 * good when no hint was added.
 */
import type { Probeergebnis } from '../medien/typen.ts';
import type { AeBegleitdaten } from './typen.ts';

/** What is known about a result. */
type Gefunden = Partial<Pick<Probeergebnis, 'width' | 'height' | 'fps' | 'duration' | 'hasAlpha'>>;

/** Compares a result with what was handed over, and says in sentences what the user should know. */
export function aePruefung(
  { breite, hoehe, fps, dauer, mitAlpha }: AeBegleitdaten,
  { width, height, fps: rate, duration, hasAlpha }: Gefunden,
): { gut: boolean; hinweise: string[] } {
  const hinweise: string[] = [];
  if (width && height && (width !== breite || height !== hoehe))
    hinweise.push(
      `Größe: ${width}×${height} statt ${breite}×${hoehe}. Velmo passt es ein, aber scharf wird es nur in der richtigen Größe.`,
    );
  // Lets rounded rates pass, but 29.97 against 30 is off by 0.03 and gets a hint.
  if (rate && Math.abs(rate - fps) > 0.02)
    hinweise.push(
      `Bildrate: ${rate.toFixed(3)} statt ${fps}. Das Ergebnis wird auf die Projektbildrate umgerechnet – Bewegung kann dabei ruckeln.`,
    );
  // One and a half frames, 0.05 s at 30 fps, so a single extra frame stays unmentioned.
  if (duration && Math.abs(duration - dauer) > 1.5 / fps)
    hinweise.push(
      `Länge: ${duration.toFixed(2)} s statt ${dauer.toFixed(2)} s. Velmo setzt es auf die ursprüngliche Länge – prüfe, ob der Arbeitsbereich in After Effects richtig stand.`,
    );
  // Compared with `false` itself, since undefined means that nothing is known about the alpha
  // channel.
  if (mitAlpha && hasAlpha === false)
    hinweise.push(
      'Die Datei hat keinen Alphakanal, obwohl mit Transparenz übergeben wurde. In After Effects im Ausgabemodul „RGB + Alpha“ wählen.',
    );
  return { gut: !hinweise.length, hinweise };
}
