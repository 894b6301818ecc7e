/** Path separators of all systems: a project may have come from another one. */
const TRENNER = /[/\\]+/;

/** The names in a path, from the drive to the file. */
export const pfadteile = (pfad: string): string[] => pfad.split(TRENNER).filter(Boolean);

/** The last part of a path. */
export const nameAusPfad = (pfad: string): string => pfadteile(pfad).at(-1) ?? pfad;

/** A file's name or path without its ending. */
export const ohneEndung = (datei: string): string => datei.replace(/\.[^.\\/]*$/, '');

/**
 * Where a file lies now if the folders above it have moved like those of another one, which lay at `alt` and is at `neu`:
 * a drive may have got another name. Null for a file from elsewhere.
 */
export function mitgezogen(pfad: string, alt: string, neu: string): string | null {
  const [teile, vorher, nachher] = [pfadteile(pfad), pfadteile(alt), pfadteile(neu)];
  let gleich = 0;
  while (gleich < vorher.length && vorher.at(-1 - gleich) === nachher.at(-1 - gleich)) gleich++;
  const bewegt = vorher.slice(0, vorher.length - gleich);
  if (!gleich || bewegt.some((teil, i) => teil !== teile[i])) return null;
  const trenner = neu.includes('\\') ? '\\' : '/';
  return [...neu.split(/[/\\]/).slice(0, -gleich), ...teile.slice(bewegt.length)].join(trenner);
}

/** Name of the folder that a file lies in; empty for one that lies directly in a drive. */
export function elternOrdner(pfad: string): string {
  const ordner = pfadteile(pfad).at(-2) ?? '';
  return /^[A-Za-z]:$/.test(ordner) ? '' : ordner;
}
