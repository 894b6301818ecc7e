import { existsSync } from 'node:fs';
import { mkdir, readdir, writeFile } from 'node:fs/promises';
import { join } from 'node:path';
import { umbenennen as geduldigUmbenennen } from '../../skripte/umbenennen.mjs';
import { austauschordner, zuruecklegen } from '../../skripte/zuruecklegen.mjs';

/** In the program's folder, but not part of a version. */
const BLEIBT = ['.git', '.velmo', 'dist', 'frames', 'node_modules'];

/** Without these nothing could bring the old version back after a power cut, so they change last. */
const ZULETZT = ['package.json', 'skripte'];

/** What of a new version takes the place of something old, at the top of its folder. */
export const tauschnamen = async (neu: string): Promise<string[]> =>
  (await readdir(neu)).filter((name) => !BLEIBT.includes(name));

/**
 * Puts the files of a prepared version in the place of the running one, by renames alone: all of them, or none. What is
 * at the top of the program's folder and not in the new version is not the program's, and stays. Gives the folder with
 * the old files; `arbeit` has to lie on the same drive.
 */
export async function austauschen(
  ordner: string,
  neu: string,
  arbeit: string,
  umbenennen = geduldigUmbenennen,
): Promise<string> {
  const namen = (await tauschnamen(neu)).sort((a, b) => ZULETZT.indexOf(a) - ZULETZT.indexOf(b));
  const bereit = join(arbeit, 'austausch');
  await mkdir(join(bereit, 'alt'), { recursive: true });
  await geduldigUmbenennen(neu, join(bereit, 'neu'));
  await writeFile(join(bereit, 'namen.json'), JSON.stringify(namen), { flush: true });

  const austausch = austauschordner(ordner);
  const fertig = join(arbeit, 'fertig');
  await umbenennen(bereit, austausch);
  try {
    for (const name of namen) {
      const hier = join(ordner, name);
      if (existsSync(hier)) await umbenennen(hier, join(austausch, 'alt', name));
      await umbenennen(join(austausch, 'neu', name), hier);
    }
    await umbenennen(austausch, fertig);
  } catch (fehler) {
    // What can't be put back now, because the drive has gone, the next start puts back.
    await zuruecklegen(ordner).catch(() => {});
    throw fehler;
  }
  return join(fertig, 'alt');
}
