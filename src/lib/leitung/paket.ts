/** What a page may send beside plain data. The host gets each of them as a `Buffer`. */
export type Bytes = ArrayBuffer | ArrayBufferView<ArrayBuffer> | Blob;

/** A message as text with its bytes beside it, since JSON can't carry them. */
interface Paket {
  json: string;
  /** Name of the member that stands in the text for a piece of bytes and tells its number. */
  marke: string;
  bytes: Bytes[];
}

export const istBytes = (wert: unknown): wert is Bytes =>
  wert instanceof ArrayBuffer || ArrayBuffer.isView(wert) || wert instanceof Blob;

/** Takes the bytes out of a message, wherever in it they stand. */
export function einpacken(nachricht: unknown): Paket {
  // A new name each time: no text from a file can ever pass for bytes.
  const marke = crypto.randomUUID();
  const bytes: Bytes[] = [];
  const json = JSON.stringify(nachricht, (_name, wert) =>
    istBytes(wert) ? { [marke]: bytes.push(wert) - 1 } : wert,
  );
  return { json, marke, bytes };
}

/** The message again, its bytes in their places. */
export function auspacken(json: string, marke: string, bytes: readonly unknown[]): unknown {
  return JSON.parse(json, (_name, wert) => {
    const nummer = wert?.[marke];
    return nummer === undefined ? wert : bytes[nummer];
  });
}
