/** Whether an unchecked value is a record, such as a JSON object. */
export function istDatensatz(wert: unknown): wert is Record<string, unknown> {
  return typeof wert === 'object' && wert !== null && !Array.isArray(wert);
}
