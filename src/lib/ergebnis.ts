/** Answer of work that can fail: the result's fields, or a German sentence that says what to do. */
export type Ergebnis<T extends object = object> = ({ ok: true } & T) | { ok: false; fehler: string };
