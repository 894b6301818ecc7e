/** Whether an unchecked value is a record, such as a JSON object. */
export function istDatensatz(wert: unknown): wert is Record<string, unknown> {
  return typeof wert === 'object' && wert !== null && !Array.isArray(wert);
}

/** Names of a record's fields. It must hold nothing beside what its type says. */
export const feldnamen = <T extends object>(satz: T) => Object.keys(satz) as (keyof T)[];
