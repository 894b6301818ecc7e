/*
 * Compares the picture in the monitor with the exported film, for grades, crops and speed that
 * change over time. A project is written to disk and opened, the monitor is captured at four
 * times, and then the film is exported and the frames at the same times are taken out of it. Both
 * sides start from one generated source, so what differs comes from the two ways of drawing and
 * from the coding of the film.
 */
import { execFileSync } from 'node:child_process';
import { writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { expect, test } from 'vitest';
import { medienClip } from '../../src/lib/clip/bauen.ts';
import { clipStueck } from '../../src/lib/clip/stuecke.ts';
import { neuesProjekt, vorgabeEinstellungen } from '../../src/lib/projekt/neu.ts';
import type { Clip } from '../../src/lib/projekt/typen.ts';
import { monitorbild, type Rohbild } from '../monitorbild.ts';
import { medium } from '../schnittplatz.ts';
import { medienFuerDatei, velmoFuerDatei } from '../treiber/fuerdatei.ts';

/** Grades that change over a clip: what the monitor shows beside the film that the program writes. */

const medien = medienFuerDatei();
// Colours that differ everywhere, and hardly move.
const path = medien.machen(
  'film.mp4',
  ...['-f', 'lavfi', '-i', 'gradients=s=480x270:r=30:d=6:n=7:seed=4:speed=0.002'],
  ...['-c:v', 'libx264', '-crf', '10', '-pix_fmt', 'yuv420p'],
);
const velmo = await velmoFuerDatei();

/** Mean difference between a frame of the monitor and that of a film at a time. */
function abstand({ rgb, breite, hoehe }: Rohbild, film: string, zeit: number): number {
  // The frame is brought to the size of the monitor picture, as bytes can only be compared one by
  // one at equal size.
  const masse = `scale=${breite}:${hoehe}:flags=area+accurate_rnd+full_chroma_int`;
  const ausgabe = ['-frames:v', '1', '-vf', masse, '-pix_fmt', 'rgb24'];
  const bytes = execFileSync('ffmpeg', [
    ...['-v', 'error', '-ss', String(zeit), '-i', film],
    ...[...ausgabe, '-f', 'rawvideo', '-'],
  ]);
  // Three bytes per pixel on both sides. A time behind the end of the film would give no bytes at
  // all, and the mean would then be no number.
  expect(bytes.length).toBe(rgb.length);
  // The mean lies between 0 for equal pictures and 255.
  return bytes.reduce((summe, wert, i) => summe + Math.abs(wert - rgb[i]!), 0) / bytes.length;
}

const FILM = { width: 480, height: 270, fps: 30 };

/** Four seconds of a film that gets faster, with everything about its colours that can change. */
function bewegterClip(path: string): Clip {
  // Six seconds of source at a speed that rises from 1 to 2, so 1.5 on average, make the four
  // seconds.
  const film = medium('film', 'video', { ...FILM, path, duration: 6, hasAudio: false });
  return {
    ...medienClip({ film }, film, { trackId: 'v1', start: 0 }),
    id: 'ganz',
    out: 6,
    tempoKurve: [
      [0, 1],
      [1, 2],
    ],
    zuschnitt: { x: 0, y: 0.1, b: 0.7, h: 0.8 },
    zuschnittKf: [
      { t: 0, x: 0, y: 0.1 },
      { t: 3.6, x: 0.3, y: 0.2 },
    ],
    farbKf: [
      { t: 0.8, grade: { sat: 0.2, gamma: { m: 0.2 } }, gradeKnoten: [] },
      { t: 2.4, grade: { look: 'teal_orange', fenster: FENSTER }, gradeKnoten: [] },
    ],
  };
}
/**
 * Stands below the function that uses it. That works because the function is first called inside a
 * test, when the whole module has been read.
 */
const FENSTER = {
  ...{ an: true, b: 0.5, h: 0.5 },
  verlauf: [
    { t: 0, x: 0.3, y: 0.5 },
    { t: 2, x: 0.7, y: 0.3 },
    { t: 4, x: 0.4, y: 0.6 },
  ],
};

/**
 * 0.316 of 480 is about 152 pixels, and 152 to 270 is the same shape as the upright 270x480. The
 * keyframes are taken out so that the fixed crop and grade hold, while the ramp stays.
 */
const hochformat = (clip: Clip): Clip => ({
  ...clip,
  zuschnitt: { x: 0.3, y: 0, b: 0.316, h: 1 },
  zuschnittKf: undefined,
  farbKf: undefined,
  grade: { weich: 0.5, look: 'golden' },
});

test.each<[string, (clip: Clip) => Clip[], Partial<typeof FILM>]>([
  [
    'a cut clip with a ramp, a moving crop, a tracked window and colour keyframes',
    (clip) => [clipStueck(clip, 0, 1.6), { ...clipStueck(clip, 1.6), id: 'rechts' }],
    {},
  ],
  ['softened, upright', (clip) => [hochformat(clip)], { width: 270, height: 480 }],
])('%s', async (name, clips, format) => {
  const { seite, dialog, ordner } = velmo;
  const film = medium('film', 'video', { ...FILM, path, duration: 6, hasAudio: false });
  // Becomes a file name, so everything but letters, digits and underscores turns into a hyphen:
  // "softened, upright" gives "softened-upright".
  const titel = name.replace(/\W+/g, '-');
  const projekt = {
    ...neuesProjekt(titel),
    settings: { ...vorgabeEinstellungen(), ...FILM, ...format },
    assets: { film },
    clips: clips(bewegterClip(path)),
  };
  const datei = join(ordner, `${titel}.velmoproj`);
  writeFileSync(datei, JSON.stringify(projekt));
  dialog.antworten('oeffnen', [datei]);
  await seite.keyboard.press('Control+o');
  await seite.getByText(titel).first().waitFor();
  await seite.locator('[data-clip=ganz]').waitFor();
  // The cut lies at 1.6, halfway between the colour keyframes at 0.8 and 2.4. Two times fall
  // before it and two after, so both pieces are looked at.
  const zeiten = [0.4, 1.2, 2, 3.6];
  const gezeigt = [];
  // One after the other, since all captures use the same monitor.
  for (const zeit of zeiten) gezeigt.push(await monitorbild(seite, zeit));

  await seite.keyboard.press('Control+e');
  const ausgeben = seite.getByRole('dialog', { name: 'Ausgeben' });
  await ausgeben.getByRole('button', { name: 'Exportieren' }).click();
  await ausgeben.getByText('Fertig — gespeichert unter').waitFor();
  await ausgeben.getByRole('button', { name: 'Schließen' }).last().click();
  const geschrieben = join(ordner, 'Videos', `${titel}.mp4`);
  const abstaende = gezeigt.map((bild, i) => abstand(bild, geschrieben, zeiten[i]!));
  // The worst of the four counts, so that one wrong moment cannot hide behind three good ones.
  expect(Math.max(...abstaende)).toBeLessThan(4);
});
