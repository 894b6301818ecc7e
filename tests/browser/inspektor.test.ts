/*
 * Operates the inspector with real mouse and keyboard input and checks the values that reach the
 * saved project, as well as how many undo steps they took. One project is written to disk and
 * opened for the whole run. A test usually selects an element with `waehlen`, changes it, polls
 * the file through `erwarte` and ends with `schritte`, which undoes everything so that the next
 * test finds the original values. The playhead is not reset that way.
 */
import { writeFileSync } from 'node:fs';
import { join } from 'node:path';
import type { Locator } from 'playwright-core';
import { beforeAll, expect, test } from 'vitest';
import { medienClip, stickerClip, textClip } from '../../src/lib/clip/bauen.ts';
import { neuesProjekt } from '../../src/lib/projekt/neu.ts';
import type { Clip, Projekt } from '../../src/lib/projekt/typen.ts';
import { medium } from '../schnittplatz.ts';
import { testbild, testton } from '../testmedien.ts';
import { medienFuerDatei, velmoFuerDatei } from '../treiber/fuerdatei.ts';
import { gespeichertesLesen } from '../treiber/projekt.ts';

const medien = medienFuerDatei();
const velmo = await velmoFuerDatei();
let datei: string;
let inspektor: Locator;

/** Two pieces of a film with a transition, and a title and a sticker above them. */
function projekt(): Projekt {
  const film = medium('film', 'video', {
    path: medien.machen('film.mp4', ...testbild('160x90', 10), ...testton(10)),
  });
  const assets = { film };
  // `felder` comes last, so its `in` and `out` replace those that `medienClip` sets.
  const stueck = (id: string, start: number, felder: Partial<Clip>): Clip => ({
    ...medienClip(assets, film, { trackId: 'v1', start }),
    id,
    ...felder,
  });
  // The order of the clips matters, because the tests read them by index: 0 is the film, 2 the
  // title, 3 the sticker. The two pieces meet at second 4, where the transition joins them.
  return {
    ...neuesProjekt('Werte'),
    assets,
    clips: [
      stueck('film', 0, { in: 0, out: 4 }),
      stueck('rest', 4, { in: 4, out: 8 }),
      { ...textClip({ trackId: 'v2', start: 0 }), id: 'titel', out: 2 },
      { ...stickerClip({ trackId: 'v2', start: 3 }), id: 'sticker', out: 2 },
    ],
    transitions: [{ id: 'u', trackId: 'v1', aClipId: 'film', bClipId: 'rest', type: 'fade', duration: 1 }],
  };
}

beforeAll(async () => {
  const { seite, ordner, dialog } = velmo;
  datei = join(ordner, 'Werte.velmoproj');
  writeFileSync(datei, JSON.stringify(projekt()));
  // The answer has to be ready before the shortcut opens the file dialog.
  dialog.antworten('oeffnen', [datei]);
  await seite.keyboard.press('Control+o');
  inspektor = seite.locator('[data-teilbereich=insp]');
  await inspektor.getByText('Nichts ausgewählt').waitFor();
});

/** Takes everything back and tells how many steps that were. */
async function schritte(): Promise<number> {
  const zurueck = velmo.seite.getByRole('button', { name: 'Zurück', exact: true });
  let anzahl = 0;
  // Relies on the button being disabled once nothing is left to undo; the count is the number of
  // clicks until then.
  for (; await zurueck.isEnabled(); anzahl++) await zurueck.click();
  return anzahl;
}

const gespeichert = () => gespeichertesLesen(velmo, datei);

/** Waits until a part of the saved project is as it should be. */
const erwarte = (teil: (projekt: Projekt) => unknown) => expect.poll(async () => teil(await gespeichert()));

async function waehlen(id: string, reiter?: string) {
  const { seite } = velmo;
  // The transition is found by its own attribute, not by its id, which works because the project
  // has just one. The click goes to the middle of the element, 8 pixels below its top edge.
  const kachel = (await seite.locator(id === 'u' ? '[data-uebergang]' : `[data-clip=${id}]`).boundingBox())!;
  await seite.mouse.click(kachel.x + kachel.width / 2, kachel.y + 8);
  if (reiter) await inspektor.getByRole('tab', { name: reiter, exact: true }).click();
}

/** Drags so slowly that nothing but a gesture holds its writes together. */
async function ziehen(was: Locator, von: [x: number, y: number], nach: [x: number, y: number]) {
  const { mouse } = velmo.seite;
  const { x, y, width, height } = (await was.boundingBox())!;
  // Points are given as shares of the element's box, so `[0.5, 0.5]` is its centre whatever its
  // size.
  const ort = ([links, oben]: [number, number]) => [x + width * links, y + height * oben] as const;
  // The handle keeps the real clock inside the page. Meanwhile `performance.now` runs a thousand
  // times faster, so 5 ms between two moves look like 5 s, and code that groups writes by elapsed
  // time would split the drag into several steps. The real clock has to be put back afterwards, or
  // later tests would run on the fast one.
  const uhr = await velmo.seite.evaluateHandle(() => performance.now);
  await velmo.seite.evaluate((genau) => {
    performance.now = () => genau.call(performance) * 1000;
  }, uhr);
  await mouse.move(...ort(von));
  await mouse.down();
  await mouse.move(...ort(nach), { steps: 8 });
  await mouse.up();
  await velmo.seite.evaluate((genau) => {
    performance.now = genau;
  }, uhr);
}

/** One slider of each kind: where it is, and its value in the project. */
const REGLER: [name: string, id: string, reiter: string | undefined, wert: (projekt: Projekt) => unknown][] =
  [
    ['Größe', 'film', 'Video', ({ clips }) => clips[0]?.scale],
    ['Einblenden', 'film', 'Audio', ({ clips }) => clips[0]?.fadeIn],
    ['Tiefen', 'film', 'Audio', ({ clips }) => clips[0]?.eq?.tief ?? 0],
    ['Kontrast', 'film', 'Farbe', ({ clips }) => clips[0]?.farbe?.kontrast ?? 1],
    ['Schriftgröße', 'titel', undefined, ({ clips }) => clips[2]?.text?.size],
    ['Deckkraft', 'sticker', undefined, ({ clips }) => clips[3]?.sticker?.deckkraft],
    ['Dauer', 'u', undefined, ({ transitions }) => transitions[0]?.duration],
  ];

test.each(REGLER)('a drag of "%s" is one step, however slow', async (name, id, reiter, wert) => {
  const vorher = wert(await gespeichert());
  await waehlen(id, reiter);
  await ziehen(inspektor.getByRole('slider', { name, exact: true }).first(), [0.2, 0.5], [0.6, 0.5]);
  // Waits for the changed value to be saved before anything is undone; otherwise the last check
  // could pass on a file that had not changed yet.
  await erwarte(wert).not.toBe(vorher);
  expect(await schritte()).toBe(1);
  await erwarte(wert).toBe(vorher);
});

test('a typed value counts on Enter, in the words in which it is shown', async () => {
  const feld = inspektor.getByRole('textbox', { name: 'Lautstärke' });
  await waehlen('film', 'Audio');
  await feld.click();
  await velmo.seite.keyboard.type('-6,02');
  await velmo.seite.keyboard.press('Enter');
  // −6.02 dB is a factor of 10^(−6.02/20), about 0.5. The field then shows one decimal and a true
  // minus sign, although a hyphen was typed. A double click brings back the factor 1.
  await erwarte(({ clips }) => clips[0]?.volume).toBeCloseTo(0.5, 3);
  expect(await feld.inputValue()).toBe('−6,0 dB');
  await feld.dblclick();
  await erwarte(({ clips }) => clips[0]?.volume).toBe(1);
  await schritte();
});

test('a slider sets keyframes as long as its property has some', async () => {
  const { seite } = velmo;
  const kf = erwarte(({ clips }) => clips[0]?.kf?.scale);
  // The tolerances are wide because a drag lands on whole pixels: 0.05 s for the time and 0.5 for
  // the value.
  const punkt = (t: number, v: number) => ({ t: expect.closeTo(t, 1), v: expect.closeTo(v, 0) });
  await waehlen('film', 'Video');
  await inspektor.getByRole('button', { name: 'Keyframes einschalten' }).first().click();
  await seite.keyboard.press('Shift+ArrowRight');
  await ziehen(inspektor.getByRole('slider', { name: 'Größe' }), [0.5, 0.5], [0.67, 0.5]);
  await kf.toEqual([punkt(0, 1), punkt(1, 2)]);

  // Past its neighbour and on: what the hand only passes over stays.
  const spur = inspektor.locator('[data-tipp^="2 Keyframes"]');
  // The track stands for the 4 s of the clip, so its middle is second 2. The keyframe from second
  // 0 passes the one at second 1, which keeps its value, and the list is in order of time again.
  await ziehen(spur, [0, 0.5], [0.5, 0.5]);
  await kf.toEqual([punkt(1, 2), punkt(2, 1)]);
  // Switching keyframes on, the slider and the drag on the track are one step each.
  expect(await schritte()).toBe(3);
});

test('a typed value lands at the time at which it was typed, wherever the next click takes the playhead', async () => {
  const { seite } = velmo;
  // The test before leaves the playhead at second 1, and the first keyframe has to be set at 0.
  await seite.keyboard.press('Home');
  await waehlen('film', 'Video');
  await inspektor.getByRole('button', { name: 'Keyframes einschalten' }).first().click();
  await seite.keyboard.press('Shift+ArrowRight');
  await inspektor.getByRole('textbox', { name: 'Größe' }).fill('200');
  // No Enter was pressed: this click both takes the focus from the field and moves the playhead.
  // The 200 % must still become the value 2 at second 1, where it was typed.
  await seite.locator('[data-lineal]').click({ position: { x: 200, y: 8 } });
  const keyframes = erwarte(({ clips }) => clips[0]?.kf?.scale?.map(({ t, v }) => [t, v]));
  await keyframes.toEqual([
    [0, 1],
    [1, 2],
  ]);
  await schritte();
});

test('a point of the speed curve follows the hand in one step', async () => {
  await waehlen('film', 'Tempo');
  await inspektor.getByRole('button', { name: 'Eigene' }).click();
  // Grabs the point at 0.4 and pulls it to the top and far to the right. Its value rises to 10,
  // while its place and the points passed on the way stay as they were.
  await ziehen(inspektor.locator('svg[viewBox="0 0 300 140"]'), [0.41, 0.5], [0.9, 0.01]);
  await erwarte(({ clips }) => clips[0]?.tempoKurve).toEqual([
    [0, 1],
    [0.2, 1],
    [0.4, 10],
    [0.6, 1],
    [0.8, 1],
    [1, 1],
  ]);
  // One step for choosing the custom curve, one for the drag.
  expect(await schritte()).toBe(2);
});

test('the wheel moves the slider under it, but not one that only comes by while somebody scrolls', async () => {
  await waehlen('sticker');
  const regler = inspektor.getByRole('slider', { name: 'Waagerecht' });
  const drehen = (scrollt: boolean) =>
    regler.evaluate((element: HTMLInputElement, vorher) => {
      const rad = () => new WheelEvent('wheel', { deltaY: -100, bubbles: true, cancelable: true });
      // A turn that starts on the page body counts as scrolling, so the slider that gets the next
      // event must stay at 0.5.
      if (vorher) document.body.dispatchEvent(rad());
      element.dispatchEvent(rad());
      return element.valueAsNumber;
    }, scrollt);
  expect(await drehen(true)).toBe(0.5);
  // The wheel has to rest before it counts as turned anew.
  await expect.poll(() => drehen(false), { interval: 600 }).toBeGreaterThan(0.5);
  await schritte();
});

test('a clip on a locked track can only be looked at, until its track is unlocked', async () => {
  await waehlen('titel');
  await velmo.seite.getByRole('button', { name: 'Spur sperren' }).first().click();
  // Matches the label only inside an `inert` element, which takes neither clicks nor focus. Once
  // the track is unlocked the locator finds nothing, and that counts as detached.
  const gesperrt = inspektor.locator('[inert]').getByText('Schriftgröße');
  await gesperrt.waitFor();
  await inspektor.getByRole('button', { name: 'Entsperren' }).click();
  await gesperrt.waitFor({ state: 'detached' });
  await schritte();
});
