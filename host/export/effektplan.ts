import type { Bildlage } from '../../src/lib/bild/lage.ts';
import type { Pixelmass } from '../../src/lib/bild/zelle.ts';
import { alsAnteil, innerhalb, umschliessend } from '../../src/lib/bild/zuschnitt.ts';
import { vfxBlickfeld, vfxUeberallGleich, vfxWerteBei } from '../../src/lib/effekte/vfxkette.ts';
import type { Clip, Rechteck } from '../../src/lib/projekt/typen.ts';
import { zuschneiden } from './zuschnitt.ts';

/** How effects get a clip's picture. */
export interface Effektplan {
  /** Where it lies and what of its source is read. */
  lagen: readonly Bildlage[];
  /** Size of what is read. */
  mass: Pixelmass;
  /** Size that the whole picture has with it, and where it lies there. */
  ganz: Pixelmass;
  ort: Pick<Rechteck, 'x' | 'y'>;
  /** Filters that then leave what the clip shows, as large as it is needed. */
  danach: string[];
}

/**
 * The way of a picture that gets its effects before its crop: as large as it shows, but no larger than it is. Those that
 * do the same everywhere only get what shows and what they look at around it.
 */
export function vorDemSchnitt(
  clip: Clip,
  lagen: readonly Bildlage[],
  quelle: Pixelmass,
  ziel: Pixelmass,
): Effektplan {
  const { b, h } = lagen[0]!.ausschnitt;
  const [kx, ky] = [Math.min(1, ziel.b / (b * quelle.b)), Math.min(1, ziel.h / (h * quelle.h))];
  const teil = vfxUeberallGleich(clip)
    ? umschliessend(
        lagen.map(({ ausschnitt }) => vfxBlickfeld(vfxWerteBei(clip, 0), ausschnitt, quelle.b / quelle.h)),
        quelle,
      )
    : { x: 0, y: 0, ...quelle };
  const mass = { b: Math.round(kx * teil.b), h: Math.round(ky * teil.h) };
  const anteil = alsAnteil(teil, quelle);
  const imTeil = lagen.map((lage) => ({ ...lage, ausschnitt: innerhalb(lage.ausschnitt, anteil) }));
  const schnitt = zuschneiden(imTeil, mass);
  const passt = schnitt.length === 0 && mass.b === ziel.b && mass.h === ziel.h;
  return {
    lagen: lagen.map((lage) => ({ ...lage, ausschnitt: anteil })),
    mass,
    ganz: { b: kx * quelle.b, h: ky * quelle.h },
    ort: { x: kx * teil.x, y: ky * teil.y },
    danach: passt ? [] : [...schnitt, `scale=${ziel.b}:${ziel.h}`, 'format=gbrap'],
  };
}
