/*
 * Feeds both folder readers with handmade settings, so the Windows format is tested on any system.
 */
import { mkdtempSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { expect, it, onTestFinished } from 'vitest';
import { windowsOrdner, xdgOrdner } from './ordner.ts';

it('the desktop names the user’s folders; one set to the home folder is switched off', () => {
  const ordner = mkdtempSync(join(tmpdir(), 'velmo-xdg-'));
  onTestFinished(() => rmSync(ordner, { recursive: true }));
  const datei = join(ordner, 'user-dirs.dirs');
  writeFileSync(
    datei,
    '# Kommentar\nXDG_DOCUMENTS_DIR="$HOME/Dokumente"\nXDG_VIDEOS_DIR="/daten/Meine \\"Filme\\""\nXDG_DOWNLOAD_DIR="$HOME/"\n',
  );
  // DOWNLOAD is missing because "$HOME/" turns into "/home/a/", the home folder itself.
  expect(xdgOrdner(datei, '/home/a')).toEqual({
    DOCUMENTS: '/home/a/Dokumente',
    VIDEOS: '/daten/Meine "Filme"',
  });
  expect(xdgOrdner('/gibt/es/nicht', '/home/a')).toEqual({});
});

it('Windows names the user’s folders, also those that a service has moved', () => {
  // Writes text as the registry export does: UTF-16LE with a closing null, so "D" becomes 44,00
  // and the end 00,00.
  const bytes = (text: string) =>
    [...Buffer.from(`${text}\0`, 'utf16le')].map((byte) => byte.toString(16).padStart(2, '0')).join(',');
  // Puts a backslash and a line break after every 21 bytes. That odd number splits a two-byte
  // character, so the reader must join the lines before it decodes.
  const lang = bytes('%USERPROFILE%\\OneDrive - Müller\\Dokumente').replace(/(.{60}),/g, '$1,\\\r\n  ');
  const auszug = [
    'Windows Registry Editor Version 5.00',
    '',
    '[HKEY_CURRENT_USER\\Software\\Microsoft]',
    `"Personal"=hex(2):${lang}`,
    '"My Video"="D:\\\\Filme"',
    `"{374DE290-123F-4565-9164-39C4925E467B}"=hex(2):${bytes('%FEHLT%\\Downloads')}`,
    '',
  ].join('\r\n');
  // The downloads entry is dropped: FEHLT isn't in the environment, so "%FEHLT%" stays as it is
  // and the path isn't absolute.
  expect(windowsOrdner(auszug, { USERPROFILE: 'C:\\Users\\jo' })).toEqual({
    Personal: 'C:\\Users\\jo\\OneDrive - Müller\\Dokumente',
    'My Video': 'D:\\Filme',
  });
  expect(windowsOrdner('', {})).toEqual({});
});
