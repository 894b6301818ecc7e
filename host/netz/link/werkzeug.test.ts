import { existsSync, mkdirSync, mkdtempSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { afterAll, expect, it, vi } from 'vitest';
import type { Benutzerordner } from '../../schale/schale.ts';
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
  writeFileSync(programm, `#!/bin/sh\ntouch '${spur}'\necho 1.2.3\n`, { mode: 0o755 });

  const eigenes = werkzeug({ daten, downloads } as Benutzerordner);
  await eigenes.finden(true);
  expect(await eigenes.imDownloadordner()).toBe(programm);
  expect(existsSync(spur)).toBe(false);

  const pfad = await eigenes.einrichten(programm);
  expect(await eigenes.finden()).toMatchObject({ pfad, version: '1.2.3' });
});
