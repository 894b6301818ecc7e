import { mkdtempSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { expect, it, onTestFinished } from 'vitest';
import { xdgOrdner } from './ordner.ts';

it('the desktop names the user’s folders; one set to the home folder is switched off', () => {
  const ordner = mkdtempSync(join(tmpdir(), 'velmo-xdg-'));
  onTestFinished(() => rmSync(ordner, { recursive: true }));
  const datei = join(ordner, 'user-dirs.dirs');
  writeFileSync(
    datei,
    '# Kommentar\nXDG_DOCUMENTS_DIR="$HOME/Dokumente"\nXDG_VIDEOS_DIR="/daten/Meine \\"Filme\\""\nXDG_DOWNLOAD_DIR="$HOME/"\n',
  );
  expect(xdgOrdner(datei, '/home/a')).toEqual({
    DOCUMENTS: '/home/a/Dokumente',
    VIDEOS: '/daten/Meine "Filme"',
  });
  expect(xdgOrdner('/gibt/es/nicht', '/home/a')).toEqual({});
});
