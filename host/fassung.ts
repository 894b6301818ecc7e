import { existsSync, readFileSync } from 'node:fs';
import { dirname, join } from 'node:path';
import { fileURLToPath } from 'node:url';
import { grossBegonnen } from '../src/lib/anzeige/werte.ts';

/** The program's own folder: the nearest one above this code that holds the package description. */
export const PROGRAMMORDNER = programmordner();

function programmordner(): string {
  let ordner = dirname(fileURLToPath(import.meta.url));
  while (!existsSync(join(ordner, 'package.json')) && dirname(ordner) !== ordner) ordner = dirname(ordner);
  return ordner;
}

interface Manifest {
  name?: unknown;
  version?: unknown;
  velmoStatus?: unknown;
  build?: { publish?: unknown };
}

/** The package description, read anew each time; empty when it can't be read. */
export function manifest(ordner = PROGRAMMORDNER): Manifest {
  try {
    return JSON.parse(readFileSync(join(ordner, 'package.json'), 'utf8')) ?? {};
  } catch {
    return {};
  }
}

/** Raw version for comparisons and file names, never with a status. */
export function version(ordner?: string): string {
  const wert = manifest(ordner).version;
  return typeof wert === 'string' && wert !== '' ? wert : '0.0.0';
}

/** Development status as the package description names it, such as "beta"; empty for none. */
export function status(ordner?: string): string {
  const wert = manifest(ordner).velmoStatus;
  return typeof wert === 'string' ? wert.trim() : '';
}

/** The development status as the beginning of a name, such as "Beta". */
export function statusWort(ordner?: string): string {
  return grossBegonnen(status(ordner));
}

/** Version as people read it, such as "Beta 5.9.0"; also for the version that an update offers. */
export function anzeige(fassung?: string | null, ordner?: string): string {
  return [statusWort(ordner), fassung || version(ordner)].filter(Boolean).join(' ');
}
