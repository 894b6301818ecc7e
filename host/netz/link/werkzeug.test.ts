/*
 * Lets small shell scripts stand in for yt-dlp and follows one from the download folder through
 * setup to its replacement by a newer one. The steps of the first test build on each other: they
 * share one temporary folder and the result that `finden` remembers.
 */
import { existsSync, mkdirSync, mkdtempSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { afterAll, expect, it, vi } from 'vitest';
import type { Benutzerordner } from '../../schale/schale.ts';
import { altMeldung } from './bezug.ts';
import { werkzeug } from './werkzeug.ts';

const daten = mkdtempSync(join(tmpdir(), 'werkzeug-'));
afterAll(() => {
  vi.unstubAllEnvs();
  rmSync(daten, { recursive: true, force: true });
});

it('a program among the downloads never runs before the user has taken it', async () => {
  vi.stubEnv('VELMO_YTDLP', '');
  const downloads = join(daten, 'Downloads');
  const spur = join(daten, 'gelaufen');
  mkdirSync(downloads);
  const programm = join(downloads, 'yt-dlp');
  // Leaves a trace as soon as it is started, even if only asked for its version.
  writeFileSync(programm, `#!/bin/sh\ntouch '${spur}'\necho 1.2.3\n`, { mode: 0o755 });

  const eigenes = werkzeug({ daten, downloads } as Benutzerordner);
  await eigenes.finden(true);
  expect(await eigenes.imDownloadordner()).toBe(programm);
  expect(existsSync(spur)).toBe(false);

  // Setting up runs the copy once and clears what was remembered, so the plain `finden()` below
  // searches again.
  const pfad = await eigenes.einrichten(programm);
  expect(await eigenes.finden()).toMatchObject({ pfad, version: '1.2.3' });

  // The wrong file takes nothing away.
  writeFileSync(programm, 'ein Film');
  await expect(eigenes.einrichten(programm)).rejects.toThrow('kein yt-dlp');
  // The failed copy was thrown away before the renaming, so the earlier program still answers.
  expect(await eigenes.finden(true)).toMatchObject({ pfad, version: '1.2.3' });

  // Whoever installs a new one gets it, though he once set one up here.
  const neues = join(daten, 'yt-dlp');
  writeFileSync(neues, '#!/bin/sh\necho 2.0.0\n', { mode: 0o755 });
  // Both programs are found now; 2.0.0 sorts before 1.2.3, though the own folder is searched
  // first.
  vi.stubEnv('PATH', `${daten}:${process.env.PATH}`);
  expect(await eigenes.finden(true)).toMatchObject({ pfad: neues, version: '2.0.0' });
});

it('says what helps against a yt-dlp of long ago, and nothing about a recent one', () => {
  expect(altMeldung('2023.03.04', 'darwin')).toMatch(/vom März 2023, .* brew upgrade yt-dlp$/);
  // One day back, with dots for dashes, as in 2023.03.04.
  const gestern = new Date(Date.now() - 86_400_000).toISOString().slice(0, 10).replaceAll('-', '.');
  expect([altMeldung(gestern), altMeldung('eigener Bau')]).toEqual(['', '']);
});
