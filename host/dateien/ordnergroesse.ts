import { readdir, stat } from 'node:fs/promises';
import { join } from 'node:path';

/** Bytes of the files directly in a folder, or of all below it; what can't be read counts nothing. */
export async function ordnerGroesse(ordner: string, { tief = false } = {}): Promise<number> {
  const eintraege = await readdir(ordner, { withFileTypes: true }).catch(() => []);
  const groessen = await Promise.all(
    eintraege.map(async (eintrag) => {
      const pfad = join(ordner, eintrag.name);
      if (eintrag.isDirectory()) return tief ? ordnerGroesse(pfad, { tief }) : 0;
      return (await stat(pfad).catch(() => null))?.size ?? 0;
    }),
  );
  return groessen.reduce((summe, groesse) => summe + groesse, 0);
}
