import { mkdirSync, mkdtempSync, readFileSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { dirname, join } from 'node:path';
import { afterEach, beforeEach } from 'vitest';

/** Gives every test of a file an empty folder of its own. */
export function probeordner() {
  let ordner = '';
  beforeEach(() => {
    ordner = mkdtempSync(join(tmpdir(), 'velmo-probeordner-'));
  });
  afterEach(() => rmSync(ordner, { recursive: true, force: true }));

  const hier = (...teile: string[]) => join(ordner, ...teile);
  return {
    hier,
    /** Writes a file with its folders, and gives its path. */
    anlegen(name: string, inhalt = name): string {
      mkdirSync(dirname(hier(name)), { recursive: true });
      writeFileSync(hier(name), inhalt);
      return hier(name);
    },
    lesen: (name: string): string => readFileSync(hier(name), 'utf8'),
  };
}
