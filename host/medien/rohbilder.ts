import { once } from 'node:events';
import { PassThrough } from 'node:stream';
import type { Pixelmass } from '../../src/lib/bild/zelle.ts';
import { dateiSchreiben, type Laufoptionen, stroemen } from './lauf.ts';

/** A picture on its way through the host, four bytes a pixel. */
export type Rohbild = Uint8Array<ArrayBuffer>;

type Bilderlauf = Laufoptionen & { signal: AbortSignal };

async function weiterreichen(strom: PassThrough, daten: Uint8Array, signal: AbortSignal): Promise<void> {
  if (!strom.write(daten)) await once(strom, 'drain', { signal });
}

async function* inBildern(strom: PassThrough, bytes: number) {
  let bild: Rohbild = new Uint8Array(bytes);
  let gefuellt = 0;
  for await (const daten of strom as AsyncIterable<Buffer>)
    for (let gelesen = 0; gelesen < daten.length; ) {
      const stueck = daten.copy(bild, gefuellt, gelesen);
      gelesen += stueck;
      gefuellt += stueck;
      if (gefuellt < bytes) continue;
      yield bild;
      bild = new Uint8Array(bytes);
      gefuellt = 0;
    }
}

/**
 * Decodes pictures with ffmpeg and gives the next one whenever it is asked for, at the end null. The arguments say
 * everything but the output.
 */
export function bilderLesen(
  argumente: readonly string[],
  { b, h }: Pixelmass,
  optionen: Bilderlauf,
): () => Promise<Rohbild | null> {
  const strom = new PassThrough();
  strom.on('error', () => {});
  const ausgabe = ['-f', 'rawvideo', '-pix_fmt', 'rgba', '-'];
  stroemen(
    [...argumente, ...ausgabe],
    (daten) => weiterreichen(strom, daten, optionen.signal),
    optionen,
  ).then(
    () => strom.end(),
    (fehler) => strom.destroy(fehler),
  );
  const bilder = inBildern(strom, 4 * b * h);
  return async () => (await bilder.next()).value ?? null;
}

/** Writes pictures with ffmpeg: `ablegen` takes one after the other, `schliessen` ends when the file is whole. */
export function bilderSchreiben(
  argumente: readonly string[],
  { b, h }: Pixelmass,
  rate: string,
  optionen: Bilderlauf,
) {
  const strom = new PassThrough();
  const eingabe = ['-f', 'rawvideo', '-pix_fmt', 'rgba', '-s', `${b}x${h}`, '-framerate', rate, '-i', '-'];
  const datei = dateiSchreiben([...eingabe, ...argumente], { ...optionen, eingabe: strom });
  datei.catch(() => {});
  return {
    ablegen(bild: Uint8Array): Promise<void> {
      if (bild.length !== 4 * b * h) throw new Error('Das Bild hat eine andere Größe.');
      // A writer that has failed takes nothing any more.
      return Promise.race([weiterreichen(strom, bild, optionen.signal), datei]);
    },
    schliessen(): Promise<void> {
      strom.end();
      return datei;
    },
  };
}
