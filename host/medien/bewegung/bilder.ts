import { aufMillisekunden } from '../../../src/lib/medien/zeit.ts';
import { schluessel } from '../cache.ts';
import { plane } from '../planer.ts';
import { BEWEGUNG_FPS, bewegungFps, RASTER } from './abtastung.ts';
import { type Bewegungsbilder, bewegungsspeicher } from './speicher.ts';
import { bewegungStrom } from './strom.ts';

/**
 * Difference pictures of a range, decoded once and then kept. A `von` of 0 is the start of the file and
 * a `bis` not above `von` its end. Never await this inside a `gross` job: it plans one itself.
 */
export async function bewegungBilder(
  datei: string,
  von: number,
  bis: number,
  gb: number = RASTER.gb,
  gh: number = RASTER.gh,
  wunsch: number = BEWEGUNG_FPS,
): Promise<Bewegungsbilder> {
  const ab = Math.max(0, aufMillisekunden(von));
  const ende = aufMillisekunden(bis);
  const fps = bewegungFps(ab, ende, wunsch);
  const name = await schluessel(datei, [ab, ende, fps, gb, gh].join('|'));
  const gemessen = bewegungsspeicher.holen(name);
  if (gemessen) return gemessen;
  return plane('gross', `bewegung:${name}`, async () => {
    const bilder = await bewegungStrom(datei, ab, ende, gb, gh, fps);
    const neu = { bilder, gb, gh, fps };
    bewegungsspeicher.legen(name, neu);
    return neu;
  });
}
