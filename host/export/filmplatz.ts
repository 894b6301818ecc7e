import { dirname } from 'node:path';
import { filmgroesse } from '../../src/lib/export/filmgroesse.ts';
import type { Exportausgabe } from '../../src/lib/export/nutzlast.ts';
import { groesseText } from '../../src/lib/medien/text.ts';
import { systemfehler } from '../ablage/fehlertext.ts';
import { freierPlatz, groessePruefen } from '../dateien/freierplatz.ts';

/** Whether a film finds room: said as soon as it is sure, and not after hours. */

/** Before any work is done, where the size of the film is known by then. */
export async function platzVorher(output: Exportausgabe, dauer: number): Promise<void> {
  const ordner = dirname(output.path);
  const groesse = filmgroesse(output, dauer) ?? 0;
  await groessePruefen(ordner, groesse);
  const frei = await freierPlatz(ordner);
  if (groesse > frei)
    throw new Error(
      `Der Film wird etwa ${groesseText(groesse)} groß, auf dem Laufwerk sind nur ${groesseText(frei)} frei. Räum dort auf, wähle einen anderen Speicherort oder weniger Mbit/s.`,
    );
}

/** After each part, by the sizes of all so far: while they are joined, each lies there once more until it has been read. */
export async function platzPruefen(ordner: string, groessen: readonly number[]): Promise<void> {
  await groessePruefen(
    ordner,
    groessen.reduce((summe, groesse) => summe + groesse, 0),
  );
  if ((await freierPlatz(ordner)) < Math.max(...groessen)) throw systemfehler('ENOSPC');
}
