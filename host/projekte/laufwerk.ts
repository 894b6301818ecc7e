import { basename, dirname, resolve } from 'node:path';
import { kurzNachsehen } from '../dateien/nachsehen.ts';

/** The drive with the folder of each project file, by the system's number, as it was when the file was there. */
const laufwerke = new Map<string, number>();

/** Notes on which drive a project file lies that was just read or written. */
export async function laufwerkMerken(pfad: string): Promise<void> {
  const ordner = await kurzNachsehen(dirname(pfad));
  if (ordner) laufwerke.set(resolve(pfad), ordner.dev);
}

/**
 * Fails when the folder of a missing file lies on another drive by now. Many drives leave their empty place behind when
 * they go, and what was written there would be hidden as soon as they are back.
 */
export async function laufwerkPruefen(pfad: string): Promise<void> {
  const bisher = laufwerke.get(resolve(pfad));
  const ordner = await kurzNachsehen(dirname(pfad));
  if (bisher !== undefined && ordner && ordner.dev !== bisher)
    throw new Error(
      `Das Laufwerk mit „${basename(pfad)}" ist nicht mehr da. Schließ es wieder an oder speichere an einem anderen Ort.`,
    );
}
