import { readFile } from 'node:fs/promises';
import { homedir } from 'node:os';
import { join } from 'node:path';
import { browserFinden } from './browser/finden.ts';
import { Browserschale, FASSUNG } from './browserschale.ts';
import { probedialoge } from './dialoge/probe.ts';
import { systemdialoge } from './dialoge/systemdialoge.ts';
import type { Schale, Schalenstart } from './schale.ts';
import { serverStarten } from './server/server.ts';
import { benutzerordner } from './system/ordner.ts';
import { Anzeige } from './x11/anzeige.ts';

const SIGNALE = ['SIGINT', 'SIGTERM', 'SIGHUP'] as const;
const IN_PROBE = process.env.VELMO_PROBE !== undefined;

/** What can be done when the shell doesn't start: its folders are known, and the system shows a message. */
export function ohneSchale(): Pick<Schale, 'fassung' | 'ordner' | 'melden'> {
  const { dialoge } = IN_PROBE ? probedialoge() : { dialoge: systemdialoge() };
  return { fassung: FASSUNG, ordner: benutzerordner(), melden: (meldung) => dialoge.melden(meldung) };
}

/** The X server, where the windows come to one. */
async function anzeige(): Promise<Anzeige | null> {
  if (process.platform !== 'linux' || !process.env.DISPLAY || IN_PROBE) return null;
  try {
    return await Anzeige.verbinden();
  } catch (fehler) {
    if (!process.env.WAYLAND_DISPLAY) throw fehler;
    // Its layer for X11 isn't there, and the browser must not look for it.
    delete process.env.DISPLAY;
    return null;
  }
}

/** Folder of the pages' storage. Ubuntu's Chromium is a snap, and the user's hidden folders are closed to it. */
function browserprofil(programm: string, daten: string): string {
  const snap = /^\/snap\/bin\/([\w-]+)$/.exec(programm)?.[1];
  return snap ? join(homedir(), 'snap', snap, 'common', 'Velmo') : join(daten, 'browser');
}

/**
 * Starts the desktop around the program.
 * When the program runs already, that one shows its window and this process ends.
 */
export async function schaleStarten(start: Schalenstart): Promise<Schale> {
  const ordner = benutzerordner();
  let schale: Browserschale | null = null;
  const server = await serverStarten({
    seiten: start.seiten,
    entwicklung: start.entwicklung,
    daten: ordner.daten,
    aufSocket: (kennung, socket, fracht) => schale?.verbinden(kennung, socket, fracht),
    aufZweitenStart: start.aufZweitenStart,
  });
  if (!server) process.exit(0);

  // The caller ends the program in order once it has a shell; until then a signal must still take the browser along.
  const gehen = () => process.exit(1);
  for (const zeichen of SIGNALE) process.once(zeichen, gehen);
  try {
    const programm = browserFinden(await start.browser?.(ordner));
    const profil = browserprofil(programm, ordner.daten);
    schale = new Browserschale({
      ordner,
      server,
      dienst: start.dienst,
      bruecke: await readFile(join(start.seiten, 'bruecke.js'), 'utf8'),
      anzeige: await anzeige(),
      ...(IN_PROBE ? probedialoge() : { dialoge: systemdialoge() }),
      browser: {
        programm,
        profil,
        kopflos: IN_PROBE,
        fernsteuerbar: IN_PROBE,
      },
    });
    await schale.bereitmachen();
    if (IN_PROBE) {
      // Also a driver that was killed leaves no program behind.
      process.on('disconnect', () => void schale?.beenden());
      process.send?.({ profil });
    }
    return schale;
  } catch (fehler) {
    // The next start must not find this one still running.
    server.schliessen();
    throw fehler;
  } finally {
    for (const zeichen of SIGNALE) process.off(zeichen, gehen);
  }
}
