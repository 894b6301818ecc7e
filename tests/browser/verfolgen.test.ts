/*
 * Lets the running program track a moving square in a film made by FFmpeg, then compares the path
 * with the known motion. The clip is cropped and plays at double speed, so a correct path has to
 * convert both time and place. Film, crop and the formula for the expected place use the same
 * numbers and must be changed together.
 */
import { expect, test } from 'vitest';
import { medienClip } from '../../src/lib/clip/bauen.ts';
import type { Fensterpfad } from '../../src/lib/farbe/pfad.ts';
import { medium } from '../schnittplatz.ts';
import { medienFuerDatei, velmoFuerDatei } from '../treiber/fuerdatei.ts';

/** The tracker of colour windows in the real program. */
const medien = medienFuerDatei();
const velmo = await velmoFuerDatei();

test('a window stays with what moves in a cropped clip that plays twice as fast', async () => {
  // A patterned square goes from left to right through the file's middle, 60 pixels a second.
  const ball = "testsrc2=s=60x60:r=30:d=4[b];[a][b]overlay=x='130+60*t':y=150";
  const path = medien.machen(
    'ball.mp4',
    ...['-f', 'lavfi', '-i', `color=0x405060:s=640x360:r=30:d=4[a];${ball}`, '-c:v', 'libx264', '-crf', '12'],
  );
  // Has to describe the film as FFmpeg makes it: 4 seconds at 640 × 360.
  const datei = medium('ball', 'video', { path, name: 'ball', duration: 4, width: 640, height: 360 });
  const clip = {
    ...medienClip({ ball: datei }, datei, { trackId: 'v1', start: 0 }),
    out: 4,
    speed: 2,
    zuschnitt: { x: 0.2, y: 0, b: 0.5, h: 1 },
  };
  // Centre of the square as a share of the crop. At 0.5 seconds of the clip it has moved 60
  // pixels: (220 / 640 − 0.2) / 0.5 = 0.2875. At the end, after 2 seconds, it is at 0.85 and still
  // inside.
  const imAusschnitt = (zeit: number) => ((130 + 30 + 60 * 2 * zeit) / 640 - 0.2) / 0.5;
  const von = 0.5;
  // In the crop of 320 × 360 pixels the window measures 64 × 61, just around the square of 60.
  const fenster = { an: true, x: imAusschnitt(von), y: 0.5, b: 0.2, h: 0.17 };
  // The program puts its test access on the window only while it loads.
  await velmo.seite.waitForFunction(() => '__velmo' in window);
  const pfad = await velmo.seite.evaluate(
    ([clip, datei, fenster, von]) =>
      (
        window as never as { __velmo: { lib: { verfolgen: (...wie: unknown[]) => Promise<Fensterpfad> } } }
      ).__velmo.lib.verfolgen(clip, datei, fenster, { von }),
    [clip, datei, fenster, von] as const,
  );
  // Whoever begins a moment late gets that moment, too.
  expect(pfad[0]!.t).toBe(0);
  // Four seconds of film at double speed end at 2, so the path covers the whole clip although the
  // tracking began at 0.5.
  expect(pfad.at(-1)!.t).toBeCloseTo(2);
  expect(pfad.some(({ unsicher }) => unsicher)).toBe(false);
  for (const { t, x, y } of pfad) {
    // 0.03 of the crop's width is 9.6 pixels.
    expect(Math.abs(x - imAusschnitt(t))).toBeLessThan(0.03);
    expect(Math.abs(y - 0.5)).toBeLessThan(0.02);
  }
});
