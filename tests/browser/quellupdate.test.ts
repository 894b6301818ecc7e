/*
 * Plays a whole update on a copy of the source folder, so that the real one stays as it is. The
 * copy is built and started, finds a zip with a higher version among its downloads, refuses it
 * once, installs it and is started again. What only the user has must survive, what the new
 * version no longer has must go, and the next start must find the new build ready.
 */
import { execFileSync } from 'node:child_process';
import {
  cpSync,
  existsSync,
  mkdirSync,
  mkdtempSync,
  readdirSync,
  readFileSync,
  rmSync,
  writeFileSync,
} from 'node:fs';
import { join, relative } from 'node:path';
import { expect, onTestFinished, test } from 'vitest';
import { velmoStarten } from '../treiber/velmo.ts';
import { zipSchreiben } from '../zip.ts';

const WURZEL = join(import.meta.dirname, '..', '..');
/**
 * Left out of both the copy and the zip, but only at the top level. Node looks for packages in the
 * parent folders too, so the copy gets by without `node_modules`.
 */
const FREMD = ['.git', '.velmo', 'dist', 'node_modules'];

/** The program's files by their paths, as a zip holds them. */
function quellen(): Record<string, Buffer> {
  const dateien = readdirSync(WURZEL, { withFileTypes: true })
    .filter(({ name }) => !FREMD.includes(name))
    .flatMap((eintrag) => {
      const pfad = join(WURZEL, eintrag.name);
      if (!eintrag.isDirectory()) return [pfad];
      return readdirSync(pfad, { recursive: true, withFileTypes: true }).flatMap((datei) =>
        datei.isFile() ? [join(datei.parentPath, datei.name)] : [],
      );
    });
  // The keys are relative to the root, such as `src/editor.html`; the test changes and deletes
  // entries by them.
  return Object.fromEntries(dateien.map((pfad) => [relative(WURZEL, pfad), readFileSync(pfad)]));
}

test('a newer version among the downloads takes the place of the source folder, and starts', async () => {
  // Inside the project, so that the copy finds its packages.
  mkdirSync(join(WURZEL, '.velmo'), { recursive: true });
  const ablage = mkdtempSync(join(WURZEL, '.velmo', 'quellupdate-'));
  // Registered before anything is copied, so the folder goes even if a later step fails. The
  // retries help when a file is still held for a moment.
  onTestFinished(() => rmSync(ablage, { recursive: true, force: true, maxRetries: 5 }));
  const kopie = join(ablage, 'velmo');
  for (const name of readdirSync(WURZEL))
    if (!FREMD.includes(name)) cpSync(join(WURZEL, name), join(kopie, name), { recursive: true });
  // Neither this folder nor the notes are in the zip, so both show whether the update spares what
  // it doesn't know.
  mkdirSync(join(kopie, '.git'));
  writeFileSync(join(kopie, '.git', 'HEAD'), 'ref: refs/heads/main\n');
  writeFileSync(join(kopie, 'Notizen.txt'), 'meine');
  /** Builds what there is to build, as a start does; gives the names of all builds. */
  const bauen = () => {
    execFileSync(process.execPath, [join('skripte', 'vorbereiten.mjs')], { cwd: kopie });
    return readdirSync(join(kopie, 'dist'));
  };
  const starten = (bau: string) => velmoStarten({ host: join(kopie, 'dist', bau, 'host', 'main.js') });

  // `dist` isn't copied, so the build found here comes from this very call.
  const [alt = ''] = bauen();
  const velmo = await starten(alt);
  onTestFinished(velmo.beenden);
  const neu = quellen();
  neu['package.json'] = Buffer.from(
    `${neu['package.json']}`.replace(/"version": "[^"]+"/, '"version": "99.1.0"'),
  );
  // The mark in the page tells at the end which version is running.
  neu['src/editor.html'] = Buffer.from(
    `${neu['src/editor.html']}`.replace('<head>', '<head><meta name="neue-fassung">'),
  );
  // The copy still has this file, so the update has to delete it and not just write over what is
  // there.
  delete neu['docs/ARCHITECTURE.md'];
  zipSchreiben(
    join(velmo.ordner, 'Downloads', 'velmo-v99.1.zip'),
    Object.fromEntries(Object.entries(neu).map(([pfad, inhalt]) => [`velmo/${pfad}`, inhalt])),
  );

  const { seite } = velmo;
  await seite.keyboard.press('Control+u');
  await seite.getByText('velmo-v99.1.zip').waitFor();
  const einspielen = seite.getByRole('button', { name: 'Update einspielen' });
  // Any web page can lay such a file there.
  velmo.dialog.antworten('melden', 1);
  // With the answer 1 nothing may change; with 0 the same button installs the update.
  await einspielen.click();
  await seite.getByText('An Velmo wurde nichts geändert.').waitFor();
  velmo.dialog.antworten('melden', 0);
  await einspielen.click();
  // Waits for either outcome, so that a failure shows its text at once and not as a timeout.
  const ende = seite.getByText(/Update eingespielt|nicht geklappt/);
  await ende.waitFor();
  expect(await seite.getByRole('dialog').textContent()).toContain('Update eingespielt');

  expect(readFileSync(join(kopie, '.git', 'HEAD'), 'utf8')).toBe('ref: refs/heads/main\n');
  expect(readFileSync(join(kopie, 'Notizen.txt'), 'utf8')).toBe('meine');
  expect(existsSync(join(kopie, 'docs', 'ARCHITECTURE.md'))).toBe(false);

  // The wait begins before the click, or the window could close unnoticed.
  const zu = seite.waitForEvent('close');
  await seite.getByRole('button', { name: 'Jetzt neu starten' }).click();
  await zu;
  // The builds are listed before `bauen` runs again. If the lists are equal, the update had
  // already built everything and the next start has nothing left to do.
  const bauten = readdirSync(join(kopie, 'dist'));
  expect(bauen()).toEqual(bauten);
  const danach = await starten(bauten.find((name) => name !== alt)!);
  onTestFinished(danach.beenden);
  // A meta element is never visible, so being attached has to do.
  await danach.seite.locator('meta[name=neue-fassung]').waitFor({ state: 'attached' });
});
