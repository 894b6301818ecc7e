/*
 * Drives the real editor to find how many pictures a second reach its canvas during playback, and
 * how long an effect slider takes to change the picture. For each entry of FAELLE a project with
 * one clip of the same generated film is written, opened by keyboard and played while the page
 * counts. The slider part then works on the project that the loop opened last, so the case with
 * effects has to stay at the end.
 */
import { writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { medienClip } from '../src/lib/clip/bauen.ts';
import { vfxGliedNeu } from '../src/lib/effekte/vfxkette.ts';
import { neuesProjekt } from '../src/lib/projekt/neu.ts';
import type { Clip } from '../src/lib/projekt/typen.ts';
import { medium } from '../tests/schnittplatz.ts';
import { medienordner, testbild } from '../tests/testmedien.ts';
import { velmoStarten } from '../tests/treiber/velmo.ts';

/**
 * Longer than DAUER, so playback is still running when the count ends.
 */
const SEKUNDEN = 20;
/** Each clip plays so many milliseconds. */
const DAUER = 5000;
const ZUEGE = 20;

const grade = { gamma: { m: 0.2, b: -0.1 }, sat: 1.2, look: 'teal_orange' };
const vfx = [vfxGliedNeu('gluehen', 'gluehen'), vfxGliedNeu('vignette', 'vignette')];
const FAELLE: [name: string, felder: Partial<Clip>][] = [
  ['ohne alles', {}],
  ['mit Korrektur', { grade }],
  ['mit Korrektur und zwei Effekten', { grade, vfx }],
];

declare global {
  interface Window {
    __velmoMessung?: () => Promise<typeof import('../src/editor/wiedergabe/messung.ts')>;
  }
}

/** What happens to a clip's picture on its way to the monitor, in a film with 30 frames a second. */
export async function messen(): Promise<{ name: string; wert: string }[]> {
  const medien = medienordner();
  const path = medien.machen('film.mp4', ...testbild('1920x1080', SEKUNDEN, 30), '-preset', 'veryfast');
  const film = medium('film', 'video', { path, duration: SEKUNDEN, fps: 30, hasAudio: false });
  const velmo = await velmoStarten();
  const { seite } = velmo;
  const werte: { name: string; wert: string }[] = [];
  try {
    for (const [i, [name, felder]] of FAELLE.entries()) {
      // An id of its own for each case makes the wait for `data-clip` end with the new project,
      // not with the clip of the one before.
      const clip = { ...medienClip({ film }, film, { trackId: 'v1', start: 0 }), id: `fall${i}`, ...felder };
      const datei = join(velmo.ordner, `Fall ${i}.velmoproj`);
      writeFileSync(datei, JSON.stringify({ ...neuesProjekt(name), assets: { film }, clips: [clip] }));
      velmo.dialog.antworten('oeffnen', [datei]);
      await seite.keyboard.press('Control+o');
      await seite.locator(`[data-clip=${clip.id}]`).waitFor();
      // Once its working copy is there, nothing else computes.
      await seite.locator('video[src*=px]').first().waitFor({ state: 'attached', timeout: 120_000 });
      await seite.evaluate(() => window.__velmoStandbild!(0));
      await seite.keyboard.press('Space');
      // This function runs in the page, where DAUER does not exist, so the length comes in as an
      // argument.
      const fps = await seite.evaluate(async (dauer) => {
        const { messStart, messEnde } = await window.__velmoMessung!();
        messStart();
        await new Promise((ende) => setTimeout(ende, dauer));
        return messEnde().leinwandFps;
      }, DAUER);
      await seite.keyboard.press('Space');
      werte.push({ name: `Bilder je Sekunde, 1080p30 ${name}`, wert: fps.toFixed(1) });
    }

    const kasten = (await seite.locator('[data-clip]').boundingBox())!;
    await seite.mouse.click(kasten.x + 60, kasten.y + kasten.height / 2);
    await seite.getByRole('button', { name: 'Glühen', exact: true }).click();
    const regler = seite.getByRole('slider', { name: 'Stärke' });
    const zeiten = await regler.evaluate(async (element, zuege) => {
      const gemessen: number[] = [];
      for (let i = 0; i < zuege; i++) {
        // Read before the event goes out, so that a picture drawn at once still counts as new.
        const { n } = window.__velmoBilder!;
        const start = performance.now();
        // The setter of the prototype bypasses one that a framework such as React puts on the
        // element, which would make the event look like no change.
        Object.getOwnPropertyDescriptor(HTMLInputElement.prototype, 'value')!.set!.call(
          element,
          String(i / zuege),
        );
        element.dispatchEvent(new Event('input', { bubbles: true }));
        // Looks once per animation frame, so a time includes the wait for the next callback.
        while (window.__velmoBilder!.n === n) await new Promise(requestAnimationFrame);
        gemessen.push(performance.now() - start);
      }
      return gemessen.sort((a, b) => a - b);
    }, ZUEGE);
    // With 20 sorted times this is index 10, the upper of the two in the middle.
    const mitte = zeiten[ZUEGE >> 1]!.toFixed(0);
    werte.push({ name: 'Vom Zug an einem Effektregler zum neuen Bild', wert: `${mitte} ms` });
    return werte;
  } finally {
    await velmo.beenden();
    medien.aufraeumen();
  }
}
