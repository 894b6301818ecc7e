/** Seconds rounded to the millisecond: fine enough for any frame, and equal for equal requests. */
export const aufMillisekunden = (sekunden: number): number => Math.round(sekunden * 1000) / 1000 || 0;
