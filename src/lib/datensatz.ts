/** Whether an unchecked value is a record, such as a JSON object. */
export function istDatensatz(wert: unknown): wert is Record<string, unknown> {
  return typeof wert === 'object' && wert !== null && !Array.isArray(wert);
}

/** Names of a record's fields. It must hold nothing beside what its type says. */
export const feldnamen = <T extends object>(satz: T) => Object.keys(satz) as (keyof T)[];

/** A record with `aendern` applied to each value; the record itself when none changed. */
export function jederWert<T>(satz: Record<string, T>, aendern: (wert: T) => T): Record<string, T> {
  const felder = Object.entries(satz).map(([name, wert]) => [name, aendern(wert)] as const);
  return felder.every(([name, wert]) => wert === satz[name]) ? satz : Object.fromEntries(felder);
}
