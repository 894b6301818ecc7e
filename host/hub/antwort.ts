import { fehlertext } from '../ablage/fehlertext.ts';

/** Shapes in which a request answers that its work failed. What may reject needs none of them. */

/** An answer that says in German what went wrong. */
export async function alsErgebnis<T extends object>(
  arbeit: () => T | Promise<T>,
): Promise<({ ok: true } & T) | { ok: false; fehler: string }> {
  try {
    return { ok: true, ...(await arbeit()) };
  } catch (fehler) {
    return { ok: false, fehler: fehlertext(fehler) };
  }
}

/** A neutral value in place of the result, where the window can do without it. */
export async function oder<T, E>(ersatz: E, arbeit: () => Promise<T>): Promise<T | E> {
  try {
    return await arbeit();
  } catch {
    return ersatz;
  }
}

/** Only whether it worked. */
export const gelingt = (arbeit: () => Promise<unknown>): Promise<boolean> =>
  oder(false, () => arbeit().then(() => true));
