/*
 * Drags the handles drawn over the monitor's picture and checks two things: where they stand on
 * the screen, and what the saved project then holds. beforeEach loads the same clips into a new
 * project, so a test starts with nothing to undo. A test usually selects a clip with waehlen,
 * drags with nehmen, which leaves the button down, and releases it itself. That gap lets it look,
 * press keys or delete the clip in the middle of a drag.
 */
import { execFileSync } from 'node:child_process';
import { join } from 'node:path';
import type { Locator } from 'playwright-core';
import { beforeEach, describe, expect, test } from 'vitest';
import { maskeNeu } from '../../src/lib/bild/masken.ts';
import { medienClip, textClip } from '../../src/lib/clip/bauen.ts';
import { neuesProjekt } from '../../src/lib/projekt/neu.ts';
import type { Clip, Projekt } from '../../src/lib/projekt/typen.ts';
import { monitorbild } from '../monitorbild.ts';
import { medium } from '../schnittplatz.ts';
import { testbild } from '../testmedien.ts';
import { medienFuerDatei, velmoFuerDatei } from '../treiber/fuerdatei.ts';
import { projektOeffnen } from '../treiber/projekt.ts';

/** The handles of the selected clip over the monitor's picture, with a real pointer and real keys. */
const medien = medienFuerDatei();
const velmo = await velmoFuerDatei();
/**
 * Set anew by beforeEach; clip() calls it at each poll and so reads the project of the running
 * test.
 */
let gespeichert: () => Promise<Projekt>;

const foto = medium('foto', 'image', {
  path: medien.machen('foto.png', ...testbild('320x180')),
  width: 320,
  height: 180,
});
const { tracks } = neuesProjekt();
/**
 * Both keyframes hold the same value, so a different one between them can only come from the drag.
 */
const KF = {
  posX: [
    { t: 0, v: 0.2 },
    { t: 4, v: 0.2 },
  ],
};
const bild = (id: string, trackId: string, felder: Partial<Clip> = {}): Clip => ({
  ...medienClip({ foto }, foto, { trackId, start: 0 }),
  id,
  ...{ scale: 0.4, posX: 0.2, posY: 0.1 },
  ...felder,
});
/**
 * The clips all start at 0 on tracks of their own. Selecting therefore goes through the timeline,
 * where they don't cover each other as they may in the picture.
 */
const CLIPS = [
  bild('bild', 'v1'),
  bild('bewegt', 'v2', { kf: KF, chroma: { an: true, farbe: '#123456' } }),
  bild('maskiert', 'v4', { scale: 0.6, rotation: 30, masken: [maskeNeu('m')] }),
  {
    ...textClip({ trackId: 'v3', start: 0 }),
    id: 'titel',
    text: { content: 'Titel', size: 100, x: 0.5, y: 0.4 },
  },
];

beforeEach(async ({ task }) => {
  // A file of its own: the program may still be saving the last one.
  gespeichert = await projektOeffnen(velmo, task.id, {
    assets: { foto },
    clips: CLIPS,
    tracks: ['v1', 'v2', 'v3', 'v4'].map((id, index) => ({ ...tracks[0]!, id, index })),
  });
});

/** What a clip of the saved project has become. */
const clip = (id: string) =>
  expect.poll(async () => (await gespeichert()).clips.find((einer) => einer.id === id));
const griffe = () => velmo.seite.getByLabel('Clip im Bild');
const flaeche = () => griffe().locator('polygon').first();
const ecke = (i: number) => griffe().locator('[data-tipp*="an den Ecken"] rect').nth(i);
const drehgriff = () => griffe().locator('[data-tipp^="Ziehen dreht"] rect');
const nichtsZurueckzunehmen = () =>
  velmo.seite.getByRole('button', { name: 'Zurück', exact: true }).isDisabled();

/**
 * For a turned rectangle the box is larger than the shape, but its middle is still the shape's
 * middle.
 */
async function mitte(ort: Locator): Promise<[x: number, y: number]> {
  const { x, y, width, height } = (await ort.boundingBox())!;
  return [x + width / 2, y + height / 2];
}

async function waehlen(id: string): Promise<void> {
  await velmo.seite.mouse.click(...(await mitte(velmo.seite.locator(`[data-clip=${id}]`))));
  // The handles belong to the selected clip, so their appearance tells that the selection has
  // arrived.
  await griffe().waitFor();
}

/** Takes a handle and moves it by screen points; gives where the pointer is now. The button stays down. */
async function nehmen(griff: Locator, dx: number, dy: number): Promise<[x: number, y: number]> {
  const { mouse } = velmo.seite;
  // Measured once, before the press, because the handle itself moves during the drag.
  const [x, y] = await mitte(griff);
  await mouse.move(x, y);
  await mouse.down();
  await mouse.move(x + dx, y + dy, { steps: 6 });
  // The picture follows once per frame.
  await velmo.seite.evaluate(() => new Promise(requestAnimationFrame));
  // Calculated from the start, not measured, so that a test can compare the handle's real place
  // with it.
  return [x + dx, y + dy];
}

/**
 * A precision of -0.5 allows a difference of 10^0.5 / 2, about 1.6 screen points, which leaves
 * room for rounding.
 */
const ungefaehr = (ort: readonly number[]) => ort.map((wert) => expect.closeTo(wert, -0.5));

test('a corner stays under the hand, and a drag is one step', async () => {
  await waehlen('bild');
  // 48 to 27 is the picture's own ratio of 16 to 9, so the hand moves along the diagonal and a
  // corner that keeps the proportions can stay under it.
  const hand = await nehmen(ecke(2), 48, 27);
  expect(await mitte(ecke(2))).toEqual(ungefaehr(hand));
  await velmo.seite.mouse.up();
  await clip('bild').toMatchObject({ scale: expect.closeTo(0.55, 1) });
  await velmo.seite.keyboard.press('Control+z');
  await clip('bild').toMatchObject({ scale: 0.4 });
  // One undo has emptied the list, so the six moves of the drag made a single step.
  expect(await nichtsZurueckzunehmen()).toBe(true);
});

test('Escape takes a drag back, and what the hand does afterwards does nothing', async () => {
  const { keyboard, mouse } = velmo.seite;
  await waehlen('titel');
  const vorher = await mitte(flaeche());
  const [x, y] = await nehmen(flaeche(), -70, 20);
  expect(await mitte(flaeche())).toEqual(ungefaehr([vorher[0] - 70, vorher[1] + 20]));
  await keyboard.press('Escape');
  // The button is still down here. The drag must not pick up again from this move or from the
  // release.
  await mouse.move(x + 30, y);
  await mouse.up();
  expect(await mitte(flaeche())).toEqual(ungefaehr(vorher));
  expect(await nichtsZurueckzunehmen()).toBe(true);
});

test('a picture moved by keyframes gets one where the playhead stands', async () => {
  await waehlen('bewegt');
  await velmo.seite.keyboard.press('Shift+ArrowRight');
  await nehmen(flaeche(), -100, 0);
  await velmo.seite.mouse.up();
  // The playhead is expected at one second. The value allows 0.05 either way, so the picture must
  // have gone left from 0.2, while the plain posX and both old keyframes stay as they were.
  const neu = { t: 1, v: expect.closeTo(0.04, 1) };
  await clip('bewegt').toMatchObject({ posX: 0.2, kf: { posX: [KF.posX[0], neu, KF.posX[1]] } });
});

test('a clip on a locked track refuses, and says why', async () => {
  await waehlen('bild');
  // The test takes the last of the lock buttons for v1, the track that holds this clip.
  await velmo.seite.getByRole('button', { name: 'Spur sperren' }).last().click();
  await nehmen(flaeche(), 60, 0);
  await velmo.seite.mouse.up();
  await velmo.seite.getByText(/Öffne erst ihr Schloss/).waitFor();
  await clip('bild').toMatchObject({ posX: 0.2 });
});

describe('a drag ends in order', () => {
  test('outside the window', async () => {
    await waehlen('titel');
    await nehmen(flaeche(), -5000, -5000);
    await velmo.seite.mouse.up();
    // However far the hand goes, the title's place stops at 0, the edge of the frame.
    await clip('titel').toMatchObject({ text: { x: 0, y: 0 } });
    await velmo.seite.mouse.move(600, 300);
    await clip('titel').toMatchObject({ text: { x: 0, y: 0 } });
  });

  test('when its clip is deleted or an undo comes between', async () => {
    const { keyboard, mouse } = velmo.seite;
    await waehlen('bild');
    await nehmen(flaeche(), 40, 0);
    // The undo comes while the button is down. The moves after it must not write a new place, so
    // posX has to stay at 0.2.
    await keyboard.press('Control+z');
    await mouse.move(700, 250, { steps: 3 });
    await clip('bild').toMatchObject({ posX: 0.2 });
    await mouse.up();
    await nehmen(flaeche(), 40, 0);
    await keyboard.press('Delete');
    await mouse.move(500, 250, { steps: 3 });
    await mouse.up();
    // The drag was still going on when the clip was deleted; its last moves and the release must
    // not bring the clip back.
    await clip('bild').toBeUndefined();
    expect(velmo.klagen).toEqual([]);
  });
});

test('after a press on the picture the arrows move it; after one elsewhere they move the playhead', async () => {
  const { keyboard } = velmo.seite;
  await waehlen('titel');
  await flaeche().click();
  await keyboard.press('ArrowRight');
  await keyboard.press('Shift+ArrowUp');
  // One arrow press moves by one pixel of the frame, with Shift by ten: 0.5 * 1920 + 1 = 961 and
  // 0.4 * 1080 - 10 = 422.
  const text = { x: expect.closeTo(961 / 1920, 5), y: expect.closeTo(422 / 1080, 5) };
  await clip('titel').toMatchObject({ text });
  // The click in the timeline takes the arrows away from the picture, so the next press moves the
  // playhead by one frame and leaves the text alone.
  await waehlen('titel');
  await keyboard.press('ArrowRight');
  expect(await velmo.seite.getByLabel('Abspielkopf').first().textContent()).toBe('00:00:00:01');
  await clip('titel').toMatchObject({ text });
});

test('a picture is turned about its middle', async () => {
  await waehlen('bild');
  const vorher = await mitte(flaeche());
  const [x, y] = await mitte(drehgriff());
  // A quarter: as far to the right of the middle as the knob was above it.
  await nehmen(drehgriff(), vorher[1] - y, vorher[1] - y);
  await velmo.seite.mouse.up();
  // The quarter turn above is reckoned from a knob straight over the middle; this confirms that it
  // stood there.
  expect(x).toBeCloseTo(vorher[0], 0);
  await clip('bild').toMatchObject({ rotation: 90, posX: 0.2, posY: 0.1 });
  expect(await mitte(flaeche())).toEqual(ungefaehr(vorher));
});

test('a mask’s point goes where the hand puts it, on a picture that is turned', async () => {
  const { seite } = velmo;
  await waehlen('maskiert');
  await seite.getByText(/^Maske 1/).click();
  const punkt = seite.locator('[data-tipp^="Punkt 2"] circle').last();
  const vorher = await mitte(punkt);
  // The clip is turned by 30 degrees and scaled to 0.6, so a movement on the screen has to be
  // converted into the mask's own directions for the point to stay under the hand.
  const hand = await nehmen(punkt, 12, 9);
  await seite.mouse.up();
  expect(await mitte(punkt)).toEqual(ungefaehr(hand));
  await seite.keyboard.press('Control+z');
  expect(await mitte(punkt)).toEqual(ungefaehr(vorher));
  // A double click takes the point out of the shape, which leaves three.
  await punkt.dblclick();
  await clip('maskiert').toMatchObject({ masken: [{ formen: [{ punkte: { length: 3 } }] }] });
});

test('a picture that lies beside the frame is told and comes back with a click', async () => {
  const { seite } = velmo;
  await waehlen('bild');
  const warnung = seite.getByText('Dieses Feld ist leer, weil das Bild danebensteht.');
  await nehmen(flaeche(), 2000, 0);
  await seite.mouse.up();
  await warnung.waitFor();
  await seite.getByRole('button', { name: 'Zurück ins Bild' }).click();
  await warnung.waitFor({ state: 'detached' });
  // At a scale of 0.4 the picture reaches 0.2 to each side of its middle. With posX 0.3 its right
  // edge lies at 0.5 + 0.3 + 0.2 = 1, so it is back by the shortest way, flush with the frame. The
  // height is not touched.
  await clip('bild').toMatchObject({ posX: expect.closeTo(0.3), posY: 0.1 });
});

test('a picture that fills a half of the frame is cut there', async () => {
  const { seite } = velmo;
  await waehlen('bild');
  await seite.getByRole('button', { name: 'Lage', exact: true }).click();
  await seite.getByRole('button', { name: 'Links', exact: true }).click();
  await seite.keyboard.press('Escape');
  // The left half of the frame: half the width, the full height. The clip's own scale and place go
  // back to 1 and 0, and a single undo must restore them together.
  const platz = { x: 0, y: 0, b: 0.5, h: 1, fuellen: true };
  await clip('bild').toMatchObject({ scale: 1, posX: 0, posY: 0, platz });
  await seite.keyboard.press('Control+z');
  await clip('bild').toMatchObject({ scale: 0.4, posX: 0.2 });
});

test('the colour picker takes a colour from the picture, and Escape puts it away', async () => {
  const { seite } = velmo;
  await waehlen('bewegt');
  const pipette = seite.getByRole('button', { name: /^Pipette/ });
  const bitte = seite.getByText('Klick auf die Farbe, die verschwinden soll');
  await pipette.click();
  await bitte.waitFor();
  // The first round ends without a choice, and the handles must return; only the second picks a
  // colour, which replaces the stored #123456.
  await seite.keyboard.press('Escape');
  await griffe().waitFor();
  await pipette.click();
  await bitte.waitFor();
  const { x, y, width, height } = (await seite.locator('[data-monitorbuehne] canvas').first().boundingBox())!;
  // There only the black ground shows.
  await seite.mouse.click(x + width * 0.02, y + height * 0.98);
  await clip('bewegt').toMatchObject({ chroma: { an: true, farbe: '#000000' } });
});

test('a title moved, scaled and turned by hand looks the same in the film', async () => {
  const { seite, ordner } = velmo;
  const titel = CLIPS.find(({ id }) => id === 'titel')!;
  // This replaces the project that beforeEach opened. Its reader isn't kept, so clip() must not be
  // used here; the test compares pictures only.
  await projektOeffnen(velmo, 'Film', {
    clips: [{ ...titel, out: 1, text: { content: 'Titel', size: 150 } }],
  });
  await waehlen('titel');
  await nehmen(flaeche(), -110, -90);
  await seite.mouse.up();
  await nehmen(ecke(2), 70, 20);
  await seite.mouse.up();
  await nehmen(drehgriff(), 60, 25);
  await seite.mouse.up();
  // Taken before the export, at the same time that is later decoded from the film.
  const soll = await monitorbild(seite, 0.5);

  await seite.keyboard.press('Control+e');
  await seite.getByRole('dialog').getByRole('button', { name: 'Exportieren' }).click();
  await seite.getByText('Fertig — gespeichert unter').waitFor();
  const roh = ['-frames:v', '1', '-f', 'rawvideo', '-pix_fmt', 'rgb24', '-'];
  const film = join(ordner, 'Videos', 'Film.mp4');
  // A raw frame of 1920 by 1080 has 6,220,800 bytes, more than execFileSync takes by default,
  // hence the larger buffer.
  const ist = execFileSync('ffmpeg', ['-v', 'error', '-ss', '0.5', '-i', film, ...roh], {
    maxBuffer: 1 << 30,
  });
  const mittel = (wert: (i: number) => number) =>
    soll.rgb.reduce((summe, _, i) => summe + wert(i), 0) / ist.length;
  expect(ist).toHaveLength(soll.rgb.length);
  // Makes sure that the title is in the picture at all, since two black frames would also agree.
  expect(mittel((i) => soll.rgb[i]!)).toBeGreaterThan(3);
  expect(mittel((i) => Math.abs(soll.rgb[i]! - ist[i]!))).toBeLessThan(0.5);
});
