import type { Zeichnung } from '../../src/lib/export/nutzlast.ts';
import { zeichenbeginn } from '../../src/lib/export/zeichenbeginn.ts';
import type { Auftritt } from './auftritt.ts';
import type { Filmlauf } from './lauf.ts';
import { type Bilderstrom, imTakt } from './takt.ts';

/** What the page has drawn for a clip, for the frames in which it shows. */
export function gezeichnet(lauf: Filmlauf, auftritt: Auftritt, { datei, fps }: Zeichnung): Bilderstrom {
  const oeffnen = (...argumente: string[]) =>
    lauf.graph.anteil(lauf.eingabe(['-threads', '1', ...argumente], 'v:0'));
  if (!fps) return { marke: oeffnen('-i', lauf.beilage(datei)), einzeln: true };
  const { clip, von, steht } = auftritt;
  const beginn = clip.start + zeichenbeginn(clip, fps);
  // One frame earlier, so that rounding finds the right one.
  const erster = Math.max(0, Math.floor(((steht ?? lauf.zeit(von)) - beginn) * fps) - 1);
  const ab = erster / fps;
  const folge = ['-f', 'image2', '-framerate', String(fps), '-start_number', String(erster)];
  const spur = oeffnen(...folge, '-i', lauf.beilage(datei, '%05d.png'));
  return imTakt(lauf, auftritt, spur, [[ab, beginn + ab]], ab);
}
