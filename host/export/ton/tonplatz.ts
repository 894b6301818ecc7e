import { dirname } from 'node:path';
import { groesseText } from '../../../src/lib/medien/text.ts';
import { freierPlatz } from '../../dateien/freierplatz.ts';
import { aufteilen, type Tonstueck } from './mischung.ts';

/** Bytes that a sample of both channels takes at least on its way to the mix: packed in a group, or raw at a tempo. */
const GEPACKT = 2;
const ROH = 8;

const laenge = (stuecke: readonly Tonstueck[]) => stuecke.reduce((summe, stueck) => summe + stueck.laenge, 0);

/** Bytes that the sound of a film needs at least beside the film, while it is mixed. */
export function tonplatz(stuecke: readonly Tonstueck[]): number {
  const { einzeln, gruppen } = aufteilen(stuecke);
  const imTempo = einzeln.filter(({ eigene }) => eigene?.bereiten);
  // Silence packs to nearly nothing, and what sounds together becomes one.
  const gepackt = gruppen.map((gruppe) => Math.min(gruppe.bereich.laenge, laenge(gruppe.stuecke)));
  return GEPACKT * gepackt.reduce((summe, eine) => summe + eine, 0) + ROH * laenge(imTempo);
}

/** Fails at the start of an export whose sound alone wouldn't find room, and not after an hour. */
export async function tonplatzPruefen(stuecke: readonly Tonstueck[], datei: string): Promise<void> {
  const [gebraucht, frei] = [tonplatz(stuecke), await freierPlatz(dirname(datei))];
  if (gebraucht > frei)
    throw new Error(
      `Auf dem Laufwerk sind nur ${groesseText(frei)} frei. Allein der Ton dieses Films braucht beim Exportieren mindestens ${groesseText(gebraucht)}. Räum dort auf oder wähle einen anderen Speicherort.`,
    );
}
