/*
 * Checks the way from a local path to its address and back, and what each direction turns down.
 */
import { describe, expect, it } from 'vitest';
import { fileUrl, pfadAusUrl } from './adresse.ts';

describe('address of a local file', () => {
  it.each([
    ['/home/a/#1.mov', '/datei/home/a/%231.mov', '/home/a/#1.mov'],
    [
      '/home/a/C# 100% Übung?.mp4',
      '/datei/home/a/C%23%20100%25%20%C3%9Cbung%3F.mp4',
      '/home/a/C# 100% Übung?.mp4',
    ],
    ['/home/a/b\\c.mp4', '/datei/home/a/b%5Cc.mp4', '/home/a/b\\c.mp4'],
    ['C:\\Filme\\a b.mp4', '/datei/C:/Filme/a%20b.mp4', 'C:/Filme/a b.mp4'],
    ['\\\\server\\share\\a.mp4', '/datei//server/share/a.mp4', '//server/share/a.mp4'],
  ])('%s leads to the file and back', (pfad, adresse, zurueck) => {
    // The way back has its own column because Windows separators return as slashes.
    expect(fileUrl(pfad)).toBe(adresse);
    expect(pfadAusUrl(adresse)).toBe(zurueck);
    // An address that is converted twice must not be encoded twice.
    expect(fileUrl(adresse)).toBe(adresse);
  });

  it.each(['', 'http://a/b c', 'https://a/b', 'blob:x', 'data:image/png;base64,AA=='])(
    'leaves %s as it is',
    (adresse) => expect(fileUrl(adresse)).toBe(adresse),
  );

  // In turn: another route, broken UTF-8, a null character, and dots that `URL` resolves to
  // `/etc`, outside the route.
  it.each(['/andere/a.mp4', '/datei/%E0%A4%A', '/datei/a%00b', '/datei/../etc'])(
    '%s names no file',
    (adresse) => expect(pfadAusUrl(adresse)).toBeNull(),
  );
});
