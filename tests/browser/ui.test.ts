/*
 * Builds the gallery page of the controls into a temporary folder, serves it and operates it with
 * real mouse and keyboard input. Server, browser and page are shared, but each test begins with a
 * freshly loaded gallery. The page shows its state in elements marked with data-test, and a
 * listener on the window records each key that the controls let through. Tests read these two to
 * tell what a control reported and what it kept to itself.
 */
import { mkdtemp, rm } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { type Browser, chromium, type Page } from 'playwright-core';
import { build, type PreviewServer, preview } from 'vite';
import { afterAll, beforeAll, beforeEach, expect, test } from 'vitest';
import { browserFinden } from '../../host/schale/browser/finden.ts';

/** The shared controls in a real browser, on the page that shows them all. */
let ablage: string;
let server: PreviewServer;
let browser: Browser;
let seite: Page;

beforeAll(async () => {
  ablage = await mkdtemp(join(tmpdir(), 'velmo-ui-'));
  await build({
    logLevel: 'error',
    build: { outDir: ablage, rolldownOptions: { input: 'src/ui/galerie.html' } },
  });
  // Port 0 lets the system choose a free one, so the address has to be read from the running
  // server.
  server = await preview({ build: { outDir: ablage }, preview: { port: 0, host: '127.0.0.1' } });
  browser = await chromium.launch({ executablePath: browserFinden(), args: ['--no-sandbox'] });
  seite = await browser.newPage({ viewport: { width: 1680, height: 980 }, reducedMotion: 'reduce' });
});

// The folder goes last because the server delivers from it. The question marks cover a set-up that
// stopped halfway.
afterAll(async () => {
  await browser?.close();
  await server?.close();
  await rm(ablage, { recursive: true, force: true });
});

beforeEach(async () => {
  // Loading anew resets the controls and also removes the key listener of the previous test.
  await seite.goto(`${server.resolvedUrls?.local[0]}ui/galerie.html`);
  // The editor's own keys listen here; what arrives would have moved the playhead or cut a clip.
  await seite.evaluate(() => {
    const ausgabe = document.body.dataset;
    ausgabe.tasten = '';
    // Listens on the window while the event bubbles, so a key whose propagation a control stops
    // doesn't show up here.
    window.addEventListener('keydown', (e) => {
      ausgabe.tasten += `${e.key} `;
    });
  });
});

const anzeige = (name: string) => seite.locator(`[data-test=${name}]`).textContent();
/**
 * Each key is recorded with a space after it; trimming turns "End " into "End" and leaves an empty
 * string when nothing arrived.
 */
const tastenDesEditors = () => seite.evaluate(() => document.body.dataset.tasten?.trim());

/** Presses the pointer on the slider and leaves it there. */
async function reglerHalten() {
  const regler = seite.getByRole('slider', { name: 'Zoom' });
  await regler.scrollIntoViewIfNeeded();
  // Hovering puts the pointer on the middle of the slider, so the press that follows may already
  // change its value.
  await regler.hover();
  await seite.mouse.down();
  return regler;
}

test('a dragged slider reports once per frame, and the value that still waits on release at once', async () => {
  const regler = await reglerHalten();
  const stand = await regler.evaluate(async (element: HTMLInputElement) => {
    // The prototype's own setter gets past a `value` property that a UI library may have put on
    // the element, so the event that follows counts as a real change.
    const setzen = Object.getOwnPropertyDescriptor(HTMLInputElement.prototype, 'value')?.set;
    const ziehen = (wert: number) => {
      setzen?.call(element, String(wert));
      element.dispatchEvent(new Event('input', { bubbles: true }));
    };
    const lesen = () =>
      ['meldungen', 'wert'].map((n) => Number(document.querySelector(`[data-test=${n}]`)?.textContent));
    // The timeout after the frame callback lets the other callbacks of that frame finish before
    // anything is read.
    const bild = () => new Promise((weiter) => requestAnimationFrame(() => setTimeout(weiter)));
    // The press itself may have moved the slider, and is reported with the next frame.
    await bild();
    const vorher = lesen()[0]!;
    // All twenty changes happen without a pause, so no frame can come between them: one report
    // with the last value, 20, is expected.
    for (let wert = 1; wert <= 20; wert++) ziehen(wert);
    await bild();
    const nachEinemBild = lesen();
    ziehen(33);
    element.dispatchEvent(new PointerEvent('pointerup', { bubbles: true }));
    // Gives way to microtasks only. No frame can pass here, so the 33 can't have been reported by
    // the ordinary route.
    await Promise.resolve();
    return { vorher, nachEinemBild, beimLoslassen: lesen() };
  });
  // With 1 report before, this means 2 reports and the value 20, then 3 reports and 33 on release.
  expect(stand.nachEinemBild).toEqual([stand.vorher + 1, 20]);
  expect(stand.beimLoslassen).toEqual([stand.vorher + 2, 33]);
});

test('the coarse preview lasts exactly as long as the drag, also when the pointer leaves the slider', async () => {
  await reglerHalten();
  const grob = () => seite.evaluate(() => document.body.hasAttribute('data-zug'));
  expect(await grob()).toBe(true);
  // Takes the pointer to the corner of the page first, so that the release happens away from the
  // slider.
  await seite.mouse.move(5, 5);
  await seite.mouse.up();
  expect(await grob()).toBe(false);
});

test('after a drag the keys are the editor’s again; a slider reached by Tab keeps the ones it needs', async () => {
  const regler = await reglerHalten();
  await seite.mouse.up();
  const wert = await regler.inputValue();
  await seite.keyboard.press('End');
  // End would move a slider that still had the keyboard. The unchanged value and the recorded key
  // show that it went past.
  expect([await regler.inputValue(), await tastenDesEditors()]).toEqual([wert, 'End']);

  await regler.focus();
  // Going away and back by Tab makes the keyboard the way in, which focusing by script alone
  // doesn't.
  await seite.keyboard.press('Tab');
  await seite.keyboard.press('Shift+Tab');
  await seite.evaluate(() => {
    // Forgets the Tab keys just pressed, so that only the two that follow are judged.
    document.body.dataset.tasten = '';
  });
  await seite.keyboard.press('End');
  await seite.keyboard.press('b');
  // The slider uses End to go to its maximum of 100 and keeps it; it has no use for "b" and lets
  // it through.
  expect([await regler.inputValue(), await tastenDesEditors()]).toEqual(['100', 'b']);
});

test('buttons that belong together are one stop of the Tab key, and the arrows go from one to the next', async () => {
  const { keyboard } = seite;
  const hier = () => seite.evaluate(() => document.activeElement?.textContent);
  await seite.getByRole('button', { name: 'Drohne' }).focus();
  await keyboard.press('ArrowRight');
  expect(await hier()).toBe('Interview');
  await keyboard.press('Tab');
  const danach = await hier();
  expect(danach).not.toBe('Interview');
  // Going back must lead to the button used last, not to the first of the group.
  await keyboard.press('Shift+Tab');
  expect(await hier()).toBe('Interview');
  await keyboard.press('Home');
  await keyboard.press('Tab');
  // After Home, Tab reaches the same next stop as before. The arrow and Home are missing from the
  // record because the group keeps them, while Shift+Tab counts as two keys.
  expect([await hier(), await tastenDesEditors()]).toEqual([danach, 'Tab Shift Tab Tab']);
});

test('1920 can be typed into a field that starts at 16, and counts on Enter', async () => {
  await seite.getByRole('textbox', { name: 'Breite', exact: true }).click();
  await seite.keyboard.type('1920');
  // On the way to 1920 the field holds 1, which is below its minimum. Nothing may be corrected or
  // passed on before Enter.
  expect(await anzeige('breite')).toBe('1280');
  await seite.keyboard.press('Enter');
  expect(await anzeige('breite')).toBe('1920');
});

test('a number typed for one clip never lands in the clip that is clicked next', async () => {
  await seite.getByRole('textbox', { name: 'Breite des Clips' }).click();
  await seite.keyboard.type('150');
  // The click on the other clip comes while 150 is still unconfirmed. It has to count for clip a,
  // and b keeps its 200.
  await seite.locator('[data-test=clip-b]').click();
  expect([await anzeige('clip-a'), await anzeige('clip-b')]).toEqual(['a: 150', 'b: 200']);
});

test('Escape in a question answers null, and neither the editor nor anything under it hears the key', async () => {
  await seite.getByRole('button', { name: 'Projekt umbenennen' }).click();
  const feld = seite.getByRole('dialog').getByRole('textbox');
  // Waits for the focus to be in the field; an Escape pressed earlier would go somewhere else.
  await feld.and(seite.locator(':focus')).waitFor();
  await seite.keyboard.press('Escape');
  await feld.waitFor({ state: 'detached' });
  // The page writes the answer as text, hence 'null' in quotes. The empty string means that no key
  // reached the window.
  expect([await anzeige('antwort'), await tastenDesEditors()]).toEqual(['null', '']);
});
