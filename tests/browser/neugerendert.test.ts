/*
 * Puts a picture file on the timeline, has ffmpeg write over it while the program runs, and
 * expects the monitor to follow. A film and a still go through the same steps: the file is
 * rendered in red, probed for its fingerprint, written into a project file and opened. Red has to
 * be on show before the file turns green, or the green would prove nothing about a change.
 */
import { execFileSync } from 'node:child_process';
import { statSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { expect, test } from 'vitest';
import { medienClip } from '../../src/lib/clip/bauen.ts';
import { neuesProjekt } from '../../src/lib/projekt/neu.ts';
import { medium } from '../schnittplatz.ts';
import { velmoFuerDatei } from '../treiber/fuerdatei.ts';

const velmo = await velmoFuerDatei();

// Pictures without compression keep their size, whatever they show.
test.each([
  ['video', 'fertig.mov', ['-c:v', 'prores_ks']],
  ['image', 'logo.bmp', ['-frames:v', '1']],
] as const)(
  'the monitor shows a %s that another program has rendered anew, as the film does',
  async (kind, name, form) => {
    const { seite, dialog, ordner } = velmo;
    const path = join(ordner, name);
    // Both calls write to the same path; `-y` lets the second one replace the file.
    const rendern = (farbe: string) => {
      const bild = ['-f', 'lavfi', '-i', `color=${farbe}:s=320x180:r=30:d=4`];
      execFileSync('ffmpeg', ['-v', 'error', '-y', ...bild, ...form, path]);
    };
    rendern('red');
    const { inhaltAbdruck } = await seite.evaluate((pfad) => window.velmo!.probe(pfad), path);
    const angaben = { path, duration: 4, fps: 30, width: 320, height: 180, hasAudio: false };
    const assets = {
      m: medium('m', kind, { ...angaben, inhaltAbdruck, sizeBytes: statSync(path).size }),
    };
    const clips = [{ ...medienClip(assets, assets.m, { trackId: 'v1', start: 0 }), id: kind }];
    const datei = join(ordner, `${kind}.velmoproj`);
    writeFileSync(datei, JSON.stringify({ ...neuesProjekt('Film'), assets, clips }));
    dialog.antworten('oeffnen', [datei]);
    await seite.keyboard.press('Control+o');
    await seite.locator(`[data-clip=${kind}]`).waitFor();
    /** Red, green and blue of what the monitor shows. */
    const farbe = () =>
      seite.evaluate(async () => {
        // As long as there is no frame address, black is returned, so the polls below simply ask
        // again.
        const adresse = window.__velmoFrame?.(64);
        if (!adresse) return [0, 0, 0];
        const stift = new OffscreenCanvas(1, 1).getContext('2d')!;
        stift.drawImage(await createImageBitmap(await (await fetch(adresse)).blob()), 0, 0, 1, 1);
        return [...stift.getImageData(0, 0, 1, 1).data];
      });
    await expect.poll(async () => (await farbe())[0]).toBeGreaterThan(200);
    rendern('lime');
    // The test never really leaves the window, so the event plays the return from another program.
    await seite.evaluate(() => window.dispatchEvent(new Event('focus')));
    await expect.poll(async () => (await farbe())[1]).toBeGreaterThan(200);
  },
);
