/*
 * Drives the timeline of the running program with mouse and keyboard and checks the outcome in the
 * saved project. All tests share one program and one project file, opened once in `beforeAll`, so
 * a test has to hand back the clips, zoom and scroll position that the next one expects. `ort`
 * turns a track and a time into screen pixels, `ziehen` and `ausDemPool` act there, and `lage`
 * reads back what came of it. The last two tests leave a clip and another zoom behind, so they
 * have to stay at the end.
 */
import { writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { afterEach, beforeAll, describe, expect, test } from 'vitest';
import { medienClip, textClip } from '../../src/lib/clip/bauen.ts';
import { neuesProjekt } from '../../src/lib/projekt/neu.ts';
import type { Clip, Projekt } from '../../src/lib/projekt/typen.ts';
import { medium } from '../schnittplatz.ts';
import { testbild, testton } from '../testmedien.ts';
import { medienFuerDatei, velmoFuerDatei } from '../treiber/fuerdatei.ts';
import { gespeichertesLesen } from '../treiber/projekt.ts';

/** Pixels per second after opening. */
const ZOOM = 60;

const medien = medienFuerDatei();
/**
 * Awaited while the module loads, so that the helpers and tests below can use it as a plain
 * constant.
 */
const velmo = await velmoFuerDatei();
let datei: string;

/**
 * Film at 0 to 4 and 4 to 8 s on the first track with a transition, a title from 1 to 3 s above, music from 0 to
 * 8 s.
 */
function projekt(): Projekt {
  // The recording lasts ten seconds, longer than any clip made from it here, so edges can be moved
  // and the transition finds material on both sides of its cut.
  const film = medium('film', 'video', {
    path: medien.machen('film.mp4', ...testbild('160x90', 10), ...testton(10)),
  });
  const assets = { film };
  // `felder` is spread last, so it wins over the length and the source range that `medienClip`
  // chose.
  const clip = (id: string, trackId: string, start: number, felder: Partial<Clip>): Clip => ({
    ...medienClip(assets, film, { trackId, start }),
    id,
    ...felder,
  });
  // `a` shows seconds 1 to 5 of the recording and `b` seconds 5 to 9, which leaves one spare
  // second at each outer end. Keyframe times count from the start of their clip: 0.5 in the title,
  // which starts at 1, lies at 1.5 s on the timeline.
  const clips = [
    clip('a', 'v1', 0, { in: 1, out: 5 }),
    clip('b', 'v1', 4, { in: 5, out: 9 }),
    {
      ...textClip({ trackId: 'v2', start: 1 }),
      id: 'titel',
      out: 2,
      kf: {
        opacity: [
          { t: 0.5, v: 1 },
          { t: 1.7, v: 0.8 },
        ],
      },
    },
    clip('musik', 'a1', 0, { out: 8 }),
  ];
  const transitions = [{ id: 'u', trackId: 'v1', aClipId: 'a', bClipId: 'b', type: 'fade', duration: 1 }];
  return { ...neuesProjekt('Schnitt'), assets, clips, transitions };
}

// The answer for the file dialog is laid ready before the shortcut is pressed, because the program
// asks at once. Waiting for the music clip makes sure that the project is drawn before the first
// test measures a lane.
beforeAll(async () => {
  const { seite, ordner, dialog } = velmo;
  datei = join(ordner, 'Schnitt.velmoproj');
  writeFileSync(datei, JSON.stringify(projekt()));
  dialog.antworten('oeffnen', [datei]);
  await seite.keyboard.press('Control+o');
  await seite.locator('[data-clip=musik]').waitFor();
});

/**
 * A function and not a value: `datei` gets its path only in `beforeAll`, and each call has to read
 * the newest state.
 */
const gespeichert = () => gespeichertesLesen(velmo, datei);

/** Start and length of every clip by its id. */
async function lage(): Promise<Record<string, string>> {
  // Rounded to tenths, because a drag is only as exact as a pixel, about 0.017 s at this zoom. The
  // length is `out` minus `in`, so it is the length on the timeline only for clips at normal
  // speed.
  const { clips } = await gespeichert();
  const zahl = (wert: number) => String(Math.round(wert * 10) / 10);
  return Object.fromEntries(
    clips.map(({ id, trackId, start, in: von, out }) => [
      id,
      `${trackId} ${zahl(start)} + ${zahl(out - von)}`,
    ]),
  );
}

/**
 * The opened project in the form that `lage` gives: clip `a` with `in` 1 and `out` 5 reads "v1 0 +
 * 4". Tests spread it and override only the clip that should have changed.
 */
const ANFANG = { a: 'v1 0 + 4', b: 'v1 4 + 4', titel: 'v2 1 + 2', musik: 'a1 0 + 8' };

/** The place of a time on a lane; `hoehe` is the share of the lane's height. */
async function ort(spur: string, zeit: number, hoehe = 0.5): Promise<[x: number, y: number]> {
  // Measured anew on each call, because scrolling moves the lane. Times are multiplied by `ZOOM`,
  // so they are right only at that zoom; at another one only time 0 still gives its true place.
  const bahn = (await velmo.seite.locator(`[data-bahn=${spur}]`).boundingBox())!;
  return [bahn.x + zeit * ZOOM, bahn.y + bahn.height * hoehe];
}

/**
 * Each leg is split into six moves, so that the page sees a drag under way and not one jump.
 * Several places let a drag pass over something before it ends elsewhere.
 */
async function ziehen(von: [x: number, y: number], ...ueber: [x: number, y: number][]) {
  const { mouse } = velmo.seite;
  await mouse.move(...von);
  await mouse.down();
  for (const stelle of ueber) await mouse.move(...stelle, { steps: 6 });
  await mouse.up();
}

/** Takes the first file of the media pool and holds it over a place. */
async function ausDemPool([x, y]: [x: number, y: number]) {
  const { mouse } = velmo.seite;
  const karte = (await velmo.seite.locator('[draggable=true]').first().boundingBox())!;
  await mouse.move(karte.x + 40, karte.y + 30);
  await mouse.down();
  await mouse.move(x + 40, y, { steps: 5 });
  await mouse.move(x, y);
}

describe('each gesture does what the hand meant, in one step', () => {
  // One undo has to restore the beginning and leave nothing more to undo, which proves that the
  // gesture made at most one step. A test that changes something twice therefore has to undo the
  // first change itself.
  afterEach(async () => {
    const zurueck = velmo.seite.getByRole('button', { name: 'Zurück', exact: true });
    await velmo.seite.keyboard.press('Control+z');
    await expect.poll(lage).toEqual(ANFANG);
    expect(await zurueck.isDisabled()).toBe(true);
  });

  test('a clip moves, also to another track, however slowly', async () => {
    const { mouse } = velmo.seite;
    // The title runs from 1 to 3 s and is gripped at 2, one second behind its start. Let go at
    // 11.5 it therefore starts at 10.5. The rest of 800 ms on the way must not split the drag into
    // two steps.
    await mouse.move(...(await ort('v2', 2)));
    await mouse.down();
    await mouse.move(...(await ort('v2', 7)), { steps: 4 });
    await velmo.seite.waitForTimeout(800);
    await mouse.move(...(await ort('v1', 11.5)), { steps: 4 });
    await mouse.up();
    await expect.poll(lage).toEqual({ ...ANFANG, titel: 'v1 10.5 + 2' });
  });

  test('Escape takes a drag back that still runs, also one to a new track', async () => {
    const { keyboard, mouse } = velmo.seite;
    // The second target lies over clip `b`, where there is no room, so that drag would need a new
    // track. After Escape the button is still down and the pointer moves on, which must not take
    // the drag up again.
    for (const ziel of [await ort('v2', 6), await ort('v1', 6)]) {
      await mouse.move(...(await ort('v2', 2)));
      await mouse.down();
      await mouse.move(...ziel, { steps: 6 });
      await keyboard.press('Escape');
      await mouse.move(...(await ort('v2', 7)), { steps: 3 });
      await mouse.up();
      await expect.poll(lage).toEqual(ANFANG);
    }
    expect((await gespeichert()).tracks).toHaveLength(4);
  });

  test('a clip that is drawn past another one leaves no track behind', async () => {
    // Gripped two seconds behind its start and let go at 11, `a` starts at 9. The stop at 5 s lies
    // over `b`, where a new track would be needed; it must be gone again once the clip has passed.
    await ziehen(await ort('v1', 2, 0.3), await ort('v1', 5, 0.3), await ort('v1', 11, 0.3));
    await expect.poll(lage).toEqual({ ...ANFANG, a: 'v1 9 + 4' });
    expect((await gespeichert()).tracks).toHaveLength(4);
  });

  test('over an occupied place a new track is offered steadily, by the name that it will have under the titles', async () => {
    const { seite } = velmo;
    const angebot = seite.getByText('Neue Videospur V2');
    await seite.mouse.move(...(await ort('v1', 2, 0.3)));
    await seite.mouse.down();
    const ziel = await ort('v2', 2);
    // The pointer trembles by one pixel, and the offer is counted directly in each round. Polling
    // would wait until it came back and so hide a flicker.
    for (let i = 0; i < 6; i++) {
      await seite.mouse.move(ziel[0] + (i % 2), ziel[1]);
      await seite.waitForTimeout(40);
      expect(await angebot.count()).toBe(1);
    }
    await seite.mouse.up();
    // The saved name differs from the offered one: the offer says V2, while the track is stored as
    // "Video 3".
    await expect.poll(async () => (await gespeichert()).tracks.map(({ name }) => name)).toContain('Video 3');
  });

  test('a click on a corner selects its clip and leaves the fade alone', async () => {
    // Another clip is selected first. Only if the press on the corner then selects the music does
    // Delete take the music away and leave this one.
    await velmo.seite.mouse.click(...(await ort('v1', 2)));
    await velmo.seite.mouse.move(...(await ort('a1', 4)));
    const griff = (await velmo.seite.locator('[data-griff=fadeIn]').boundingBox())!;
    const [x, y] = [griff.x + griff.width / 2, griff.y + griff.height / 2];
    // One pixel of movement still has to count as a click; at this zoom a fade drawn that far
    // would last about 0.017 s instead of 0.
    await ziehen([x, y], [x + 1, y]);
    expect((await gespeichert()).clips.find(({ id }) => id === 'musik')?.fadeIn).toBe(0);
    await velmo.seite.keyboard.press('Delete');
    const { musik, ...andere } = ANFANG;
    await expect.poll(lage).toEqual(andere);
  });

  test('a file from the media pool lands on the new track that is offered under the hand', async () => {
    const { mouse } = velmo.seite;
    // At 1.5 s this lane is taken by the title, so the file can't land on it and a new track has
    // to be offered.
    const [x, y] = await ort('v2', 1.5);
    await ausDemPool([x, y]);
    for (let i = 0; i < 3; i++) await mouse.move(x + (i % 2), y);
    await mouse.up();
    await expect.poll(async () => (await gespeichert()).tracks.map(({ name }) => name)).toContain('Video 3');
  });

  test('an edge is trimmed and snaps to the cut above', async () => {
    // The right edge of `b` at 8 s is gripped just inside the clip and drawn to about 4.5, which
    // leaves half a second.
    await ziehen(await ort('v1', 7.95, 0.3), await ort('v1', 6.5, 0.3), await ort('v1', 4.45, 0.3));
    await expect.poll(lage).toEqual({ ...ANFANG, b: 'v1 4 + 0.5' });
    // Undone here, so that only the second trim is left for `afterEach`.
    await velmo.seite.keyboard.press('Control+z');
    // Gripped 0.05 s inside and let go at 1.1, the left edge would come to 1.05; it snaps to 1,
    // where the title above starts.
    await ziehen(await ort('v1', 0.05, 0.3), await ort('v1', 1.1, 0.3));
    await expect.poll(lage).toEqual({ ...ANFANG, a: 'v1 1 + 3' });
  });

  test('a clip is put against a cut by its end too', async () => {
    // Moved by 1.08 s the title would run from 2.08 to 4.08. Its end snaps to the cut at 4, so it
    // starts at 2; without snapping `lage` would give 2.1.
    await ziehen(await ort('v2', 2), await ort('v2', 2.5), await ort('v2', 3.08));
    await expect.poll(lage).toEqual({ ...ANFANG, titel: 'v2 2 + 2' });
  });

  test('the edge of the selected clip is trimmed under the mark of its transition, which then goes', async () => {
    const { seite } = velmo;
    const marke = seite.locator('[data-uebergang=u]');
    await seite.mouse.click(...(await ort('v1', 2, 0.3)));
    // The grip at 3.95 lies just before the cut, where the mark of the transition is too. The
    // selected clip has to get the press, not the mark.
    await ziehen(await ort('v1', 3.95, 0.3), await ort('v1', 3.5, 0.3), await ort('v1', 2.45, 0.3));
    await expect.poll(lage).toEqual({ ...ANFANG, a: 'v1 0 + 2.5' });
    expect(await marke.count()).toBe(0);
    // Undo has to bring back the transition together with the edge. The redo then restores the one
    // step that `afterEach` expects to undo.
    await seite.keyboard.press('Control+z');
    await marke.waitFor();
    await seite.keyboard.press('Control+y');
  });

  test('a keyframe moves along its clip', async () => {
    const zeiten = async () => {
      const titel = (await gespeichert()).clips.find(({ id }) => id === 'titel');
      return titel?.kf?.opacity?.map(({ t }) => t.toFixed(1));
    };
    // The first keyframe lies at 1.5 s on the timeline; half a second to the right takes it from
    // 0.5 to 1.0 within the clip. The last check shows that the keyframe moved and not the title.
    await ziehen(await ort('v2', 1.5, 0.85), await ort('v2', 2, 0.85));
    await expect.poll(zeiten).toEqual(['1.0', '1.7']);
    expect(await lage()).toEqual(ANFANG);
  });

  test('the razor cuts where it is pressed', async () => {
    await velmo.seite.keyboard.press('b');
    await velmo.seite.mouse.click(...(await ort('v1', 6, 0.3)));
    // Puts the tool back before anything is checked, so that a failure here doesn't leave the
    // razor in hand for the next tests.
    await velmo.seite.keyboard.press('a');
    // One of the two halves gets a new id, so only the places are compared, sorted because their
    // order doesn't matter.
    await expect
      .poll(async () => Object.values(await lage()).sort())
      .toEqual(['a1 0 + 8', 'v1 0 + 4', 'v1 4 + 2', 'v1 6 + 2', 'v2 1 + 2']);
  });

  test('the selection rectangle takes what it touches; deleting closes the gap', async () => {
    await velmo.seite.mouse.click(...(await ort('v2', 9)));
    // The rectangle begins on free ground behind the title and ends inside `a`, so it touches both
    // without enclosing either. With `a` gone, `b` moves up from 4 to 0.
    await ziehen(await ort('v2', 3.5), await ort('v1', 2, 0.3));
    await velmo.seite.keyboard.press('Shift+Delete');
    // The sound comes from the same recording and loses the same.
    await expect.poll(lage).toEqual({ b: 'v1 0 + 4', musik: 'a1 0 + 4' });
  });

  test('a fade is drawn from its corner', async () => {
    await velmo.seite.mouse.move(...(await ort('a1', 4)));
    // `boundingBox` fails if the locator matches more than one element, so only the clip under the
    // pointer may show this corner.
    const griff = (await velmo.seite.locator('[data-griff=fadeIn]').boundingBox())!;
    const [x, y] = [griff.x + griff.width / 2, griff.y + griff.height / 2];
    // `ZOOM` pixels are one second, hence the expected fade of 1.
    await ziehen([x, y], [x + ZOOM, y]);
    await expect
      .poll(async () => (await gespeichert()).clips.find(({ id }) => id === 'musik')?.fadeIn)
      .toBe(1);
  });

  test('a file from the media pool lands where its shadow stood', async () => {
    await ausDemPool(await ort('a2', 3));
    // The label gives start, length and track of the shadow. Waiting for it before the release
    // ties the place that was shown to the place where the clip lands.
    await velmo.seite.getByText('0:03,0 · 10,0 s · A2').waitFor();
    await velmo.seite.mouse.up();
    await expect.poll(async () => Object.values(await lage())).toContain('a2 3 + 10');
  });

  test('the volume line goes up and down; to the side the same press moves the clip', async () => {
    const mitte = await ort('a1', 4);
    // The direction of the press decides: twelve pixels down against one to the side changes the
    // volume, from 1 to about a half.
    await ziehen(mitte, [mitte[0] + 1, mitte[1] + 12]);
    const laut = async () => (await gespeichert()).clips.find(({ id }) => id === 'musik')?.volume;
    await expect.poll(laut).toBeCloseTo(0.5, 1);
    await velmo.seite.keyboard.press('Control+z');
    // Three seconds to the side against one pixel down moves the clip, and the volume has to stay
    // exactly 1.
    await ziehen(mitte, [mitte[0] + 3 * ZOOM, mitte[1] + 1]);
    await expect.poll(lage).toEqual({ ...ANFANG, musik: 'a1 3 + 8' });
    await expect.poll(laut).toBe(1);
  });
});

// From here on no `afterEach` cleans up, so each test takes back its own changes where a later one
// depends on it.
test('the keyboard reaches the clips at the playhead one by one, and their menu', async () => {
  const { seite } = velmo;
  // At time 0 only `a` and the music lie under the playhead; the title starts at 1. Enter takes
  // the film first, and the menu deletes that one.
  await seite.keyboard.press('Home');
  await seite.locator('[data-clipwahl]').focus();
  await seite.keyboard.press('Enter');
  await expect.poll(() => seite.getByText('Ausgewählt: film').count()).toBe(1);
  await seite.keyboard.press('Shift+F10');
  await seite.getByRole('menuitem', { name: 'Löschen Entf' }).press('Enter');
  await expect.poll(async () => Object.keys(await lage())).toEqual(['b', 'titel', 'musik']);
  await seite.keyboard.press('Control+z');
  await expect.poll(lage).toEqual(ANFANG);
});

test('a trimmed edge is seen in the monitor, which then goes back to where it was', async () => {
  const { seite } = velmo;
  const { mouse } = seite;
  const zeit = () =>
    seite
      .getByLabel('Zeitachse')
      .getByText(/^\d\d:\d\d:\d\d:\d\d$/)
      .first()
      .textContent();
  await mouse.click(...(await ort('v1', 6)));
  const [x, y] = await ort('v1', 8);
  await mouse.move(x - 3, y);
  await mouse.down();
  // From the edge at 8 s the drag goes 1.51 s to the left, to about 6.5. At thirty frames a second
  // 00:00:06:14 is the last frame before that, so the monitor shows the last picture still in the
  // clip.
  await mouse.move(x - 3 - 1.51 * ZOOM, y, { steps: 6 });
  await expect.poll(zeit).toBe('00:00:06:14');
  await mouse.up();
  // The playhead stood at 0, and looking at the edge must not have moved it for good.
  await expect.poll(zeit).toBe('00:00:00:00');
  await expect.poll(lage).toEqual({ ...ANFANG, b: 'v1 4 + 2.5' });
  await seite.keyboard.press('Control+z');
  await expect.poll(lage).toEqual(ANFANG);
});

test('what was chosen last is deleted: a clip, or the file in the source monitor', async () => {
  const { seite } = velmo;
  const karte = seite.locator('li[data-medium] button').first();
  const frage = seite.getByRole('alertdialog').or(seite.getByRole('dialog', { name: /entfernen\?/ }));
  // The double click also puts the file into the timeline as a fifth clip. That clip was chosen
  // last, so Delete removes it without touching the file.
  await karte.dblclick();
  await expect.poll(async () => (await gespeichert()).clips.length).toBe(5);
  await seite.keyboard.press('Delete');
  await expect.poll(lage).toEqual(ANFANG);

  // Now the other way round: first a clip, then a button in the source monitor. Delete has to ask
  // about the file, and Escape declines, so the clips stay as they were.
  await seite.mouse.click(...(await ort('v1', 2)));
  await seite.getByLabel('Quellmonitor').getByRole('button', { name: 'alles' }).click({ force: true });
  await seite.keyboard.press('Delete');
  await frage.first().waitFor();
  await seite.keyboard.press('Escape');
  expect(await lage()).toEqual(ANFANG);
  await seite.getByRole('button', { name: 'Quellmonitor schließen' }).click();
});

test('clips on a hidden track move without coming into the film', async () => {
  const { seite } = velmo;
  const auge = seite.locator('[data-spurkopf=v2]').getByRole('button', { name: 'Spur ein-/ausblenden' });
  await auge.click();
  await ziehen(await ort('v2', 2), await ort('v2', 6), await ort('v2', 6.5));
  await expect.poll(lage).toEqual({ ...ANFANG, titel: 'v2 5.5 + 2' });
  // Two steps to take back: the move, and before it the hiding of the track.
  await seite.keyboard.press('Control+z');
  await seite.keyboard.press('Control+z');
  await expect.poll(lage).toEqual(ANFANG);
});

test('a file that is dropped far out in the timeline is seen there', async () => {
  const { seite } = velmo;
  await seite.evaluate((zoom) => window.__velmoZoomen?.(zoom), 300);
  await seite.keyboard.press('End');
  // Waits until the beginning of the lane has scrolled out of the window on the left; only then is
  // the drop far out.
  await expect.poll(async () => (await ort('v2', 0))[0]).toBeLessThan(0);
  const vorher = await ort('v2', 0);
  await ausDemPool([800, vorher[1]]);
  await seite.mouse.up();
  await expect.poll(async () => (await gespeichert()).clips.length).toBe(5);
  // The timeline must not have scrolled on the drop, otherwise the new clip would have slipped
  // away from under the hand.
  expect(await ort('v2', 0)).toEqual(vorher);
  await seite.keyboard.press('Control+z');
  await seite.evaluate((zoom) => window.__velmoZoomen?.(zoom), ZOOM);
  await seite.keyboard.press('Home');
});

test('what scrolls away behind the track heads is out of reach there', async () => {
  const { seite } = velmo;
  // A click on empty ground behind the last clip clears the selection, which the check at the end
  // relies on.
  await seite.mouse.click(...(await ort('v1', 20)));
  await seite.keyboard.press('End');
  await seite.evaluate((zoom) => window.__velmoZoomen?.(zoom), 300);
  const stumm = seite.locator('[data-spurkopf=v1]').getByRole('button', { name: 'Spur stummschalten' });
  await expect.poll(async () => (await ort('v1', 0))[0]).toBeLessThan(-100);
  const { x, y } = (await stumm.boundingBox())!;
  // Pressed twice, so that the track is as loud as before. Clips have scrolled behind this button;
  // had a click reached one, it would be selected and the speed button no longer disabled.
  for (let mal = 0; mal < 2; mal++) await seite.mouse.click(x + 8, y + 8);
  expect(await seite.getByRole('button', { name: 'Geschwindigkeit' }).isDisabled()).toBe(true);
  await seite.evaluate((zoom) => window.__velmoZoomen?.(zoom), ZOOM);
  await seite.keyboard.press('Home');
});

test('the timeline stays where it is while the playhead goes through the film frame by frame', async () => {
  const { seite } = velmo;
  await seite.evaluate((zoom) => window.__velmoZoomen?.(zoom), 300);
  // After a button nothing has the focus any more, and the browser would scroll what was clicked last.
  for (let mal = 0; mal < 2; mal++) await seite.getByRole('button', { name: 'Nachrücken' }).click();
  // At zoom 300 this place is 300 pixels in, one second into the film and thus on clip `a`: the
  // element that the browser could scroll back to.
  await seite.mouse.click(...(await ort('v1', 5)));
  await seite.keyboard.press('Home');
  const vorher = await ort('v1', 0);
  for (let bild = 0; bild < 25; bild++) await seite.keyboard.press('ArrowRight');
  expect(await ort('v1', 0)).toEqual(vorher);
  await seite.keyboard.press('Home');
  await seite.evaluate((zoom) => window.__velmoZoomen?.(zoom), ZOOM);
});

test('the wheel keeps the time under the pointer, wherever it is and however far it turns', async () => {
  const { seite } = velmo;
  const bahn = seite.locator('[data-bahn=v1]');
  const blick = (x: number) =>
    bahn.evaluate((element, zeigerX) => {
      // Depends on the layout of the page: the scrolling element is the last child of the section,
      // and its first child carries `--zoom`.
      const rollen = element.closest('section')!.lastElementChild!;
      const zoom = Number(getComputedStyle(rollen.firstElementChild!).getPropertyValue('--zoom'));
      const amEnde =
        rollen.scrollLeft <= 0 || rollen.scrollLeft >= rollen.scrollWidth - rollen.clientWidth - 1;
      return { zoom, amEnde, zeit: (zeigerX - element.getBoundingClientRect().left) / zoom };
    }, x);
  const { y } = (await bahn.boundingBox())!;

  let geprueft = 0;
  for (let mal = 0; mal < 20; mal++) {
    const x = 250 + Math.random() * 1300;
    await seite.mouse.move(x, y + 20);
    await seite.keyboard.down('Shift');
    // Scrolls sideways by -320 to 480, more often onward than back, so that most rounds start away
    // from the left end.
    await seite.mouse.wheel(0, (Math.random() - 0.4) * 800);
    await seite.keyboard.up('Shift');
    await seite.waitForTimeout(40);
    const vorher = await blick(x);
    await seite.keyboard.down('Control');
    // The direction changes every two rounds, so that the zoom doesn't run into one of its limits
    // and stay there.
    for (let i = 0; i < 3; i++) await seite.mouse.wheel(0, mal % 4 < 2 ? -100 : 100);
    await seite.keyboard.up('Control');
    await seite.waitForTimeout(60);
    const danach = await blick(x);
    // At either end the timeline can't scroll any further to hold the time, so such a round proves
    // nothing.
    if (danach.amEnde) continue;
    geprueft++;
    // Seconds times zoom gives pixels: the time may slip by less than one.
    expect(Math.abs(danach.zeit - vorher.zeit) * danach.zoom).toBeLessThan(1);
  }
  // Without this the test would also pass if every round had been skipped.
  expect(geprueft).toBeGreaterThan(3);
});

test('every thumbnail shows a moment of the stretch under which it stands', async () => {
  const { seite } = velmo;
  // The film counts in grey: ten steps a second.
  const grau = ['-f', 'lavfi', '-i', "color=black:s=64x36:r=25:d=24,format=gray,geq=lum='T*10'"];
  // The grey reaches 240 after 24 s and so never runs over 255. The full-range pixel format keeps
  // it from being squeezed, so that a value divided by ten is the time.
  await velmo.ablegen(seite.locator('[data-bahn=v2]'), [
    medien.machen('grau.mp4', ...grau, '-pix_fmt', 'yuvj420p'),
  ]);
  const kachel = seite.locator('[data-bahn=v2] [data-clip]', { hasText: 'grau' });
  await kachel.waitFor();
  await seite.evaluate((zoom) => window.__velmoZoomen?.(zoom), ZOOM);

  /** Greatest distance in seconds between what a thumbnail shows and the middle of its place. */
  const abweichung = () =>
    kachel.evaluate(async (element, zoom) => {
      const rand = element.getBoundingClientRect();
      // Has to be the width that the program gives a thumbnail: the height of the clip at 64 to
      // 36, at least 24 pixels.
      const breite = Math.max(24, Math.round((rand.height * 64) / 36));
      const flaeche = new OffscreenCanvas(1, 1);
      const stift = flaeche.getContext('2d', { willReadFrequently: true })!;
      let groesste = 0;
      for (const leinwand of element.parentElement!.querySelectorAll('canvas')) {
        const bild = leinwand.getBoundingClientRect();
        for (let mitte = breite / 2; mitte < rand.width; mitte += breite) {
          // The lane may be drawn on several canvases; one that doesn't lie under this middle is
          // passed over.
          const x = rand.left + mitte - bild.left;
          if (x < 0 || x >= bild.width) continue;
          // Shifts the canvas so that the wanted pixel falls on the single pixel of the surface.
          stift.drawImage(leinwand, -x, -(rand.top - bild.top + rand.height / 2));
          const gezeigt = stift.getImageData(0, 0, 1, 1).data[0]! / 10;
          groesste = Math.max(groesste, Math.abs(gezeigt - mitte / zoom));
        }
      }
      // A thumbnail may show any moment of its stretch, so half its width in seconds is allowed:
      // 0.53 s for 64 pixels at zoom 60.
      return groesste - breite / zoom / 2;
    }, ZOOM);
  await expect.poll(abweichung).toBeLessThan(0.15);
});

test('a picture stays on its tile, however narrow that is', async () => {
  const { seite } = velmo;
  // At 0.3 pixels a second the eight seconds of film are only 2.4 pixels wide, far less than a
  // thumbnail.
  await seite.evaluate(() => window.__velmoZoomen?.(0.3));
  await seite.keyboard.press('Home');
  /** How opaque the lane is on the first tile and behind it. */
  const deckung = () =>
    seite
      .locator('[data-bahn=v1] canvas')
      .first()
      .evaluate((leinwand) => {
        const stift = new OffscreenCanvas(60, 40).getContext('2d')!;
        stift.drawImage(leinwand as HTMLCanvasElement, 0, 0);
        // Reads only the alpha: 255 where the tile is, 0 behind it, where a picture that is too
        // wide would spill over.
        return [2, 30].map((x) => stift.getImageData(x, 20, 1, 1).data[3]);
      });
  await expect.poll(deckung).toEqual([255, 0]);
});
