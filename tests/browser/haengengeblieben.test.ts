/*
 * Makes the scripts of four dialogs throw when drawn and checks that the app answers with a
 * message and still takes key presses. `kaputt` swaps a script on its way into the page, so it
 * must run before the shortcut that opens its dialog. The cases share one app and one project.
 */
import { afterAll, beforeAll, expect, test } from 'vitest';
import { projektAnlegen } from '../treiber/projekt.ts';
import { type Velmo, velmoStarten } from '../treiber/velmo.ts';

let velmo: Velmo;

beforeAll(async () => {
  velmo = await velmoStarten();
  await projektAnlegen(velmo);
});
afterAll(() => velmo?.beenden());

/** Lets a part of the page throw as soon as it is drawn. */
const kaputt = (datei: string) =>
  velmo.seite.route(`**/assets/${datei}-*.js`, async (weg) => {
    const text = await (await weg.fetch()).text();
    // The replacement has to offer the same names as the real script, since an import of a name it
    // lacks would fail before anything is drawn. `a as b, c` gives `b` and `c`.
    const namen = [...text.matchAll(/export\s*\{([^}]*)\}/g)].flatMap(([, liste]) => liste!.split(','));
    const werfen = namen.map((name) => `${name.split(' as ').at(-1)!.trim()}`);
    await weg.fulfill({
      contentType: 'text/javascript',
      body: `const f = () => { throw new Error('kaputt: ${datei}'); }; export { ${werfen.map((name) => `f as ${name}`).join(', ')} };`,
    });
  });

test.each([
  ['ExportDialog', 'Control+e'],
  ['AutoSchnittDialog', 'Control+Shift+a'],
  ['UpdateDialog', 'Control+u'],
  ['EinstellungenDialog', 'Control+Alt+,'],
])('%s that fails closes with a sentence, and one goes on working', async (datei, taste) => {
  const { seite } = velmo;
  await kaputt(datei);
  await seite.keyboard.press(taste);
  await seite.getByText('Dieser Dialog ist hängen geblieben. Dein Projekt ist noch da.').waitFor();
  await seite.keyboard.press('m');
  await expect.poll(() => seite.locator('[data-marker]').count()).toBeGreaterThan(0);
  // Taking the marker back lets the next case start at zero, so its marker is proof of its own key
  // press.
  await seite.keyboard.press('Control+z');
  await expect.poll(() => seite.locator('[data-marker]').count()).toBe(0);
});
