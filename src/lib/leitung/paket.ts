/** What a page may send beside plain data. The host gets each of them as a `Buffer`. */
export type Bytes = ArrayBuffer | ArrayBufferView<ArrayBuffer> | Blob;

/** A message as text with its bytes beside it, since JSON can't carry them. */
export interface Paket<B> {
  json: string;
  /** Name of the member that stands in the text for a piece of bytes and tells its number. */
  marke: string;
  bytes: B[];
}

export const istBytes = (wert: unknown): wert is Bytes =>
  wert instanceof ArrayBuffer || ArrayBuffer.isView(wert) || wert instanceof Blob;

/** Takes the bytes out of a message, wherever in it they stand. */
export function einpacken(nachricht: unknown): Paket<Bytes> {
  // A new name each time: no text from a file can ever pass for bytes.
  const marke = crypto.randomUUID();
  const bytes: Bytes[] = [];
  const json = JSON.stringify(nachricht, (_name, wert) =>
    istBytes(wert) ? { [marke]: bytes.push(wert) - 1 } : wert,
  );
  return { json, marke, bytes };
}

/** The message again, its bytes in their places. */
export function auspacken({ json, marke, bytes }: Paket<unknown>): unknown {
  if (bytes.length === 0) return JSON.parse(json);
  return JSON.parse(json, (_name, wert) => {
    const nummer = wert?.[marke];
    return nummer === undefined ? wert : bytes[nummer];
  });
}

/**
 * Text and bytes one after another in one block, with the length of each part. Arrays are copied at once, so
 * that the caller may go on using them; the block is whole when the blobs have been read too.
 */
export function buendeln({ json, bytes }: Paket<Bytes>): {
  laengen: number[];
  block: Promise<Uint8Array<ArrayBuffer>>;
} {
  const teile = [new TextEncoder().encode(json), ...bytes];
  const laengen = teile.map((teil) => (teil instanceof Blob ? teil.size : teil.byteLength));
  const block = new Uint8Array(laengen.reduce((summe, laenge) => summe + laenge, 0));
  const blobs: Promise<void>[] = [];
  let stelle = 0;
  for (const [nummer, teil] of teile.entries()) {
    const platz = stelle;
    const ablegen = (puffer: ArrayBuffer, von = 0) =>
      block.set(new Uint8Array(puffer, von, laengen[nummer]), platz);
    if (teil instanceof Blob) blobs.push(teil.arrayBuffer().then(ablegen));
    else if (ArrayBuffer.isView(teil)) ablegen(teil.buffer, teil.byteOffset);
    else ablegen(teil);
    stelle += laengen[nummer]!;
  }
  return { laengen, block: Promise.all(blobs).then(() => block) };
}
