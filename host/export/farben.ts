import { wuerfelTextAus } from '../../src/lib/farbe/cubetext.ts';
import { korrekturBei, stufeWirkt } from '../../src/lib/farbe/korrektur.ts';
import type { Clip } from '../../src/lib/projekt/typen.ts';
import type { Lauf } from './lauf.ts';

/** Filters for a picture in `gbrap` that give it the grade of its clip, from the cubes that the monitor has. */
export function gradeFilter(lauf: Lauf, clip: Clip): string[] {
  return korrekturBei(clip, 0)
    .filter(stufeWirkt)
    .flatMap(({ innen }) =>
      innen ? [`lut3d=file=${lauf.datei(wuerfelTextAus(innen), 'cube')}:interp=trilinear`] : [],
    );
}
