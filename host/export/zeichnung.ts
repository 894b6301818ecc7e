import { statSync } from 'node:fs';
import type { Zeichnung } from '../../src/lib/export/nutzlast.ts';
import { zeichenbeginn } from '../../src/lib/export/zeichenbeginn.ts';
import type { Auftritt } from './auftritt.ts';
import type { Filmlauf } from './lauf.ts';
import { type Bilderstrom, imTakt } from './takt.ts';

/**
 * Whether two frames and all between them show one picture: those that look the same are names of one file. Reading it for
 * each frame would take longer than laying it over the film.
 */
function dasselbe(...pfade: [string, string]): boolean {
  const [a, b] = pfade.map((pfad) => statSync(pfad, { bigint: true, throwIfNoEntry: false }));
  return a !== undefined && a.ino > 0n && a.nlink > 1n && a.ino === b?.ino;
}

/** What the page has drawn for a clip, for the frames in which it shows. */
export function gezeichnet(lauf: Filmlauf, auftritt: Auftritt, { datei, fps }: Zeichnung): Bilderstrom {
  const oeffnen = (...argumente: string[]) =>
    lauf.graph.anteil(lauf.eingabe(['-threads', '1', ...argumente], 'v:0'));
  if (!fps) return { marke: oeffnen('-i', lauf.beilage(datei)), einzeln: true };
  const { clip, von, bis, steht } = auftritt;
  const beginn = clip.start + zeichenbeginn(clip, fps);
  // One frame earlier, so that rounding finds the right one.
  const erster = Math.max(0, Math.floor(((steht ?? lauf.zeit(von)) - beginn) * fps) - 1);
  const bild = (nummer: number) => lauf.beilage(datei, `${String(nummer).padStart(5, '0')}.png`);
  const letzter = Math.round((lauf.zeit(bis - 1) - beginn) * fps);
  if (steht === undefined && dasselbe(bild(erster), bild(letzter)))
    return { marke: oeffnen('-i', bild(erster)), einzeln: true };
  const ab = erster / fps;
  const folge = ['-f', 'image2', '-framerate', String(fps), '-start_number', String(erster)];
  const spur = oeffnen(...folge, '-i', lauf.beilage(datei, '%05d.png'));
  return imTakt(lauf, auftritt, spur, [[ab, beginn + ab]], ab);
}
