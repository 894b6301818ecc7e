import type { Malauftrag } from '../../src/lib/export/malauftrag.ts';
import type { Rohbild } from '../medien/rohbilder.ts';

/** The pictures of an order, one after another; null when there are no more. */
export interface Bilderweg {
  naechstes(): Promise<Rohbild | null>;
  /** Takes the picture back that was given last. */
  ablegen(bild: Uint8Array): Promise<void>;
}

/** Whoever can finish the pictures of an order. */
export type Maler = (auftrag: Malauftrag, bilder: Bilderweg, signal: AbortSignal) => Promise<void>;

let maler: Maler | null = null;

/** Names who finishes the pictures of clips with effects. */
export function malerAnmelden(neuer: Maler): void {
  maler = neuer;
}

/** Has the pictures of an order finished. */
export const malen: Maler = (...auftrag) => {
  if (!maler)
    throw new Error('Effekte lassen sich nur exportieren, solange das Fenster von Velmo offen ist.');
  return maler(...auftrag);
};
