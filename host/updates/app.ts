import { existsSync } from 'node:fs';
import { chmod, mkdtemp, readdir, rm } from 'node:fs/promises';
import { join } from 'node:path';
import { umbenennen as geduldigUmbenennen } from '../../skripte/umbenennen.mjs';
import type { Einspiellauf } from '../../src/lib/updates/typen.ts';
import { fehlertext } from '../ablage/fehlertext.ts';
import type { Schale } from '../schale/schale.ts';
import { entpacke } from './entpacken.ts';
import { signaturPruefen } from './signatur.ts';
import { versuche } from './werkzeug.ts';

/** How many folders deep an application may lie in its zip. */
const TIEFE = 2;

/** Exchanges the running application on macOS. The new one lies complete beside the old one before that moves. */
export async function appEinspielen(
  zip: string,
  app: string | null,
  schale: Pick<Schale, 'ordner' | 'inPapierkorb'>,
  { melde, signal }: Einspiellauf,
  umbenennen = geduldigUmbenennen,
): Promise<void> {
  if (!app)
    throw new Error(
      'Velmo läuft nicht als App, die sich ersetzen lässt. Leg die neue Fassung selbst in den Ordner „Programme“.',
    );
  const arbeit = await mkdtemp(join(schale.ordner.temp, 'velmo_update_'));
  const [neu, alt] = [`${app}.neu`, `${app}.alt`];
  try {
    melde('Update wird entpackt…', 20);
    await entpacke(zip, join(arbeit, 'entpackt'), signal);
    const gefunden = await findeApp(join(arbeit, 'entpackt'));
    if (!gefunden) throw new Error('In dieser ZIP steckt keine Velmo.app.');
    await signaturPruefen(app, gefunden, signal);
    await medienwerkzeugeErlauben(gefunden);

    melde('Neue Fassung wird eingesetzt…', 55);
    await einsetzen(gefunden, neu, signal);

    melde('Alte Fassung wird beiseitegelegt…', 75);
    signal.throwIfAborted();
    await tauschen(app, neu, alt, umbenennen);
  } finally {
    await rm(neu, { recursive: true, force: true }).catch(() => {});
    await rm(arbeit, { recursive: true, force: true }).catch(() => {});
  }
  await schale.inPapierkorb(alt).catch(() => rm(alt, { recursive: true, force: true }).catch(() => {}));
  melde('Fertig — Velmo startet gleich neu.', 100);
}

async function einsetzen(gefunden: string, neu: string, signal: AbortSignal): Promise<void> {
  try {
    await rm(neu, { recursive: true, force: true });
    await versuche('ditto', [gefunden, neu], { signal });
  } catch (fehler) {
    signal.throwIfAborted();
    throw new Error(
      `Die neue Fassung konnte nicht in den Programme-Ordner gelegt werden. ${fehlertext(fehler)}`,
      { cause: fehler },
    );
  }
  // Else macOS would ask about a program from the internet at its start.
  await versuche('xattr', ['-dr', 'com.apple.quarantine', neu], { signal }).catch(() => {});
}

async function tauschen(
  app: string,
  neu: string,
  alt: string,
  umbenennen: typeof geduldigUmbenennen,
): Promise<void> {
  try {
    await rm(alt, { recursive: true, force: true });
    await umbenennen(app, alt);
    await umbenennen(neu, app).catch(async (fehler) => {
      await geduldigUmbenennen(alt, app);
      throw fehler;
    });
  } catch (fehler) {
    throw new Error(`Die alte Fassung ließ sich nicht ersetzen: ${fehlertext(fehler)}`, { cause: fehler });
  }
}

/** The program's application in a folder. */
export async function findeApp(ordner: string, tiefe = TIEFE): Promise<string | null> {
  for (const eintrag of await readdir(ordner, { withFileTypes: true })) {
    if (!eintrag.isDirectory()) continue;
    const pfad = join(ordner, eintrag.name);
    if (/velmo.*\.app$/i.test(eintrag.name)) return pfad;
    const darin = tiefe > 0 && !eintrag.name.endsWith('.app') ? await findeApp(pfad, tiefe - 1) : null;
    if (darin) return darin;
  }
  return null;
}

/** Some zips lose the right to run, and without it no film can be read. */
async function medienwerkzeugeErlauben(app: string): Promise<void> {
  const mittel = join(app, 'Contents', 'Resources');
  if (!existsSync(mittel)) return;
  for (const name of await readdir(mittel))
    if (/^ff(mpeg|probe)/.test(name)) await chmod(join(mittel, name), 0o755).catch(() => {});
}
