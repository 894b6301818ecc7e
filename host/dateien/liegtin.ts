import { isAbsolute, relative } from 'node:path';

/** The same folder or something below it, as this system compares paths. */
export function liegtIn(pfad: string, ordner: string): boolean {
  const weg = relative(ordner, pfad);
  return weg.split(/[\\/]/)[0] !== '..' && !isAbsolute(weg);
}
