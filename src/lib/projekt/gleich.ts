/** Whether two values of a project record hold the same; an absent field equals an undefined one. */
export function gleich(a: unknown, b: unknown): boolean {
  if (Object.is(a, b)) return true;
  if (!istObjekt(a) || !istObjekt(b) || Array.isArray(a) !== Array.isArray(b)) return false;
  // Thousands of clips are compared at every move of a hand.
  if (Array.isArray(a) && Array.isArray(b))
    return a.length === b.length && a.every((wert, i) => gleich(wert, b[i]));
  return (
    Object.keys(a).every((feld) => gleich(a[feld], b[feld])) &&
    Object.keys(b).every((feld) => b[feld] === undefined || a[feld] !== undefined)
  );
}

function istObjekt(wert: unknown): wert is Record<string, unknown> {
  return typeof wert === 'object' && wert !== null;
}
