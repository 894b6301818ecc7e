/*
 * Tests how a window's place survives from one run to the next. Each run gets a fresh fake browser
 * and a new Fensterlage, which is set up, shown, changed as a user would and then saved. Only the
 * Standortmerker, on a temporary folder made anew for each test, carries anything over between
 * runs.
 */
import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { beforeEach, expect, it, onTestFinished } from 'vitest';
import type { Protokoll } from '../protokoll/protokoll.ts';
import type { Fensterangaben } from '../schale.ts';
import { Fensterlage } from './lage.ts';
import { Standortmerker } from './standort.ts';

const RAHMEN = 30;
const AUFTRAG = { art: 'editor', breite: 1680, hoehe: 980, standortMerken: true } as Fensterangaben;

/** A browser with one window in a frame of the system, on a screen of this width. */
function browser(schirm: number) {
  // The one live state of the fake window: commands write to it, page expressions read from it,
  // and a run changes it directly.
  const bounds = { left: 0, top: 0, width: 0, height: 0, windowState: 'normal' };
  const senden = async (befehl: string, werte: { expression?: string; bounds?: object }) => {
    if (befehl === 'Browser.setWindowBounds') Object.assign(bounds, werte.bounds);
    if (befehl !== 'Runtime.evaluate') return { windowId: 1, bounds };
    const seite = {
      screen: { availLeft: 0, availTop: 0, availWidth: schirm, availHeight: 1080 },
      devicePixelRatio: 1,
      screenX: bounds.left,
      screenY: bounds.top,
      outerWidth: bounds.width,
      outerHeight: bounds.height,
      innerWidth: bounds.width,
      innerHeight: bounds.height - RAHMEN,
    };
    // Makes the page's globals parameters of a function, so the real expressions of Fensterlage
    // are evaluated here.
    const lesen = new Function(...Object.keys(seite), `return ${werte.expression}`);
    return { result: { value: lesen(...Object.values(seite)) } };
  };
  return { bounds, protokoll: { senden } as unknown as Protokoll };
}

let merker: Standortmerker;
beforeEach(() => {
  const ordner = mkdtempSync(join(tmpdir(), 'velmo-lage-'));
  merker = new Standortmerker(ordner);
  onTestFinished(() => rmSync(ordner, { recursive: true }));
});

/** One run of the program, in which the user does something with the window. */
async function lauf(schirm: number, tun: object = {}) {
  const { bounds, protokoll } = browser(schirm);
  const ziel = { ziel: '', sitzung: '', kennung: '', x11: null };
  const lage = new Fensterlage(protokoll, ziel, AUFTRAG, false, merker);
  await lage.einrichten();
  // The request sets no "sichtbar", so the window is minimised until now. Without this call merken
  // would save nothing.
  await lage.zeigen();
  // A copy, because the next line changes the same object.
  const anfang = { ...bounds };
  Object.assign(bounds, tun);
  await lage.merken();
  return anfang;
}

it('a window comes back where the user left it, and on the screen that is there', async () => {
  // Centred: (1920 - 1680) / 2 = 120. The frame comes on top of the page's height.
  expect(await lauf(1920)).toMatchObject({ left: 120, width: 1680, height: 980 + RAHMEN });
  const platz = { left: 500, top: 20, width: 1300, height: 800 };
  await lauf(1920, platz);
  // Saved as the inner height 770; the next run adds the frame's 30 again, so the window doesn't
  // grow from run to run.
  expect(await lauf(1920)).toMatchObject(platz);
  // 500 + 1300 reaches past 1200, so the place is dropped and the width cut to the screen.
  expect(await lauf(1200)).toMatchObject({ left: 0, width: 1200 });
});

it('a maximised window comes back maximised and keeps its size for later', async () => {
  await lauf(1920, { left: 500, top: 20, width: 1300, height: 800 });
  // Saving while maximised keeps the place read at the start of the run and only sets the mark.
  await lauf(1920, { windowState: 'maximized' });
  expect(await lauf(1920)).toMatchObject({ windowState: 'maximized', left: 500, width: 1300 });
});
