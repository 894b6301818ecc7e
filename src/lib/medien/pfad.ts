/** Path separators of all systems: a project may have come from another one. */
const TRENNER = /[/\\]+/;

/** The names in a path, from the drive to the file. */
export const pfadteile = (pfad: string): string[] => pfad.split(TRENNER).filter(Boolean);

/** The last part of a path. */
export const nameAusPfad = (pfad: string): string => pfadteile(pfad).at(-1) ?? pfad;

/** Name of the folder that a file lies in; empty for one that lies directly in a drive. */
export function elternOrdner(pfad: string): string {
  const ordner = pfadteile(pfad).at(-2) ?? '';
  return /^[A-Za-z]:$/.test(ordner) ? '' : ordner;
}
