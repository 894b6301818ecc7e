import type { Wunsch } from './arbeit.ts';

/** What a script brings to long work: an ear for the progress, and what answers true once it wants no more. */
export interface Skriptwunsch<S> {
  melde?: ((stand: S) => void) | undefined;
  abbruch?: (() => boolean) | undefined;
}

const FRAGEN_MS = 100;

/** Does long work for a script. */
export async function fuerSkript<S, T>(
  { melde, abbruch }: Skriptwunsch<S>,
  tun: (wunsch: Wunsch<S>) => Promise<T>,
): Promise<T> {
  const halt = new AbortController();
  const fragen = () => abbruch?.() && halt.abort();
  fragen();
  const uhr = setInterval(fragen, FRAGEN_MS);
  try {
    return await tun({ signal: halt.signal, ...(melde && { melden: melde }) });
  } finally {
    clearInterval(uhr);
  }
}
