/** Path separators of all systems: a project may have come from another one. */
const TRENNER = /[/\\]+/;

const teile = (pfad: string): string[] => pfad.split(TRENNER).filter(Boolean);

/** The last part of a path. */
export const dateiname = (pfad: string): string => teile(pfad).at(-1) ?? pfad;

/** Name of the folder that a file lies in; empty for one that lies directly in a drive. */
export function elternOrdner(pfad: string): string {
  const ordner = teile(pfad).at(-2) ?? '';
  return /^[A-Za-z]:$/.test(ordner) ? '' : ordner;
}
