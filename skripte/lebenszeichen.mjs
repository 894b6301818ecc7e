const ALLE_MS = 10_000;

/** Shows that something that takes minutes is alive: a dot every ten seconds. Gives the way to end that. */
export function lebenszeichen() {
  let gezeigt = false;
  const uhr = setInterval(() => {
    process.stdout.write('.');
    gezeigt = true;
  }, ALLE_MS);
  return () => {
    clearInterval(uhr);
    if (gezeigt) process.stdout.write('\n');
  };
}
