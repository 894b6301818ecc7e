/*
 * Starts the program with an `ffmpeg` and an `ffprobe` that do nothing but fail, and checks that
 * the engine gets the blame and not the film. The film itself is sound.
 */
import { chmodSync, writeFileSync } from 'node:fs';
import { delimiter } from 'node:path';
import { expect, test } from 'vitest';
import { testbild } from '../testmedien.ts';
import { medienFuerDatei, velmoFuerDatei } from '../treiber/fuerdatei.ts';

const medien = medienFuerDatei();
medien.machen('Bergsee.mp4', ...testbild());
for (const name of ['ffmpeg', 'ffprobe']) {
  writeFileSync(medien.pfad(name), '#!/bin/sh\nexit 127\n');
  chmodSync(medien.pfad(name), 0o755);
}
/**
 * The folder with the two scripts comes first, so they are found before the real programs. Only
 * the started program gets this path.
 */
const PATH = [medien.pfad(''), process.env.PATH].join(delimiter);
const velmo = await velmoFuerDatei({ umgebung: { PATH } });

test('a broken FFmpeg is named when the editor opens, and no file is blamed for it', async () => {
  const { seite } = velmo;
  const frage = seite.getByRole('dialog', { name: 'Die Medien-Engine antwortet nicht' });
  await frage.getByRole('button', { name: 'Später' }).click();
  await frage.waitFor({ state: 'detached' });
  await velmo.ablegen(seite.getByText('Material hereinziehen'), [medien.pfad('Bergsee.mp4')]);
  await seite.getByText('Bergsee.mp4 (die Medien-Engine antwortet nicht)').first().waitFor();
  expect(await seite.getByText('keine lesbare Mediendatei').count()).toBe(0);
});
