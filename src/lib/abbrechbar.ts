/** Waits for something that knows no cancel of its own: when the signal aborts, nobody waits for it any more. */
export async function abbrechbar<T>(was: Promise<T>, signal: AbortSignal): Promise<T> {
  let gehen = () => {};
  const abbruch = new Promise<never>((_, fehler) => {
    gehen = () => fehler(signal.reason);
  });
  signal.addEventListener('abort', gehen);
  if (signal.aborted) gehen();
  try {
    return await Promise.race([was, abbruch]);
  } finally {
    signal.removeEventListener('abort', gehen);
  }
}
