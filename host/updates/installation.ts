import { existsSync } from 'node:fs';
import { join } from 'node:path';
import { PROGRAMMORDNER } from '../fassung.ts';

/** What an update has to know of the program that runs. */
export interface Installation {
  system: NodeJS.Platform;
  /** False when the program runs from its source folder. */
  installiert: boolean;
  /** The program's own folder. */
  ordner: string;
  /** The application around that folder; null where there is none. */
  app: string | null;
}

const STARTER = join(PROGRAMMORDNER, 'skripte', 'start.mjs');

/** The running program. An update must not change this answer half-way. */
export const INSTALLATION: Installation = {
  system: process.platform,
  installiert: !existsSync(STARTER),
  ordner: PROGRAMMORDNER,
  app: /^.+?\.app(?=\/Contents\/)/i.exec(PROGRAMMORDNER)?.[0] ?? null,
};

/** What starts the program as it lies on the disk now, which an update may have changed. */
export function startbefehl(): [programm: string, argumente: string[]] {
  if (INSTALLATION.app) return ['open', ['-n', INSTALLATION.app]];
  if (!INSTALLATION.installiert) return [process.execPath, [STARTER]];
  return [process.execPath, [...process.execArgv, ...process.argv.slice(1)]];
}
