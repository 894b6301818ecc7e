import { mkdir, readFile } from 'node:fs/promises';
import { dirname } from 'node:path';
import { umbenennen } from '../../skripte/umbenennen.mjs';
import { nacheinander } from './reihe.ts';
import { schreibresteEntfernen, sicherSchreiben } from './schreiben.ts';

/** A small JSON file of the program, read on every request and replaced in one step. */
export interface Jsondatei<T> {
  /** The content; the fallback when the file is missing, unreadable or not of the right form. */
  lesen(): Promise<T>;
  /** Reads, changes and writes with no other change between; gives what was written. */
  aendern(aendere: (alt: T) => T | Promise<T>): Promise<T>;
}

/**
 * `pruefen` gives the content in its right form, or undefined for a file that is none of ours. Only the user may read
 * one that is `vertraulich`.
 */
export function jsonDatei<T>(
  pfad: string,
  pruefen: (roh: unknown) => T | undefined,
  vorgabe: () => T,
  einzug: number,
  vertraulich = false,
): Jsondatei<T> {
  const laden = async (): Promise<{ wert: T; kaputt: boolean }> => {
    const text = await readFile(pfad, 'utf8').catch((fehler: NodeJS.ErrnoException) => {
      if (fehler.code === 'ENOENT') return null;
      throw fehler;
    });
    if (text === null) return { wert: vorgabe(), kaputt: false };
    try {
      const wert = pruefen(JSON.parse(text));
      if (wert !== undefined) return { wert, kaputt: false };
    } catch {}
    return { wert: vorgabe(), kaputt: true };
  };

  return {
    lesen: () =>
      laden().then(
        ({ wert }) => wert,
        () => vorgabe(),
      ),
    aendern: (aendere) =>
      nacheinander(pfad, async () => {
        await mkdir(dirname(pfad), { recursive: true });
        await schreibresteEntfernen(pfad);
        // A file that can't be read now must not be replaced by an empty one.
        const { wert, kaputt } = await laden();
        if (kaputt) await umbenennen(pfad, `${pfad}.beschaedigt-${Date.now()}`);
        const neu = await aendere(wert);
        await sicherSchreiben(pfad, JSON.stringify(neu, null, einzug), { vertraulich });
        return neu;
      }),
  };
}
