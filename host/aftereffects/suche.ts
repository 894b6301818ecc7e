import { readdir } from 'node:fs/promises';
import { homedir } from 'node:os';
import { join } from 'node:path';
import type { AeInstallation } from '../../src/lib/aftereffects/typen.ts';
import { kurzNachsehen } from '../dateien/nachsehen.ts';
import type { Benutzerordner } from '../schale/schale.ts';

/** What the hand-over knows of this computer. Tests bring one of their own, with stand-ins. */
export interface AeUmgebung {
  platt: NodeJS.Platform;
  /** Folders in which programs of its maker lie. */
  orte: readonly string[];
  /** Everything that is handed over lies in here; never trimmed, since the user's own projects lie there too. */
  austausch: string;
}

/** Folders in which After Effects is looked for; it doesn't exist for other systems. */
export function suchOrte(platt: NodeJS.Platform, umgebung: NodeJS.ProcessEnv): string[] {
  if (platt === 'darwin') return ['/Applications'];
  if (platt !== 'win32') return [];
  const programme = [umgebung.ProgramFiles, umgebung.ProgramW6432, 'C:\\Program Files'];
  return [...new Set(programme.flatMap((ordner) => (ordner ? [join(ordner, 'Adobe')] : [])))];
}

/** This computer, by the user's folders. */
export const aeUmgebung = ({ videos }: Pick<Benutzerordner, 'videos'>): AeUmgebung => ({
  platt: process.platform,
  orte: suchOrte(process.platform, process.env),
  austausch: join(videos ?? join(homedir(), 'Videos'), 'Velmo', 'After Effects'),
});

const NAME = /^Adobe After Effects/i;

const eintraege = (ordner: string): Promise<string[]> => readdir(ordner).catch(() => []);
const falls = async (pfad: string) => ((await kurzNachsehen(pfad)) ? pfad : null);

/** The program inside a folder of macOS, whose name carries the year. */
async function findeApp(ordner: string): Promise<string | null> {
  const app = (await eintraege(ordner)).find((name) => /After Effects.*\.app$/i.test(name));
  return app ? join(ordner, app) : null;
}

async function installation(ort: string, name: string, platt: NodeJS.Platform) {
  const mac = platt === 'darwin';
  const ordner = mac ? join(ort, name) : join(ort, name, 'Support Files');
  const app = mac ? await findeApp(ordner) : await falls(join(ordner, 'AfterFX.exe'));
  return app && { name, app, aerender: await falls(join(ordner, mac ? 'aerender' : 'aerender.exe')) };
}

/** Every After Effects on this computer, the newest first. Looked up anew each time, so nobody can add one. */
export async function erkennen({ orte, platt }: AeUmgebung): Promise<AeInstallation[]> {
  const gefunden: AeInstallation[] = [];
  for (const ort of orte)
    for (const name of await eintraege(ort)) {
      const eine = NAME.test(name) && (await installation(ort, name, platt));
      if (eine) gefunden.push(eine);
    }
  return gefunden.sort((a, b) => b.name.localeCompare(a.name, 'de'));
}
