import { mkdir, readdir, readFile } from 'node:fs/promises';
import { join } from 'node:path';
import { damals } from '../../src/lib/aftereffects/form.ts';
import type { AeErgebnis, AeFruehere, AeOrdner, AeVorbereitung } from '../../src/lib/aftereffects/typen.ts';
import { alsDateiname } from '../../src/lib/medien/dateiname.ts';
import { sicherSchreiben } from '../ablage/schreiben.ts';
import { nachsehen } from '../dateien/nachsehen.ts';
import { skriptBauen } from './skript.ts';
import type { AeUmgebung } from './suche.ts';

const SKRIPT = 'velmo-uebergabe.jsx';
const BEGLEIT = 'velmo-uebergabe.json';
const ERGEBNIS = /\.(mov|mp4|mxf|png|tiff?|exr|avi)$/i;
const LAENGSTER_NAME = 60;

/** The name as a folder and a file may have it, on every system and inside every other program. */
const sauber = (name: string) =>
  alsDateiname(name, { ohne: /[^a-zA-Z0-9_. -]/g, ersatz: '_', zeichen: LAENGSTER_NAME }) || 'Uebergabe';

/** The folder of a hand-over, without a name the one of them all; made when it is missing. */
export async function austauschOrdner(name: string, { austausch }: AeUmgebung): Promise<string> {
  const ordner = name ? join(austausch, sauber(name)) : austausch;
  await mkdir(ordner, { recursive: true });
  return ordner;
}

/** Keeps where the clip came from beside its script. */
export async function begleitSchreiben(ordner: string, begleit: object): Promise<string> {
  const pfad = join(ordner, BEGLEIT);
  await sicherSchreiben(pfad, JSON.stringify(begleit, null, 2));
  return pfad;
}

/** What `begleitSchreiben` has kept; null when it is missing or broken. */
export async function begleitLesen(ordner: string): Promise<unknown> {
  try {
    return JSON.parse(await readFile(join(ordner, BEGLEIT), 'utf8'));
  } catch {
    return null;
  }
}

/** Makes the folder of a hand-over with its script, in the place of an earlier one. */
export async function vorbereiten(
  { name, begleit, ...komposition }: AeVorbereitung,
  umgebung: AeUmgebung,
): Promise<AeOrdner> {
  const ordner = await austauschOrdner(name, umgebung);
  const projekt = join(ordner, `${sauber(name)}.aep`);
  const skript = join(ordner, SKRIPT);
  await sicherSchreiben(skript, skriptBauen({ ...komposition, projektDatei: projekt }));
  return { ordner, skript, begleit: await begleitSchreiben(ordner, begleit), projekt };
}

/** The hand-over that was made under a name before; null without one. */
export async function fruehereUebergabe(name: string, { austausch }: AeUmgebung): Promise<AeFruehere | null> {
  const ordner = join(austausch, sauber(name));
  const begleit = await begleitLesen(ordner);
  const bekannt = damals(begleit, () => {});
  return bekannt ? { ordner, skript: join(ordner, SKRIPT), damals: bekannt } : null;
}

/** Pictures and films in the folder of a hand-over, the newest first. */
export async function ergebnisse(ordner: string): Promise<AeErgebnis[]> {
  const namen = (await readdir(ordner)).filter((name) => ERGEBNIS.test(name));
  const dateien = await Promise.all(
    namen.map(async (name) => {
      const pfad = join(ordner, name);
      const stand = await nachsehen(pfad);
      return stand?.isFile() ? [{ name, pfad, groesse: stand.size, zeit: stand.mtimeMs }] : [];
    }),
  );
  return dateien.flat().sort((a, b) => b.zeit - a.zeit);
}
