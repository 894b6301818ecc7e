import { systemfehler } from '../ablage/fehlertext.ts';
import { freierPlatz } from './freierplatz.ts';

/** Bytes that long work leaves free: for projects, and for what others need at that moment. */
export const BLEIBT_FREI = 1024 ** 3;
/** How often long work looks how much room there is. */
const PLATZ_MS = 3000;

/** Ends work that writes into a folder before it takes the last room of its drive. */
export async function solangePlatzIst<T>(
  ordner: string,
  signal: AbortSignal,
  tun: (ende: AbortSignal) => Promise<T>,
  bleibtFrei = BLEIBT_FREI,
): Promise<T> {
  const voll = new AbortController();
  const nachsehen = async () => {
    if ((await freierPlatz(ordner)) < bleibtFrei) voll.abort(systemfehler('ENOSPC'));
  };
  const uhr = setInterval(nachsehen, PLATZ_MS);
  try {
    await nachsehen();
    return await tun(AbortSignal.any([signal, voll.signal]));
  } finally {
    clearInterval(uhr);
  }
}
