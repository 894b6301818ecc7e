/** What may travel beside plain data. The host gets each of them as a `Buffer`, a page as an `ArrayBuffer`. */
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

/** A field whose JSON is there already, such as a file's own text: writing that of a long one anew takes its time. */
export class Jsontext {
  constructor(
    readonly text: Uint8Array,
    private readonly wert: unknown,
  ) {}

  toJSON(): unknown {
    return this.wert;
  }
}

/** Whether a message carries bytes. A list is of one kind, so that its first member tells, however long it is. */
export const hatBytes = (wert: unknown): boolean => {
  if (typeof wert !== 'object' || wert === null || wert instanceof Jsontext) return false;
  return istBytes(wert) || (Array.isArray(wert) ? wert.slice(0, 1) : Object.values(wert)).some(hatBytes);
};

/** Takes the bytes out of a message, wherever in it they stand. */
export function einpacken(nachricht: unknown): Paket {
  // A new name each time: no text from a file can ever pass for bytes.
  const marke = crypto.randomUUID();
  const bytes: Bytes[] = [];
  // Before JSON sees them: there a `Buffer` becomes a list of numbers.
  const ersetzt = (wert: unknown): unknown => {
    if (typeof wert !== 'object' || wert === null) return wert;
    if (istBytes(wert)) return { [marke]: bytes.push(wert) - 1 };
    if (Array.isArray(wert)) return wert.map(ersetzt);
    if ('toJSON' in wert) return wert;
    return Object.fromEntries(Object.entries(wert).map(([name, einer]) => [name, ersetzt(einer)]));
  };
  return { json: JSON.stringify(ersetzt(nachricht)), marke, bytes };
}

/** The message again, its bytes in their places. */
export function auspacken(json: string, marke: string, bytes: readonly unknown[]): unknown {
  return JSON.parse(json, (_name, wert) => {
    const nummer = wert?.[marke];
    return nummer === undefined ? wert : bytes[nummer];
  });
}
