import { readdir, stat } from 'node:fs/promises';
import { join } from 'node:path';
import type { Linkart, Linkschritt } from '../../../src/lib/link/typen.ts';
import { resteEntfernen, wegraeumen, werkordner } from '../../ablage/reste.ts';
import { freierPlatz } from '../../dateien/freierplatz.ts';
import { ordnerAnlegen } from '../../dateien/nachsehen.ts';
import { BLEIBT_FREI, solangePlatzIst } from '../../dateien/platzwache.ts';
import { FORTSCHRITT_VORLAGE, fortschrittLesen } from './fortschritt.ts';
import { Linkfehler } from './linkfehler.ts';
import { type Ladeprogramm, seitenlauf } from './seitenlauf.ts';

/** Hidden, so that no library finds what isn't whole. */
const WERKORDNER = '.velmolink-';
const MELDEN_MS = 100;
const MIB = 1024 ** 2;

const FORMAT: Record<Linkart, readonly string[]> = {
  video: [
    ...['-f', 'bv*[ext=mp4][vcodec^=avc1]+ba[ext=m4a]/bv*+ba/best'],
    ...['--merge-output-format', 'mp4'],
  ],
  audio: ['-f', 'bestaudio/best', '-x', '--audio-format', 'mp3', '--audio-quality', '0'],
};

/** Removes what downloads of a killed program have left in a folder. */
export const halbeLadungenEntfernen = (ordner: string): Promise<void> =>
  resteEntfernen(ordner, (name) => name.startsWith(WERKORDNER));

/** Does some work in a folder that lies beside the later file, on the same drive, and goes in any case. */
export async function imWerkordner<T>(ordner: string, tun: (werk: string) => Promise<T>): Promise<T> {
  await ordnerAnlegen(ordner);
  await halbeLadungenEntfernen(ordner);
  const werk = await werkordner(ordner, WERKORDNER);
  try {
    return await tun(werk);
  } finally {
    await wegraeumen(werk);
  }
}

/** Fails when a film of this length won't fit on the drive. */
export async function platzPruefen(ordner: string, dauer: number): Promise<void> {
  const frei = await freierPlatz(ordner);
  const geschaetzt = Math.max(16, dauer || 60) * MIB;
  if (frei < geschaetzt * 1.5)
    throw new Linkfehler(
      'platte',
      `Auf der Platte ist wenig Platz: etwa ${Math.round(frei / MIB)} MB frei, gebraucht werden vermutlich ${Math.round(geschaetzt / MIB)} MB.`,
    );
}

/** Downloads what lies behind a checked address into a folder and gives the file. */
export async function laden(
  programm: Ladeprogramm,
  { url, art, titel }: { url: string; art: Linkart; titel: string },
  werk: string,
  melde: (schritt: Linkschritt) => void,
  signal: AbortSignal,
): Promise<string> {
  let gemeldet = Number.NEGATIVE_INFINITY;
  const onZeile = (zeile: string) => {
    const stand = fortschrittLesen(zeile);
    if (stand) {
      if (performance.now() - gemeldet < MELDEN_MS) return;
      gemeldet = performance.now();
      melde({ stand: 'laden', titel, ...stand });
    } else if (/\[merger\]|merging formats/i.test(zeile))
      melde({ stand: 'fuegen', titel, text: 'Bild und Ton zusammensetzen …' });
    else if (/\[extractaudio\]/i.test(zeile))
      melde({ stand: 'fuegen', titel, text: 'Ton nach MP3 umwandeln …' });
  };
  melde({ stand: 'laden', titel, anteil: 0 });
  const argumente = [
    ...['--playlist-items', '1', '--newline', '--progress-template', FORTSCHRITT_VORLAGE, ...FORMAT[art]],
    // The folder's own name stays out of the template, where a "%" would mean something.
    ...['--retries', '3', '--fragment-retries', '5', '-o', 'roh.%(ext)s'],
  ];
  // Some films never end, and saving needs room meanwhile.
  await solangePlatzIst(
    werk,
    signal,
    (ende) => seitenlauf(programm, url, argumente, { signal: ende, onZeile, cwd: werk }),
    Math.min(BLEIBT_FREI, (await freierPlatz(werk)) / 3),
  );

  const eintraege = await readdir(werk, { withFileTypes: true });
  const dateien = await Promise.all(
    eintraege
      .filter((eintrag) => eintrag.isFile())
      .map(async ({ name }) => ({ pfad: join(werk, name), bytes: (await stat(join(werk, name))).size })),
  );
  const groesste = dateien.sort((a, b) => b.bytes - a.bytes)[0];
  if (!groesste) throw new Error('Es ist keine Datei entstanden.');
  return groesste.pfad;
}
