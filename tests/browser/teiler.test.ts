/*
 * Drags the dividers of the workbench and measures what becomes of its areas and of the picture.
 * `flaeche` and `teiler` find an area and its divider by the same short name, `ziehen` moves a
 * divider with the mouse, and `bild` measures the monitor while checking that nothing is pushed
 * out of the window. All tests share one project with a single title, and sizes carry over from
 * test to test, so the dividers are put back after use.
 */
import { beforeAll, beforeEach, expect, test } from 'vitest';
import { textClip } from '../../src/lib/clip/bauen.ts';
import { velmoFuerDatei } from '../treiber/fuerdatei.ts';
import { projektOeffnen } from '../treiber/projekt.ts';

/** The areas of the workbench have the size that the hand gives them, and the film stays in sight. */
const velmo = await velmoFuerDatei();
const { seite } = velmo;

beforeAll(async () => {
  // Two keyframes, opacity 0 at t 0 and 1 at t 1, so that the title has a curve when the curves
  // are opened.
  const opacity = [0, 1].map((t) => ({ t, v: t }));
  const titel = { ...textClip({ trackId: 'v1', start: 0 }), id: 'titel', kf: { opacity } };
  await projektOeffnen(velmo, 'Teiler', { clips: [titel] });
});
// One of the tests changes the window size, so each starts from the same one.
beforeEach(() => seite.setViewportSize({ width: 1440, height: 900 }));

const flaeche = async (bereich: string) =>
  (await seite.locator(`[data-teilbereich=${bereich}]`).boundingBox())!;
/**
 * Finds a divider by its position among the separators, so their order in the page must remain
 * lib, insp, tl.
 */
const teiler = (bereich: string) =>
  seite.locator('[role=separator]').nth(['lib', 'insp', 'tl'].indexOf(bereich));

async function ziehen(griff: ReturnType<typeof teiler>, dx: number, dy: number) {
  const { x, y, width, height } = (await griff.boundingBox())!;
  const [vonX, vonY] = [x + width / 2, y + height / 2];
  await seite.mouse.move(vonX, vonY);
  await seite.mouse.down();
  // Moves in five steps, so the page sees a drag with stations on the way and not one jump.
  await seite.mouse.move(vonX + dx, vonY + dy, { steps: 5 });
  await seite.mouse.up();
}

/** Size of the picture; fails when a part of it or of the inspector lies outside the window. */
async function bild() {
  const { width } = seite.viewportSize()!;
  const monitor = seite.getByRole('region', { name: 'Monitor' });
  const { x, width: breite, height } = (await monitor.locator('canvas').first().boundingBox())!;
  const insp = await flaeche('insp');
  // Throws when the picture runs under the inspector or the inspector leaves the window, so each
  // call checks the layout besides measuring it.
  expect(x + breite).toBeLessThanOrEqual(insp.x);
  expect(insp.x + insp.width).toBeLessThanOrEqual(width);
  return { breite, hoehe: height };
}

test.each(['lib', 'insp', 'tl'])(
  'the divider of "%s" goes to both ends, by hand and by keyboard',
  async (bereich) => {
    const griff = teiler(bereich);
    const mass = async () => {
      const { width, height } = await flaeche(bereich);
      // The timeline changes in height, the two side areas in width.
      return Math.round(bereich === 'tl' ? height : width);
    };
    const anfang = await mass();
    const enden = [];
    for (const [weg, taste] of [
      [-2000, 'Home'],
      [2000, 'End'],
    ] as const) {
      await ziehen(griff, weg, weg);
      const ende = await mass();
      expect((await bild()).hoehe).toBeGreaterThan(90);
      await griff.dblclick();
      await expect.poll(mass).toBe(anfang);
      await griff.press(taste);
      await expect.poll(mass).toBe(ende);
      await griff.press('Enter');
      await expect.poll(mass).toBe(anfang);
      enden.push(ende);
    }
    // Which direction makes an area larger depends on the side it lies on, so the ends are told
    // apart by size and not by order.
    expect(Math.min(...enden)).toBeLessThan(anfang - 60);
    expect(Math.max(...enden)).toBeGreaterThan(anfang + 200);
  },
);

test.each([
  ['Schnitt', 3],
  ['Farbe', 2],
])('in "%s" the picture keeps its place when the window gets smaller', async (name, anzahl) => {
  await seite.setViewportSize({ width: 1920, height: 1080 });
  await seite.getByRole('tab', { name, exact: true }).first().click();
  await expect.poll(() => seite.locator('[role=separator]').count()).toBe(anzahl);
  // Widens both side areas in the large window. When it then shrinks by 740 pixels, they have to
  // give way, or the picture would be left too narrow.
  await ziehen(teiler('lib'), 400, 0);
  await ziehen(teiler('insp'), -300, 0);
  await seite.setViewportSize({ width: 1180, height: 720 });
  await expect.poll(async () => (await bild()).breite).toBeGreaterThan(250);
  // The widened areas would otherwise carry over into the next run.
  for (const bereich of ['lib', 'insp']) await teiler(bereich).dblclick();
});

test('the upper edge of the curves follows the hand, and the timeline stays as high as it is', async () => {
  await seite.getByRole('tab', { name: 'Schnitt', exact: true }).first().click();
  // `force` skips Playwright's checks of whether the clip can be clicked, such as whether
  // something covers it.
  await seite.locator('[data-clip=titel]').click({ force: true });
  await seite.getByRole('button', { name: 'Kurven', exact: true }).click();
  const griff = seite.getByRole('separator', { name: /Höhe des Kurvenbereichs/ });
  const lage = async () => [(await griff.boundingBox())!.y, (await flaeche('tl')).height];
  const [oben, hoehe] = await lage();
  for (const weg of [-60, 90]) {
    await ziehen(griff, 0, weg);
    // The second drag starts where the first ended: -60 + 90 = 30 below the initial position. The
    // height of the timeline must be the same after both.
    await expect.poll(lage).toEqual([oben! + (weg < 0 ? -60 : 30), hoehe]);
  }
});
