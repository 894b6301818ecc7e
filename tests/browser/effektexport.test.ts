/*
 * Exports small generated films with effects and examines the finished files, covering cancelling,
 * reloading the window during an export, and a window without effects. A shared helper builds film
 * and project, opens it from disk and starts the export; the tests then wait for the dialog or ask
 * for the export plan. They run in one window, so each export dialog that would be in the way is
 * closed before the next project opens. One test skips the dialog and asks the window for the
 * pictures directly.
 */
import { execFileSync } from 'node:child_process';
import { existsSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { expect, test } from 'vitest';
import { medienClip } from '../../src/lib/clip/bauen.ts';
import { vfxGliedNeu } from '../../src/lib/effekte/vfxkette.ts';
import { neuesProjekt, vorgabeEinstellungen } from '../../src/lib/projekt/neu.ts';
import type { VfxGlied } from '../../src/lib/projekt/stile.ts';
import { medium } from '../schnittplatz.ts';
import { medienFuerDatei, velmoFuerDatei } from '../treiber/fuerdatei.ts';

/** Effects in the real program: the window finishes their pictures while the host writes the film. */

const medien = medienFuerDatei();
const velmo = await velmoFuerDatei();

/** Opens a film that is white above and black below and has these effects, and the export dialog over it. */
async function dialogUeber(name: string, sekunden: number, ...vfx: VfxGlied[]) {
  const { seite, dialog, ordner } = velmo;
  // The lower half, from row 90 on, is painted black, so a picture turned upside down can be
  // recognised.
  const bild = `color=white:s=320x180:r=30:d=${sekunden},drawbox=0:90:320:90:black:fill`;
  const path = medien.machen(
    `${name}.mp4`,
    '-f',
    'lavfi',
    '-i',
    bild,
    '-c:v',
    'libx264',
    '-pix_fmt',
    'yuv420p',
  );
  const masse = { width: 320, height: 180, fps: 30 };
  const film = medium('film', 'video', { ...masse, path, duration: sekunden, hasAudio: false });
  // The name serves as clip id, project name and file name at once, so it must differ between
  // calls. The wait for the clip below then proves that the new project has replaced the last one.
  const clip = { ...medienClip({ film }, film, { trackId: 'v1', start: 0 }), id: name };
  const projekt = {
    ...neuesProjekt(name),
    settings: { ...vorgabeEinstellungen(), ...masse },
    assets: { film },
    clips: [{ ...clip, vfx }],
  };
  const datei = join(ordner, `${name}.velmoproj`);
  writeFileSync(datei, JSON.stringify(projekt));
  // The file dialog needs its answer before the shortcut opens it.
  dialog.antworten('oeffnen', [datei]);
  await seite.keyboard.press('Control+o');
  await seite.locator(`[data-clip=${name}]`).waitFor();
  await seite.keyboard.press('Control+e');
  const ausgeben = seite.getByRole('dialog', { name: 'Ausgeben' });
  await ausgeben.getByRole('button', { name: 'Exportieren' }).click();
  // The export has only just begun here, so the film need not exist yet.
  return { ausgeben, film: join(ordner, 'Videos', `${name}.mp4`) };
}

/** An effect with a moving slider, which FFmpeg leaves to the window. */
const bewegt = (art: string, regler: string, bis: number): VfxGlied => ({
  ...vfxGliedNeu(art, art),
  kf: {
    [regler]: [
      { t: 0, v: 0 },
      { t: 1, v: bis },
    ],
  },
});

test('the film has its effects, upright', async () => {
  // The blur at 90 degrees works vertically, across the edge between white and black. The last
  // effect has a slider that moves from 0 to 0: it counts as moving but stays at zero strength.
  const { ausgeben, film } = await dialogUeber(
    'Aufrecht',
    1,
    vfxGliedNeu('pixeln', 'a'),
    { ...vfxGliedNeu('richtungsweich', 'b'), werte: { laenge: 1, winkel: 90 } },
    bewegt('stoerung', 'staerke', 0),
  );
  await ausgeben.getByText('Fertig — gespeichert unter').waitFor();
  // A column two pixels wide from the middle is reduced to 18 grey values, one for ten rows each.
  // The edge lies between values 8 and 9; upside down, the sequence below would be reversed.
  const spalte = ['-vf', 'format=gray,crop=2:ih:iw/2:0,scale=1:18', '-f', 'rawvideo', '-'];
  const grau = execFileSync('ffmpeg', ['-v', 'error', '-i', film, '-frames:v', '1', ...spalte]);
  // White above and black below; the blur has reached the rows beside the edge.
  expect([0, 8, 9, 17].map((zeile) => Math.round((3 * grau[zeile]!) / 255))).toEqual([3, 2, 1, 0]);
  await ausgeben.getByRole('button', { name: 'Schließen' }).last().click();
});

test('an export that is cancelled while the window works ends at once, and the next one runs', async () => {
  // Twenty seconds of film keep the export busy long enough to be cancelled.
  const { ausgeben, film } = await dialogUeber('Lang', 20, bewegt('farbversatz', 'staerke', 1));
  await ausgeben.getByText('FFmpeg rechnet…').waitFor();
  await ausgeben.getByRole('button', { name: 'Abbrechen' }).click();
  await ausgeben.getByRole('button', { name: 'Exportieren' }).waitFor();
  // Cancelling must not leave a partial film under the final name.
  expect(existsSync(film)).toBe(false);
  await velmo.seite.keyboard.press('Escape');
  const kurz = await dialogUeber('Danach', 1, vfxGliedNeu('vignette', 'a'));
  await kurz.ausgeben.getByText('Fertig — gespeichert unter').waitFor();
  await kurz.ausgeben.getByRole('button', { name: 'Schließen' }).last().click();
});

test('an export whose pictures pass through the window goes on where it was when that is loaded anew', async () => {
  const { seite } = velmo;
  // The angle turns from 0 to 90 degrees during the film, so a picture computed for the wrong
  // moment after the reload would look different.
  const wandernd = {
    kf: {
      winkel: [
        { t: 0, v: 0 },
        { t: 4, v: 90 },
      ],
    },
  }; // prettier-ignore
  const effekt = { ...vfxGliedNeu('richtungsweich', 'a'), werte: { laenge: 1 }, ...wandernd };
  // The framemd5 output has one line for each frame with its time and checksum; header lines begin
  // with a number sign and are dropped. Equal lists therefore mean the same pictures at the same
  // times.
  const bilder = (film: string) =>
    execFileSync('ffmpeg', ['-v', 'error', '-i', film, '-f', 'framemd5', '-'], { encoding: 'utf8' })
      .split('\n')
      .filter((zeile) => /^0,/.test(zeile));

  const ungestoert = await dialogUeber('Ungestoert', 4, effekt);
  await ungestoert.ausgeben.getByText('Fertig — gespeichert unter').waitFor();
  await ungestoert.ausgeben.getByRole('button', { name: 'Schließen' }).last().click();

  const gestoert = await dialogUeber('Gestoert', 4, effekt);
  const stand = async () =>
    (await seite.evaluate(() => window.velmo!.exportPlan())).find(({ name }) => name === 'Gestoert.mp4');
  // Until the export is in the plan there is no percentage, the comparison fails and is tried
  // again.
  await expect.poll(async () => (await stand())?.prozent).toBeGreaterThanOrEqual(0);
  // The wait for loading is set up before the keys are pressed, so the event cannot be missed.
  await Promise.all([seite.waitForEvent('load'), seite.keyboard.press('Control+Shift+R')]);
  // Read once without polling: directly after the reload the export must still be running and
  // without an error.
  expect(await stand()).toMatchObject({ stand: 'laeuft', fehler: '' });
  await expect.poll(async () => (await stand())?.stand, { timeout: 240_000 }).toBe('fertig');
  expect(bilder(gestoert.film)).toEqual(bilder(ungestoert.film));
  // Four seconds at 30 frames per second make 120 frames, none lost or doubled by the
  // interruption.
  expect(new Set(bilder(gestoert.film)).size).toBe(120);
});

test('a script gets the frames of a clip, at its speed and with its effects', async () => {
  // Ten frames in one second, black for the first half and white for the second. The comma inside
  // the condition is escaped because a bare one would end the filter.
  const schwarzweiss = [
    '-f',
    'lavfi',
    '-i',
    'color=white:s=64x36:r=10:d=1,drawbox=c=black:t=fill:enable=lt(t\\,0.5)',
  ];
  const pfad = medien.machen('wechsel.mp4', ...schwarzweiss, '-c:v', 'libx264', '-pix_fmt', 'yuv420p');
  const clip = { vfx: [{ ...vfxGliedNeu('pixeln', 'p'), werte: { groesse: 1 } }] };
  const { ergebnis, grau } = await velmo.seite.evaluate(
    async ({ clip, pfad }) => {
      const { vfxBilderFuerClip } = await window.__velmoVfxExport!();
      const bilder: string[] = [];
      // At double speed one second of film becomes half a second, five pictures at ten per second.
      // They show the source at 0, 0.2, 0.4, 0.6 and 0.8 s: three black, two white. Width and
      // height 0 yield the size of the film, 64 by 36.
      const quelle = { pfad, bild: false, von: 0, bis: 1, speed: 2, fps: 10, breite: 0, hoehe: 0 };
      const ergebnis = await vfxBilderFuerClip(clip, quelle, {
        schreibe: (_, png) => bilder.push(png) > 0,
      });
      const stift = document.createElement('canvas').getContext('2d')!;
      const grau: number[] = [];
      for (const png of bilder) {
        const bild = Object.assign(new Image(), { src: png });
        // A picture can be drawn reliably only once it is decoded.
        await bild.decode();
        stift.drawImage(bild, 0, 0);
        grau.push(Math.round(stift.getImageData(5, 5, 1, 1).data[0]! / 255));
      }
      return { ergebnis, grau };
    },
    { clip, pfad },
  );
  expect(ergebnis).toEqual({ anzahl: 5, fps: 10, breite: 64, hoehe: 36 });
  expect(grau).toEqual([0, 0, 0, 1, 1]);
});

test('where there are no effects the monitor says so, and no film is made without one that only the window computes', async () => {
  const { seite } = velmo;
  await seite.evaluate(async () => {
    // The setting is stored first and the effects are reset afterwards, so that they start anew
    // under it. It is not taken back, which is why this test stands last.
    localStorage.setItem('velmo.vfx', 'aus');
    (await window.__velmoVfx!()).vfxZuruecksetzen();
  });
  // The moving slider makes this an effect that FFmpeg cannot take over.
  const { ausgeben, film } = await dialogUeber('Ohne', 1, bewegt('farbversatz', 'staerke', 1));
  await ausgeben.getByText('Die Effekte brauchen die Grafikkarte').waitFor();
  expect(await seite.getByText('Hier fehlen Effekte').count()).toBe(1);
  expect(existsSync(film)).toBe(false);
});

declare global {
  // The hooks are optional in the type, so calls assert that they exist. The imports here are
  // types and load no module.
  interface Window {
    __velmoVfxExport?: () => Promise<typeof import('../../src/zeichnen/clip/bildfolge.ts')>;
    __velmoVfx?: () => Promise<typeof import('../../src/zeichnen/gl/vfxwerk.ts')>;
  }
}
