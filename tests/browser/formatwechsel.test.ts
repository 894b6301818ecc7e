/*
 * Takes a landscape project through the change to an upright format and the export, then checks
 * the finished film instead of the monitor. Media and project file are made on disk first and
 * opened by key and a prepared dialog answer. The format change must be finished before the export
 * starts, since the export is what filmbild reads. Single frames are then decoded with ffmpeg and
 * probed at places given as shares of width and height.
 */
import { execFileSync } from 'node:child_process';
import { writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { expect, test } from 'vitest';
import { medienClip } from '../../src/lib/clip/bauen.ts';
import { neuesProjekt } from '../../src/lib/projekt/neu.ts';
import { modellAblegen } from '../modelle/ablegen.ts';
import { maskenmodell } from '../modelle/maskenmodell.ts';
import { farbeBei, type Rohbild } from '../monitorbild.ts';
import { medium } from '../schnittplatz.ts';
import { medienFuerDatei, velmoFuerDatei } from '../treiber/fuerdatei.ts';

const medien = medienFuerDatei();
const velmo = await velmoFuerDatei();

/** A small frame of a film. */
function filmbild(film: string, zeit: number): Rohbild {
  const [breite, hoehe] = [108, 192];
  // Scaled to 108 by 192 with three bytes per pixel, a frame is 62,208 bytes, well within the
  // default output buffer of execFileSync.
  const rgb = execFileSync('ffmpeg', [
    ...['-v', 'error', '-ss', `${zeit}`, '-i', film, '-frames:v', '1'],
    ...['-vf', `scale=${breite}:${hoehe}`, '-pix_fmt', 'rgb24', '-f', 'rawvideo', '-'],
  ]);
  return { rgb, breite, hoehe };
}

test('an interview becomes an upright film: the speaker in the middle also while a zoom nears, no black edge, the logo in its corner', async () => {
  const { seite, dialog, ordner } = velmo;
  const { ordner: modelle } = await seite.evaluate(() => window.velmo!.modelleInfo());
  modellAblegen(modelle, 'Xenova/modnet', maskenmodell('modnet'));
  // The bright box covers x 150 to 230 of 640, so its middle is at 190, far left of 320. An
  // upright cut from the centre would be about 202 wide, start near 219 and lose nearly all of the
  // box.
  const speaker =
    'color=0x405060:s=640x360:r=30:d=2[a];color=0xe0c090:s=80x230:r=30:d=2[b];[a][b]overlay=150:100';
  const film = medium('film', 'video', {
    path: medien.machen('interview.mp4', '-f', 'lavfi', '-i', speaker, '-pix_fmt', 'yuv420p'),
    ...{ width: 640, height: 360, fps: 30, duration: 2, hasAudio: false },
  });
  const logo = medium('logo', 'image', {
    path: medien.machen('logo.png', '-f', 'lavfi', '-i', 'color=red:s=100x100', '-frames:v', '1'),
    ...{ width: 100, height: 100 },
  });
  const assets = { film, logo };
  const projekt = neuesProjekt('Interview');
  const [spur] = projekt.tracks;
  const tracks = ['v1', 'v2'].map((id, index) => ({ ...spur!, id, index }));
  // The zoom makes the task harder with time: growing about the middle of the frame, a box 130 to
  // the left of it ends up 169 to the left at 1.3.
  const zoom = [
    { t: 0, v: 1 },
    { t: 2, v: 1.3 },
  ];
  const clips = [
    { ...medienClip(assets, film, { trackId: 'v1', start: 0 }), id: 'film', out: 2, kf: { scale: zoom } },
    {
      ...medienClip(assets, logo, { trackId: 'v2', start: 0 }),
      ...{ id: 'logo', out: 2, scale: 0.2, posX: 0.42, posY: -0.38 },
    },
  ];
  const datei = join(ordner, 'Interview.velmoproj');
  const settings = { ...projekt.settings, width: 1920, height: 1080 };
  writeFileSync(datei, JSON.stringify({ ...projekt, settings, tracks, assets, clips }));
  // The answer has to be ready before the key is pressed, because the key is what asks for a file.
  dialog.antworten('oeffnen', [datei]);
  await seite.keyboard.press('Control+o');
  await seite.locator('[data-clip=logo]').waitFor();

  await seite.keyboard.press('Control+e');
  const ausgeben = seite.getByRole('dialog', { name: 'Ausgeben' });
  await ausgeben.getByText('TikTok').click();
  await ausgeben.getByRole('button', { name: 'Mit KI anpassen' }).click();
  const wechsel = seite.getByRole('dialog', { name: 'Formatwechsel' });
  await wechsel.getByText('Diese Sequenz ändern').click();
  await wechsel.getByRole('button', { name: 'Format wechseln' }).click();
  await wechsel.waitFor({ state: 'detached' });
  await ausgeben.getByRole('button', { name: 'Exportieren' }).click();
  await ausgeben.getByText('Fertig — gespeichert unter').waitFor();

  // The last time stays short of 2, where the film ends and no frame is left to decode.
  for (const zeit of [0, 1, 1.9]) {
    const bild = filmbild(join(ordner, 'Videos', 'Interview.mp4'), zeit);
    const hell = (x: number) => farbeBei(bild, x, 0.65)[0]! > 180;
    // Keeps the centres of the bright columns. If columns 32 to 75 are bright, the middle is (32.5
    // + 75.5) / 2 / 108 = 0.5. With no bright column the sum is NaN and the check fails.
    const spalten = Array.from({ length: 108 }, (_, i) => (i + 0.5) / 108).filter(hell);
    expect((spalten[0]! + spalten.at(-1)!) / 2).toBeCloseTo(0.5, 1);
    for (const [x, y] of [
      [0.01, 0.5],
      [0.99, 0.5],
      [0.3, 0.005],
      [0.3, 0.995],
    ] as const)
      expect(Math.max(...farbeBei(bild, x, y))).toBeGreaterThan(60);
    // The logo is red, while the ground behind the speaker has only 0x40 in that channel.
    expect(farbeBei(bild, 0.9, 0.12)[0]).toBeGreaterThan(200);
  }
});
