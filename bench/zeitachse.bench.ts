/*
 * Sends one kind of input after another to the timeline of the running program and records its
 * frames meanwhile. A film of 10,000 clips serves for rest, playback, scrolling, zooming and
 * trimming, and a second one of 2,000 for moving all clips together. The steps rely on each other:
 * the pointer is placed for the wheel first, and position and zoom are set again before a clip is
 * grabbed.
 */
import type { Page } from 'playwright-core';
import { medienordner } from '../tests/testmedien.ts';
import { velmoStarten } from '../tests/treiber/velmo.ts';
import { aufnahmen, bilder, film, oeffnen } from './langfilm.ts';

/** Takes a clip at its right edge or in its middle and draws it to and fro. */
async function ziehen(seite: Page, clip: string, kante: boolean): Promise<string> {
  const kachel = (await seite.locator(`[data-clip=${clip}]`).boundingBox())!;
  // Three pixels inside the right edge the pointer takes hold of the edge; in the middle it takes
  // the whole clip.
  const x = kante ? kachel.x + kachel.width - 3 : kachel.x + kachel.width / 2;
  const y = kachel.y + kachel.height / 3;
  await seite.mouse.move(x, y);
  await seite.mouse.down();
  // The pointer swings between 10 and 110 pixels right of where it took hold, so it never comes
  // back to the start and the drag ends as a real change.
  const ergebnis = await bilder(seite, (i) => seite.mouse.move(x + 60 + 50 * Math.sin(i / 10), y));
  await seite.mouse.up();
  // A drag that changed nothing leaves nothing to undo. Its frames would look smooth without
  // having measured anything, so the run stops here.
  if (await seite.getByRole('button', { name: 'Zurück', exact: true }).isDisabled())
    throw new Error('Unter dem Zeiger lag nichts zum Ziehen.');
  return ergebnis;
}

/** How smoothly the real program plays, scrolls, zooms and cuts in a film of three hours. */
export async function messen(): Promise<{ name: string; wert: string }[]> {
  const medien = medienordner();
  const velmo = await velmoStarten();
  const { seite } = velmo;
  const { keyboard, mouse } = seite;
  const rad = async (taste: 'Shift' | 'Control', weg: (nummer: number) => number) => {
    await keyboard.down(taste);
    const ergebnis = await bilder(seite, async (i) => {
      await mouse.wheel(0, weg(i));
      await seite.waitForTimeout(15);
    });
    await keyboard.up(taste);
    return ergebnis;
  };
  try {
    const assets = aufnahmen(medien);
    await oeffnen(velmo, film(assets, 10_000));
    const bahn = (await seite.locator('[data-bahn=s0]').boundingBox())!;
    await mouse.move(bahn.x + 700, bahn.y + 20);
    // What the machine itself does to the frames.
    const ruhe = await bilder(seite, () => seite.waitForTimeout(100));
    await keyboard.press('Space');
    const abspielen = await bilder(seite, () => seite.waitForTimeout(100));
    await keyboard.press('Space');
    const scrollen = await rad('Shift', () => 60);
    // Thirty steps in one direction and thirty back, so the zoom swings and doesn't stick at a
    // limit.
    const zoomen = await rad('Control', (i) => (i % 60 < 30 ? 100 : -100));
    // Scrolling and zooming have moved the view away. Going back to the start at a fixed zoom
    // brings `c2` into reach, and the pause lets the timeline settle.
    await keyboard.press('Home');
    await seite.evaluate(() => window.__velmoZoomen?.(60));
    await seite.waitForTimeout(2000);
    const trimmen = await ziehen(seite, 'c2', true);

    await oeffnen(velmo, film(assets, 2000));
    // With everything selected, dragging `c0` takes all the other clips along.
    await keyboard.press('Control+a');
    const gruppe = await ziehen(seite, 'c0', false);
    return [
      { name: 'Ruhe, 10.000 Clips in drei Stunden', wert: ruhe },
      { name: 'Abspielen', wert: abspielen },
      { name: 'Scrollen', wert: scrollen },
      { name: 'Zoomen', wert: zoomen },
      { name: 'Trimmen, während gespeichert wird', wert: trimmen },
      { name: 'Alle Clips eines Films von drei Stunden ziehen, 2.000', wert: gruppe },
    ];
  } finally {
    await velmo.beenden();
    medien.aufraeumen();
  }
}
