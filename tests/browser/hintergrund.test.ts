import { execFileSync } from 'node:child_process';
import { existsSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { expect, test } from 'vitest';
import { medienClip } from '../../src/lib/clip/bauen.ts';
import { neuesProjekt, vorgabeEinstellungen } from '../../src/lib/projekt/neu.ts';
import type { Clip } from '../../src/lib/projekt/typen.ts';
import { modellAblegen } from '../modelle/ablegen.ts';
import { maskenmodell } from '../modelle/maskenmodell.ts';
import { farbeBei, monitorbild, type Rohbild } from '../monitorbild.ts';
import { medium } from '../schnittplatz.ts';
import { medienFuerDatei, velmoFuerDatei } from '../treiber/fuerdatei.ts';
import { rechnerseite } from '../treiber/rechner.ts';

/** Clips that lose their background by a model: what the monitor shows beside the film that the program writes. */

const FILM = { width: 640, height: 360, fps: 30 };
const DAUER = 1;

const medien = medienFuerDatei();
// Somebody who runs through the picture, and after half a second somebody else in another place.
const path = medien.machen(
  'film.mp4',
  '-filter_complex',
  [
    `color=0x405060:s=640x360:r=30:d=${DAUER}[grund]`,
    `color=0xe0c090:s=90x200:r=30:d=${DAUER}[a]`,
    `color=0xc0e0a0:s=140x120:r=30:d=${DAUER}[b]`,
    "[grund][a]overlay=x='40+300*t':y=60:enable='lt(t,0.5)'[halb]",
    "[halb][b]overlay=x='480-200*t':y=200:enable='gte(t,0.5)'",
  ].join(';'),
  ...['-c:v', 'libx264', '-crf', '8', '-pix_fmt', 'yuv420p'],
);
const velmo = await velmoFuerDatei();
const { ordner: modelle } = await velmo.seite.evaluate(() => window.velmo!.modelleInfo());

/** Opens a project with these clips of the film, one after another. */
async function oeffnen(name: string, ...clips: Partial<Clip>[]): Promise<void> {
  const { seite, dialog, ordner } = velmo;
  const film = medium('film', 'video', { ...FILM, path, duration: DAUER, hasAudio: false });
  const ganz = { ...medienClip({ film }, film, { trackId: 'v1', start: 0 }), out: DAUER };
  const projekt = {
    ...neuesProjekt(name),
    settings: { ...vorgabeEinstellungen(), ...FILM },
    assets: { film },
    clips: clips.map((clip, i) => ({ ...ganz, id: `${name}${i}`, ...clip })),
  };
  const datei = join(ordner, `${name}.velmoproj`);
  writeFileSync(datei, JSON.stringify(projekt));
  dialog.antworten('oeffnen', [datei]);
  await seite.keyboard.press('Control+o');
  await seite.locator(`[data-clip=${name}0]`).waitFor();
}

async function exportieren() {
  await velmo.seite.keyboard.press('Control+e');
  const ausgeben = velmo.seite.getByRole('dialog', { name: 'Ausgeben' });
  await ausgeben.getByText('Eigener Export').click();
  await ausgeben.getByRole('button', { name: 'Exportieren' }).click();
  return ausgeben;
}

/** Share of the pixels that differ so much between monitor and film that anybody would see it. */
function anders({ rgb, breite, hoehe }: Rohbild, film: string, frame: number): number {
  const masse = `select=eq(n\\,${frame}),scale=${breite}:${hoehe}:flags=area+accurate_rnd+full_chroma_int`;
  const bytes = execFileSync('ffmpeg', [
    ...['-v', 'error', '-i', film, '-frames:v', '1', '-vf', masse],
    ...['-pix_fmt', 'rgb24', '-f', 'rawvideo', '-'],
  ]);
  expect(bytes.length).toBe(rgb.length);
  return bytes.filter((wert, i) => Math.abs(wert - rgb[i]!) > 40).length / bytes.length;
}

test('without its model no film is written with the background that should go', async () => {
  await velmo.seite.evaluate(() => window.velmo!.settingsSet({ modelleAusDemNetz: false }));
  await oeffnen('Ohne', { kiMaske: { an: true } });
  await velmo.seite.getByText('Hier steht noch ein Hintergrund.').waitFor();
  const ausgeben = await exportieren();
  await ausgeben.getByText('Der Hintergrund ließ sich nicht freistellen: ').waitFor();
  expect(existsSync(join(velmo.ordner, 'Videos', 'Ohne.mp4'))).toBe(false);
  await ausgeben.getByRole('button', { name: 'Schließen' }).last().click();
});

test('the film shows the same persons and things as the monitor, each in its own picture', async () => {
  modellAblegen(modelle, 'Xenova/modnet', maskenmodell('modnet'));
  modellAblegen(modelle, 'briaai/RMBG-1.4', maskenmodell('SegformerForSemanticSegmentation'));
  await oeffnen(
    'Film',
    { kiMaske: { an: true, pruefgrund: 'hell' } },
    { kiMaske: { an: true, verfahren: 'objekt', weichheit: 0.6, beschnitt: 0.3 }, start: 1, speed: 2 },
  );
  // Also right before and after somebody else comes.
  const frames = [3, 14, 15, 25, 31, 37, 38, 43];
  const gezeigt: Rohbild[] = [];
  for (const frame of frames) gezeigt.push(await monitorbild(velmo.seite, frame / FILM.fps));
  const ausgeben = await exportieren();
  // A long export isn't lost with the page that computes its masks.
  await ausgeben.getByText('FFmpeg rechnet…').waitFor();
  await (await rechnerseite(velmo)).abstuerzen();
  await ausgeben.getByText('Fertig — gespeichert unter').waitFor();
  await ausgeben.getByRole('button', { name: 'Schließen' }).last().click();
  const film = join(velmo.ordner, 'Videos', 'Film.mp4');
  const anteile = gezeigt.map((bild, i) => anders(bild, film, frames[i]!));
  // A pixel of a mask covers several of the film.
  expect(Math.max(...anteile)).toBeLessThan(0.005);
});

test('an export that waits for a mask ends at once when it is cancelled, and a killed page costs the monitor no mask', async () => {
  await oeffnen('Lang', { kiMaske: { an: true } });
  const rechner = await rechnerseite(velmo);
  void rechner.rechnen('for (;;);');
  const ausgeben = await exportieren();
  await ausgeben.getByText('Hintergrund wird freigestellt (Clip 1 von 1)').waitFor();
  await ausgeben.getByRole('button', { name: 'Abbrechen' }).click();
  await ausgeben.getByRole('button', { name: 'Exportieren' }).waitFor();
  expect(existsSync(join(velmo.ordner, 'Videos', 'Lang.mp4'))).toBe(false);

  // The monitor waits as well. When the page that hangs is killed it asks the next one.
  await velmo.seite.keyboard.press('Escape');
  await velmo.seite.evaluate(() => window.velmo!.rechnerAbschiessen());
  expect(farbeBei(await monitorbild(velmo.seite, 0.8), 0.05, 0.05)).toEqual([0, 0, 0]);
});
