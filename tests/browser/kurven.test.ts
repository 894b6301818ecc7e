/*
 * Drives the curves panel of the running program with real mouse and key input, then compares the
 * keyframes in the saved project file with what each gesture should leave. The tests share one
 * opened project with a single text clip, so each relies on the step back that follows the test
 * before it. Gestures are given as times and values; ort turns them into window positions, and
 * gespeichert reads the outcome.
 */
import { writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { afterEach, beforeAll, expect, test } from 'vitest';
import { xBei, yBei } from '../../src/editor/kurven/geometrie/flaeche.ts';
import { sichtbareKurven } from '../../src/editor/kurven/geometrie/kurve.ts';
import { textClip } from '../../src/lib/clip/bauen.ts';
import { neuesProjekt } from '../../src/lib/projekt/neu.ts';
import { velmoFuerDatei } from '../treiber/fuerdatei.ts';
import { gespeichertesLesen } from '../treiber/projekt.ts';

/**
 * Neighbouring points lie two seconds and one unit of scale apart; the handle positions and
 * fractions expected below are worked out from that. The step back after each test is compared
 * with this object, so tests copy its points and don't change them.
 */
const KF = {
  scale: [
    { t: 1, v: 1 },
    { t: 3, v: 2 },
    { t: 5, v: 1 },
  ],
};

const velmo = await velmoFuerDatei();
let datei: string;

beforeAll(async () => {
  const { seite, ordner, dialog } = velmo;
  datei = join(ordner, 'Kurven.velmoproj');
  const clip = { ...textClip({ trackId: 'v1', start: 0 }), out: 8, kf: KF };
  writeFileSync(datei, JSON.stringify({ ...neuesProjekt('Kurven'), clips: [clip] }));
  // The answer has to be ready before the click that brings up the file dialog. The canvas is
  // awaited last because ort needs its bounding box.
  dialog.antworten('oeffnen', [datei]);
  await seite.getByRole('button', { name: /^Weitermachen/ }).click();
  await seite.getByRole('button', { name: 'Kurven', exact: true }).click();
  await seite.keyboard.press('Control+a');
  await zeichnung().waitFor();
});

// Each test leaves one step behind; without it the project is the one that was opened.
afterEach(async () => {
  // Exactly one step may be left here: equal keyframes show that one undo was enough, and the
  // disabled button that nothing else was recorded, such as a Delete that should have had no
  // effect.
  await velmo.seite.keyboard.press('Control+z');
  await expect.poll(gespeichert).toEqual(KF);
  expect(await velmo.seite.getByRole('button', { name: 'Zurück' }).isDisabled()).toBe(true);
});

const zeichnung = () => velmo.seite.getByRole('region', { name: 'Kurven' }).locator('canvas');

/** Saves, and gives the clip's keyframes from the file; null when the clip is gone. */
async function gespeichert() {
  const { clips } = await gespeichertesLesen(velmo, datei);
  // Keeps three outcomes apart: the keyframes, undefined for a clip that has none, and null for a
  // missing clip.
  return clips[0] ? clips[0].kf : null;
}

/** The place of a time and value of the curve in the window. */
async function ort(t: number, v: number): Promise<[x: number, y: number]> {
  const { x, y, width, height } = (await zeichnung().boundingBox())!;
  // The duration must match the clip's out of 8. The value range comes from KF, not from the file,
  // so places refer to the curve as it was opened.
  const flaeche = { breite: width, hoehe: height, dauer: 8 };
  return [x + xBei(flaeche, t), y + yBei(flaeche, sichtbareKurven(KF, ['scale'])[0]!, v)];
}

async function ziehen(von: [t: number, v: number], nach: [t: number, v: number]) {
  const { mouse } = velmo.seite;
  await mouse.move(...(await ort(...von)));
  await mouse.down();
  await mouse.move(...(await ort(...nach)), { steps: 8 });
  await mouse.up();
}

/**
 * One digit of precision accepts less than 0.05 either way, which leaves room for the rounding of
 * mouse positions: 1.46 passes for 1.5, 1.56 does not.
 */
const ungefaehr = (zahl: number) => expect.closeTo(zahl, 1);

test('a dragged point takes its new time and value', async () => {
  await ziehen([3, 2], [4, 1.5]);
  await expect.poll(gespeichert).toEqual({
    scale: [KF.scale[0], { t: ungefaehr(4), v: ungefaehr(1.5) }, KF.scale[2]],
  });
});

test('Delete takes the point that was dragged past its neighbour, and never the clip', async () => {
  // Time 6 lies behind the neighbour at 5, so the point changes its place in the order while it is
  // dragged. Delete must still hit this one and leave the points at 1 and 5.
  await ziehen([3, 2], [6, 1.5]);
  await velmo.seite.keyboard.press('Delete');
  await expect.poll(gespeichert).toEqual({ scale: [KF.scale[0], KF.scale[2]] });
  // With nothing chosen the key does nothing: there are just these two steps to take back.
  await velmo.seite.keyboard.press('Delete');
  // Takes back the deletion; the drag is left as the one step for afterEach.
  await velmo.seite.keyboard.press('Control+z');
});

test('a handle bends its segment, with Shift also the one on the other side of the point', async () => {
  const { keyboard, mouse } = velmo.seite;
  // Chooses the falling segment by its middle. Its first handle starts a third of the way along,
  // at 3 + 2/3 and 2 - 1/3. Dragged to time 4 and value 2, it covers one of two seconds and no
  // change in value, hence raus of 0.5 and 0.
  await mouse.click(...(await ort(4, 1.5)));
  await keyboard.down('Shift');
  await ziehen([3 + 2 / 3, 2 - 1 / 3], [4, 2]);
  await keyboard.up('Shift');
  await expect.poll(gespeichert).toEqual({
    scale: [
      KF.scale[0],
      { ...KF.scale[1], raus: [ungefaehr(0.5), ungefaehr(0)], rein: [ungefaehr(0.47), ungefaehr(0)] },
      KF.scale[2],
    ],
  });
});

test('a preset shapes the chosen segment, and the Delete key still belongs to the curves', async () => {
  const { seite } = velmo;
  // The middle of the rising segment, so the preset writes raus at its first point and rein at its
  // second. Delete must then remove neither a point nor the clip.
  await seite.mouse.click(...(await ort(2, 1.5)));
  await seite.getByRole('toolbar').getByRole('button', { name: 'Sehr weich' }).click();
  await seite.keyboard.press('Delete');
  await expect.poll(gespeichert).toEqual({
    scale: [{ ...KF.scale[0], raus: [0.65, 0] }, { ...KF.scale[1], rein: [0.65, 0] }, KF.scale[2]],
  });
});

test('a chosen point is what Delete means, also after a look at another moment; a clip that is chosen next comes first', async () => {
  const { seite } = velmo;
  const { keyboard, mouse } = seite;
  const lineal = seite.locator('[data-lineal]');
  await mouse.click(...(await ort(3, 2)));
  await lineal.click({ position: { x: 40, y: 5 } });
  await keyboard.press('Delete');
  await expect.poll(gespeichert).toEqual({ scale: [KF.scale[0], KF.scale[2]] });
  await keyboard.press('Control+z');

  await mouse.click(...(await ort(3, 2)));
  // With a point chosen in the drawing, this takes all points and not the clip: after Delete the
  // clip is still there but has no keyframes, hence undefined.
  await keyboard.press('Control+a');
  await lineal.click({ position: { x: 60, y: 5 } });
  await keyboard.press('Delete');
  await expect.poll(gespeichert).toBeUndefined();
  await keyboard.press('Control+z');

  await mouse.click(...(await ort(3, 2)));
  // Choosing the clip itself hands the key back to the timeline, so now the clip goes and null is
  // read.
  await seite.locator('[data-clip]').first().click({ force: true });
  await keyboard.press('Delete');
  await expect.poll(gespeichert).toBeNull();
});
