/*
 * Brings files into a running app by drop and by file dialog, then checks what the media pool, the
 * timeline and the source monitor make of them. FFmpeg generates the media beforehand. The tests
 * share one app and run in order: the second one uses a file and counts media that the first one
 * dropped.
 */
import { mkdirSync, writeFileSync } from 'node:fs';
import { dirname } from 'node:path';
import { beforeAll, expect, test } from 'vitest';
import { testbild, testton } from '../testmedien.ts';
import { medienFuerDatei, velmoFuerDatei } from '../treiber/fuerdatei.ts';
import { projektAnlegen } from '../treiber/projekt.ts';

const medien = medienFuerDatei();
const velmo = await velmoFuerDatei();

beforeAll(async () => {
  // Only the folder of this path is created; `x` is never written. FFmpeg needs the folder to
  // exist.
  mkdirSync(dirname(medien.pfad('Clips/Hook/x')), { recursive: true });
  for (const name of ['Clips/Hook/1.mp4', 'Clips/Hook/2.mp4', 'Clips/Totale.mp4'])
    medien.machen(name, ...testbild(), ...testton());
  medien.machen('Clips/Hook/3.jpg', ...testbild());
  writeFileSync(medien.pfad('Clips/Text.mp4'), 'Das ist kein Film.');
});

test('files and folders dropped on the window come into media folders; what is no film is named', async () => {
  const { seite } = velmo;
  await projektAnlegen(velmo);
  // Its panel takes the files.
  await seite.getByText('Medien-Pool').first().waitFor();
  // A stray press of Space must not hold the working copies back.
  await seite.keyboard.press('Space');
  const dateien = ['Clips/Hook', 'Clips/Text.mp4', 'Clips/Totale.mp4'].map(medien.pfad);
  await velmo.ablegen(seite.getByRole('main'), dateien);

  // The folder counts by its contents: three files in `Hook`, plus `Totale.mp4` and `Text.mp4`,
  // make five. The text file is the one that can't be read.
  await seite.getByText(/^4 von 5 gelesen — nicht lesbar: Text\.mp4 \(/).waitFor();
  for (const name of ['Alle 4', 'Hook 3', 'Clips 1'])
    expect(await seite.getByRole('button', { name, exact: true }).count()).toBe(1);
  // The page is asked again while it reports playback, active or waiting work, or no state at all,
  // so work that never ends shows as a timeout.
  await seite.waitForFunction(async () => {
    const stand = await window.velmo?.planerStand();
    return stand && !stand.wiedergabe && !stand.gesamtAktiv && !stand.wartend;
  });
});

test('the marked part of a file is what comes onto the timeline', async () => {
  const { seite } = velmo;
  await seite.getByRole('button', { name: 'Totale.mp4', exact: true }).click();
  // A click without a position hits the middle of the slider. With the start marked there, the
  // remaining half second is what gets inserted.
  await seite.getByRole('slider', { name: 'Stelle in der Datei' }).click();
  await seite.keyboard.press('i');
  await seite.getByRole('button', { name: 'Auswahl einfügen · 0.5 s' }).click();
  await seite.getByText('Totale.mp4: 0.5 s eingefügt.').waitFor();
  await seite.getByText('4 Medien · 1 Clip ·').waitFor();
});

test('what the browser can’t decode plays from its working copy, in its colours and as transparent as it was', async () => {
  const { seite, dialog } = velmo;
  // In limited-range BT.709 these values come out as about 31, 180, 47. Read as BT.601, green
  // would be about 204, which the tolerance below rejects.
  const gruen = ['-f', 'lavfi', '-i', 'color=s=1280x720:r=25:d=1,geq=lum=135:cb=85:cr=68'];
  const hevc = ['-c:v', 'libx265', '-x265-params', 'log-level=none', '-tag:v', 'hvc1'];
  // The same green, opaque in the left 320 columns and fully transparent in the right ones.
  const halb = ['-f', 'lavfi', '-i', "color=s=640x360:d=1,format=rgba,geq=r=31:g=180:b=47:a='255*lt(X,320)'"];
  const dateien = [
    medien.machen('Handy.mov', ...gruen, ...testton(), ...hevc),
    medien.machen('Logo.mov', ...halb, '-c:v', 'qtrle'),
  ];
  dialog.antworten('oeffnen', dateien);
  await seite.keyboard.press('Control+i');

  /** Colour and opacity in the left and in the right half of what the source monitor plays. */
  const farben = async (name: string) => {
    await seite.getByRole('button', { name, exact: true }).click();
    const video = seite.getByRole('region', { name: 'Quellmonitor' }).locator('video');
    // A video that has no current frame yet would draw nothing, and the canvas would pass for
    // transparent.
    await seite.waitForFunction(
      (v) => v instanceof HTMLVideoElement && v.videoWidth > 0 && v.readyState > 1,
      await video.elementHandle(),
    );
    return video.evaluate((v: HTMLVideoElement) => {
      // Four pixels for the whole width: the outer two, 0 and 3, lie clear of the edge between the
      // halves.
      const bild = new OffscreenCanvas(4, 1).getContext('2d')!;
      bild.drawImage(v, 0, 0, 4, 1);
      return [0, 3].map((x) => [...bild.getImageData(x, 0, 1, 1).data]);
    });
  };
  // The browser itself is up to 6 off; the wrong matrix would be 25 off.
  const nahe = [31, 180, 47, 255].map((soll) => expect.toSatisfy((ist: number) => Math.abs(ist - soll) < 10));
  expect(await farben('Handy.mov')).toEqual([nahe, nahe]);
  expect(await farben('Logo.mov')).toEqual([nahe, [0, 0, 0, 0]]);
});
