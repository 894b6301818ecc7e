import { afterAll, expect, test } from 'vitest';
import { neuesProjekt } from '../../src/lib/projekt/neu.ts';
import { medienordner } from '../../tests/testmedien.ts';
import { exportSteht } from '../export/beilagen.ts';
import type { Programm } from '../programm.ts';
import type { Fenster } from '../schale/schale.ts';
import { exportAnfragen } from './export.ts';

const medien = medienordner();
afterAll(medien.aufraeumen);

test('after a script’s order that is refused, nobody who closes Velmo is asked about an export', async () => {
  const [daten, videos, dokumente] = ['daten', 'videos', 'dokumente'].map(medien.pfad);
  const ordner = { daten, videos, dokumente };
  const programm = { schale: { ordner }, freigegeben: new Set(), editor: () => null };
  const { startExport } = exportAnfragen(programm as unknown as Programm);
  // The ending fits the codec, so the order gets past the check of the name and fails at the
  // folder, which is what the expected message tells.
  const output = { path: medien.pfad('film.mp4'), codec: 'h264', width: 160, height: 90, fps: 30 };
  const antwort = await startExport!({} as Fenster, { ...neuesProjekt(), output, beilagen: {} });
  expect(antwort).toMatchObject({ ok: false, fehler: expect.stringContaining('Speicherort') });
  // Holds because gepruefte takes over the attachments folder only after its checks have passed.
  expect(exportSteht()).toBe(false);
});
