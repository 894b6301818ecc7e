/*
 * Checks on the monitor's pixels that backgrounds vanish: once a green one, keyed by hand in the
 * inspector, and once plain white ones, masked by settings already in the project file. One
 * program is started for the file and shared by both tests, each of which loads its own project.
 * Colours are read as channels at fixed places, chosen from the geometry of the generated films.
 * At the end, the count of drawn pictures has to stand still.
 */
import { writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { afterAll, beforeAll, expect, test } from 'vitest';
import { medienClip } from '../../src/lib/clip/bauen.ts';
import { neuesProjekt } from '../../src/lib/projekt/neu.ts';
import { farbeBei, monitorbild } from '../monitorbild.ts';
import { medium } from '../schnittplatz.ts';
import { medienordner } from '../testmedien.ts';
import { projektOeffnen } from '../treiber/projekt.ts';
import { type Velmo, velmoStarten } from '../treiber/velmo.ts';

/** Clips without their background on the real monitor. */
const medien = medienordner();
let velmo: Velmo;
beforeAll(async () => {
  velmo = await velmoStarten();
});
// The question mark covers a start that failed: velmo is then undefined, and the media are still
// cleared away.
afterAll(async () => {
  await velmo?.beenden();
  medien.aufraeumen();
});

test('in an upright project the green of a film on its side goes, and the pipette shows it again', async () => {
  const { seite } = velmo;
  const gruen = 'color=0x00b140:s=320x180:r=25:d=2,drawbox=x=130:y=60:w=60:h=120:color=red:t=fill';
  const film = medium('film', 'video', {
    ...{ width: 320, height: 180, hasAudio: false, duration: 2 },
    path: medien.machen('gruen.mp4', '-f', 'lavfi', '-i', gruen, '-pix_fmt', 'yuv420p'),
  });
  const { settings } = neuesProjekt();
  await projektOeffnen(velmo, 'hochkant', {
    assets: { film },
    settings: { ...settings, width: 1080, height: 1920 },
    clips: [{ ...medienClip({ film }, film, { trackId: 'v1', start: 0 }), id: 'film' }],
  });
  const { x, y } = (await seite.locator('[data-clip=film]').boundingBox())!;
  await seite.mouse.click(x + 30, y + 8);
  const gruenIstDa = () =>
    seite.evaluate(() => {
      const { data, width, height } = window.__velmoBild!(90)!;
      // Reads the green channel of column 5 in the middle row, left of the red box. With four
      // bytes per pixel, a picture 90 wide and 160 high gives index 4 * (80 * 90 + 5) + 1 = 28821.
      // The film's green is 0xb1, or 177, well above 100.
      return data[4 * (Math.round(height / 2) * width + 5) + 1]! > 100;
    });
  // The green has to be seen first; otherwise its absence below would prove nothing.
  await expect.poll(gruenIstDa).toBe(true);
  await seite.getByText('Hintergrund', { exact: true }).click();
  await seite.getByText('Hintergrund entfernen (Greenscreen)').click();
  await expect.poll(gruenIstDa).toBe(false);
  await seite.getByRole('button', { name: /^Pipette/ }).click();
  await expect.poll(gruenIstDa).toBe(true);
  await seite.keyboard.press('Escape');
  await expect.poll(gruenIstDa).toBe(false);
});

test('a thing on white, filmed or photographed, stands before what lies below, and the monitor then rests', async () => {
  const { seite, dialog, ordner } = velmo;
  const bild = (farbe: string, x: string) => [
    ...[
      '-f',
      'lavfi',
      '-i',
      `color=white:s=320x180:r=30:d=2[a];color=${farbe}:s=60x60:r=30:d=2[b];[a][b]overlay=${x}:60`,
    ],
    ...['-pix_fmt', 'yuv420p'],
  ];
  const masse = { width: 320, height: 180, hasAudio: false };
  const assets = {
    grund: medium('grund', 'video', {
      ...masse,
      path: medien.machen('g.mp4', '-f', 'lavfi', '-i', 'color=blue:s=320x180:r=30:d=2'),
    }),
    film: medium('film', 'video', { ...masse, path: medien.machen('f.mp4', ...bild('red', "'30+100*t'")) }),
    foto: medium('foto', 'image', { ...masse, path: medien.machen('f.png', ...bild('green', '230')) }),
  };
  // The order of the assets decides the tracks, from v1 for the ground to v3 for the photo. For
  // the ground i is 0, and spreading 0 adds nothing, so it alone gets no mask.
  const clips = Object.values(assets).map((einer, i) => ({
    ...medienClip(assets, einer, { trackId: `v${i + 1}`, start: 0 }),
    id: einer.id,
    out: 2,
    ...(i && { kiMaske: { an: true, verfahren: 'einfarbig' as const } }),
  }));
  const projekt = neuesProjekt('Frei');
  const [spur] = projekt.tracks;
  const tracks = clips.map(({ trackId }, index) => ({ ...spur!, id: trackId, index }));
  const datei = join(ordner, 'frei.velmoproj');
  writeFileSync(datei, JSON.stringify({ ...projekt, tracks, assets, clips }));
  dialog.antworten('oeffnen', [datei]);
  await seite.keyboard.press('Control+o');
  await seite.locator('[data-clip=foto]').waitFor();

  // The red square starts at 30 + 100 * t and is 60 wide, so its middle is at 70 for 0.1 and at
  // 160 for 1. The green one covers 230 to 290, which leaves 210 free at both times.
  for (const zeit of [0.1, 1]) {
    const gezeigt = await monitorbild(seite, zeit);
    // Gives the index of the strongest channel. White left standing has three equal channels and
    // would give 0, so the 2 expected at 210 fails unless the blue shows through.
    const bei = (x: number) =>
      farbeBei(gezeigt, x / 320, 0.5).indexOf(Math.max(...farbeBei(gezeigt, x / 320, 0.5)));
    // Red, then blue beside it, then green.
    expect([bei(60 + 100 * zeit), bei(210), bei(260)]).toEqual([0, 2, 1]);
  }
  const bilder = () => seite.evaluate(() => window.__velmoBilder!.n);
  await expect
    .poll(async () => {
      // Each round counts afresh over half a second, so pictures still drawn at first only delay
      // the result.
      const vorher = await bilder();
      await seite.waitForTimeout(500);
      return (await bilder()) - vorher;
    })
    .toBe(0);
});
