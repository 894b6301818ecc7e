import type { Aktenbericht } from '../../../src/lib/medien/typen.ts';
import type { Analyseakte } from './akte.ts';

/** Mean change of the grey values, 0..255, that counts as full motion. */
const VOLLE_BEWEGUNG = 32;

/** A record as a window gets it; the whole tone profile only on request, for it is long. */
export function akteBericht(akte: Analyseakte, mitProfil: boolean): Aktenbericht {
  const { datei, von, bis, lautheit, ton, pausen, bewegung, szenen } = akte;
  return {
    datei,
    von,
    bis,
    lautheit,
    ton: ton && ('fehler' in ton ? { punkte: 0 } : { schritt: ton.schritt, punkte: ton.rms.length }),
    tonProfil: mitProfil ? ton : null,
    pausen,
    bewegung: bewegung && {
      bilder: bewegung.staerken.length,
      fps: bewegung.fps,
      gb: bewegung.gb,
      gh: bewegung.gh,
    },
    szenen,
  };
}

/** How much moves over the range, 0..1: value i tells what changed up to (i + 1) / `fps` seconds from its start. */
export function bewegungsverlauf({ bewegung }: Analyseakte): { fps: number; werte: number[] } {
  if (!bewegung || bewegung.staerken.length === 0) return { fps: 0, werte: [] };
  return {
    fps: bewegung.fps,
    werte: bewegung.staerken.map((staerke) => Math.min(1, staerke / VOLLE_BEWEGUNG)),
  };
}
