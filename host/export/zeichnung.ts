import type { Zeichnung } from '../../src/lib/export/nutzlast.ts';
import type { Auftritt } from './auftritt.ts';
import type { Filmlauf } from './lauf.ts';
import { type Bilderstrom, imTakt } from './takt.ts';

/** What the page has drawn for a clip, for the frames in which it shows. */
export function gezeichnet(lauf: Filmlauf, auftritt: Auftritt, { datei, fps }: Zeichnung): Bilderstrom {
  if (!fps) return { marke: lauf.eingabe(['-i', lauf.beilage(datei)], 'v:0'), einzeln: true };
  const { clip, von, bis, steht } = auftritt;
  const eigenzeit = (zeit: number) => zeit - clip.start;
  // One frame more on either side, so that rounding finds the right one.
  const erster = Math.max(0, Math.floor(eigenzeit(steht ?? lauf.zeit(von)) * fps) - 1);
  const [ab, ende] = [erster / fps, eigenzeit(steht ?? lauf.zeit(bis)) + 2 / fps];
  const folge = ['-f', 'image2', '-framerate', String(fps), '-start_number', String(erster)];
  const dauer = ['-t', String(ende - ab)];
  const spur = lauf.eingabe([...folge, ...dauer, '-i', lauf.beilage(datei, '%05d.png')], 'v:0');
  const uhr = [ab, ende].map((t) => [t, clip.start + t] as const);
  return imTakt(lauf, auftritt, spur, uhr, ab);
}
