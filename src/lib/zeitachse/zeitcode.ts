/**
 * Turns seconds into a timecode, rounding to whole frames first: 59.99 s at 30 becomes
 * 00:01:00:00.
 */
const zweistellig = (zahl: number) => String(zahl).padStart(2, '0');

/** A time as hours, minutes, seconds and frames: 00:01:05:12. */
export function zeitcodeText(sekunden: number, fps = 30): string {
  const rate = fps > 0 ? fps : 30;
  // At 29.97 the last field still counts 30 frames.
  const bilderJeSekunde = Math.max(1, Math.round(rate));
  const bilder = Math.max(0, Math.round(sekunden * rate));
  const ganze = Math.floor(bilder / bilderJeSekunde);
  return [Math.floor(ganze / 3600), Math.floor(ganze / 60) % 60, ganze % 60, bilder % bilderJeSekunde]
    .map(zweistellig)
    .join(':');
}
