import { readFile } from 'node:fs/promises';
import { join } from 'node:path';
import { browserFinden } from './browser/finden.ts';
import { Browserschale } from './browserschale.ts';
import { dateidialoge } from './dialoge/dateidialoge.ts';
import { probedialoge } from './dialoge/probe.ts';
import type { Schale, Schalenstart } from './schale.ts';
import { serverStarten } from './server/server.ts';
import { benutzerordner } from './system/ordner.ts';
import { Anzeige } from './x11/anzeige.ts';

/**
 * Starts the desktop around the program.
 * When the program runs already, that one shows its window and this process ends.
 */
export async function schaleStarten(start: Schalenstart): Promise<Schale> {
  const probe = process.env.VELMO_PROBE !== undefined;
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

  schale = new Browserschale({
    ordner,
    server,
    dienst: start.dienst,
    bruecke: await readFile(join(start.seiten, 'bruecke.js'), 'utf8'),
    anzeige: process.env.DISPLAY && !probe ? await Anzeige.verbinden().catch(() => null) : null,
    ...(probe ? probedialoge() : { dialoge: dateidialoge() }),
    browser: {
      programm: browserFinden(await start.browser?.(ordner)),
      profil: join(ordner.daten, 'browser'),
      kopflos: probe,
      fernsteuerbar: probe,
    },
  });
  await schale.bereitmachen();
  if (probe) {
    // Also a driver that was killed leaves no program behind.
    process.on('disconnect', () => void schale?.beenden());
    process.send?.({ profil: join(ordner.daten, 'browser') });
  }
  return schale;
}
