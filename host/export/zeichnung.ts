import type { Zeichnung } from '../../src/lib/export/nutzlast.ts';
import type { Auftritt } from './auftritt.ts';
import type { Filmlauf } from './lauf.ts';
import { type Bilderstrom, imTakt } from './takt.ts';

/** What the page has drawn for a clip, for the frames in which it shows. */
export function gezeichnet(lauf: Filmlauf, auftritt: Auftritt, { datei, fps }: Zeichnung): Bilderstrom {
  if (!fps) return { marke: lauf.eingabe(['-i', lauf.beilage(datei)], 'v:0'), einzeln: true };
  const { clip, von, steht } = auftritt;
  // One frame earlier, so that rounding finds the right one.
  const erster = Math.max(0, Math.floor(((steht ?? lauf.zeit(von)) - clip.start) * fps) - 1);
  const ab = erster / fps;
  const folge = ['-f', 'image2', '-framerate', String(fps), '-start_number', String(erster)];
  const spur = lauf.eingabe([...folge, '-i', lauf.beilage(datei, '%05d.png')], 'v:0');
  return imTakt(lauf, auftritt, spur, [[ab, clip.start + ab]], ab);
}
