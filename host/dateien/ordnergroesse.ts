import { readdir, stat } from 'node:fs/promises';
import { join } from 'node:path';

/** Bytes of the files directly in a folder, or of all below it; what can't be read counts nothing. */
export async function ordnerGroesse(ordner: string, { tief = false } = {}): Promise<number> {
  const unterordner: string[] = [];
  const eintraege = await readdir(ordner, { withFileTypes: true }).catch(() => []);
  const groessen = await Promise.all(
    eintraege.map(async (eintrag) => {
      const pfad = join(ordner, eintrag.name);
      if (!eintrag.isDirectory()) return (await stat(pfad).catch(() => null))?.size ?? 0;
      unterordner.push(pfad);
      return 0;
    }),
  );
  let summe = groessen.reduce((a, b) => a + b, 0);
  // One after another: somebody's whole drive asked for at once would hold up all other file work, saving included.
  if (tief) for (const einer of unterordner) summe += await ordnerGroesse(einer, { tief });
  return summe;
}
