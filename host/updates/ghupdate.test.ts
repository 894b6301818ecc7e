/*
 * Pins down how loosely written input is read: addresses of repositories, version numbers in
 * releases, and the choice among a release's attachments. Everything works on plain values,
 * without any request.
 */
import { expect, test } from 'vitest';
import { passenderAnhang, repoAus, versionAusRelease } from './ghupdate.ts';
import type { Updateumgebung } from './umgebung.ts';

test.each([
  'name/velmo',
  ' name/velmo.git ',
  'https://github.com/name/velmo',
  'https://GitHub.com/name/velmo/releases/latest',
  'github.com/name/velmo.git#stand',
  'https://github.com/name/velmo?tab=readme',
  'git@github.com:name/velmo.git',
])('"%s" names a repository', (text) => {
  expect(repoAus(text)).toEqual({ owner: 'name', repo: 'velmo' });
});

// Three parts are too many for the short form, and an address on another host doesn't count, even
// if its path would fit.
test.each(['', 'velmo', 'name/velmo/releases', 'https://velmo.invalid/name/velmo'])(
  '"%s" names none',
  (text) => {
    expect(repoAus(text)).toBeNull();
  },
);

// The name is asked only when the tag is empty: `neueste` is a tag without a number, so the result
// is null despite the name.
test.each([
  [{ tag_name: 'v2.3.0' }, '2.3.0'],
  [{ tag_name: 'Fassung 2.4' }, '2.4'],
  [{ tag_name: '', name: 'Velmo 2.5.1' }, '2.5.1'],
  [{ tag_name: 'neueste', name: 'Velmo 2.5.1' }, null],
])('the version of %j is %s', (release, version) => {
  expect(versionAusRelease(release)).toBe(version);
});

// A setup goes before an EXE that is listed earlier. On macOS a ZIP for the own processor comes
// first, then one that names none; a ZIP for the other processor or a DMG is not taken.
test.each<[NodeJS.Platform, string, string[], string | null]>([
  ['win32', 'x64', ['tool.exe', 'Velmo-Setup-2.3.0.exe'], 'Velmo-Setup-2.3.0.exe'],
  ['win32', 'x64', ['velmo.zip', 'tool.exe', 'velmo.exe'], 'tool.exe'],
  ['win32', 'x64', ['velmo.zip', 'velmo.dmg'], null],
  ['darwin', 'arm64', ['velmo.dmg', 'velmo.zip', 'Velmo-AArch64.zip'], 'Velmo-AArch64.zip'],
  ['darwin', 'arm64', ['velmo.zip'], 'velmo.zip'],
  ['darwin', 'x64', ['velmo-arm64.zip', 'velmo.zip'], 'velmo.zip'],
  ['darwin', 'x64', ['velmo-arm64.zip', 'velmo.dmg'], null],
  ['linux', 'x64', ['velmo-setup.exe', 'Velmo.AppImage'], 'Velmo.AppImage'],
])('%s on %s takes of %j only %s', (system, prozessor, namen, erwartet) => {
  const assets = namen.map((name) => ({ name, browser_download_url: '', size: 1 }));
  const umgebung = { system, prozessor } as Updateumgebung;
  expect(passenderAnhang({ assets }, umgebung)?.name ?? null).toBe(erwartet);
});
