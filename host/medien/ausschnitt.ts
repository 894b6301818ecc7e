/**
 * Input arguments that limit a run to a range: a `von` of 0 is the start of the file and a `bis` not
 * above `von` its end. No range gets shorter than `mindestens` seconds.
 */
export function ausschnitt(von: number, bis: number, mindestens: number): string[] {
  return [
    ...(von > 0 ? ['-ss', `${von}`] : []),
    ...(bis > von ? ['-t', `${Math.max(mindestens, bis - von)}`] : []),
  ];
}

/**
 * Keeps raw samples in time with the file: without it, sound that starts after the picture or has gaps
 * would move forward everything behind them.
 */
export const IM_TAKT = ['-af', 'aresample=async=1:first_pts=0'];
