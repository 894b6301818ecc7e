import { writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { afterAll, beforeAll, expect, test } from 'vitest';
import { medienClip } from '../../src/lib/clip/bauen.ts';
import { vfxGliedNeu } from '../../src/lib/effekte/vfxkette.ts';
import type { Exportausgabe } from '../../src/lib/export/nutzlast.ts';
import { neuesProjekt, vorgabeEinstellungen } from '../../src/lib/projekt/neu.ts';
import type { VfxGlied } from '../../src/lib/projekt/stile.ts';
import type { Projekt } from '../../src/lib/projekt/typen.ts';
import { abweichung, farbeBei, filmbild, monitorbild } from '../bildvergleich.ts';
import { medium } from '../schnittplatz.ts';
import { medienordner } from '../testmedien.ts';
import { type Velmo, velmoStarten } from '../treiber/velmo.ts';

/** Effects in the real program: the window finishes their pictures while the host writes the film. */
const medien = medienordner();
let velmo: Velmo;
beforeAll(async () => {
  velmo = await velmoStarten();
}, 60_000);
afterAll(async () => {
  await velmo?.beenden();
  medien.aufraeumen();
});

/** A film that is white above and black below, with these effects, in the open editor. */
async function oeffnen(name: string, sekunden: number, ...vfx: VfxGlied[]): Promise<Projekt> {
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
  const film = medium('film', 'video', {
    path,
    duration: sekunden,
    fps: 30,
    width: 320,
    height: 180,
    hasAudio: false,
  });
  const clip = { ...medienClip({ film }, film, { trackId: 'v1', start: 0 }), id: name, vfx };
  const settings = { ...vorgabeEinstellungen(), width: 320, height: 180, fps: 30 };
  const projekt = { ...neuesProjekt(name), settings, assets: { film }, clips: [clip] };
  const datei = join(velmo.ordner, `${name}.velmoproj`);
  writeFileSync(datei, JSON.stringify(projekt));
  velmo.dialog.antworten('oeffnen', [datei]);
  await velmo.seite.keyboard.press('Control+o');
  await velmo.seite.locator(`[data-clip=${name}]`).waitFor();
  return projekt;
}

function exportieren({ settings, assets, tracks, clips, transitions }: Projekt, ziel: string) {
  const ausgabe = { codec: 'h264', width: 320, height: 180, fps: 30, crf: 10 } as const;
  velmo.dialog.antworten('sichern', ziel);
  return velmo.seite.evaluate(
    async ({ ausgabe, ...schnitt }) => {
      const path = (await window.velmo!.chooseExportTarget('film.mp4'))!;
      const output: Exportausgabe = { ...ausgabe, path };
      return window.velmo!.startExport({ ...schnitt, output, ordner: '', beilagen: {} });
    },
    { ausgabe, settings, assets, tracks, clips, transitions },
  );
}

test('the film has the effects of the monitor, upright', async () => {
  const projekt = await oeffnen('aufrecht', 1, vfxGliedNeu('weich', 'a'), vfxGliedNeu('pixeln', 'b'));
  const ziel = medien.pfad('aufrecht-aus.mp4');
  expect(await exportieren(projekt, ziel)).toMatchObject({ ok: true });
  const bild = filmbild(ziel, 0.2);
  expect(abweichung(bild, await monitorbild(velmo.seite, 0.2))).toBeLessThan(3);
  expect([0.1, 0.9].map((y) => Math.round(farbeBei(bild, 0.5, y)[0] / 255))).toEqual([1, 0]);
});

test('an export that is cancelled while the window works ends at once, and the next one runs', async () => {
  const projekt = await oeffnen('lang', 20, vfxGliedNeu('gluehen', 'a'));
  const lauf = exportieren(projekt, medien.pfad('lang-aus.mp4'));
  await expect.poll(() => velmo.seite.evaluate(() => window.velmo!.cancelExport())).toBe(true);
  expect(await lauf).toMatchObject({ ok: false });
  const kurz = await oeffnen('danach', 1, vfxGliedNeu('vignette', 'a'));
  expect(await exportieren(kurz, medien.pfad('danach-aus.mp4'))).toMatchObject({ ok: true });
});

test('where there are no effects the monitor says so, and the export refuses to leave them out', async () => {
  const { seite } = velmo;
  await seite.evaluate(async () => {
    localStorage.setItem('velmo.vfx', 'aus');
    (await window.__velmoVfx!()).vfxZuruecksetzen();
  });
  const projekt = await oeffnen('ohne', 1, vfxGliedNeu('vignette', 'a'));
  await seite.getByText('Hier fehlen Effekte').waitFor();
  const ergebnis = await exportieren(projekt, medien.pfad('ohne-aus.mp4'));
  expect(ergebnis).toMatchObject({
    ok: false,
    fehler: expect.stringMatching(/^Die Effekte brauchen die Grafikkarte/),
  });
});

declare global {
  interface Window {
    __velmoVfx?: () => Promise<typeof import('../../src/zeichnen/gl/vfxwerk.ts')>;
  }
}
