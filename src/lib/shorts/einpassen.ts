import type { Kachel, Projekteinstellungen } from '../projekt/typen.ts';
import { istHochkant, layoutVon, zonenFuerLayout, zonenSeite, zoneZuschneidbar } from './layouts.ts';
import type { Layoutkennung, Rahmenart, Rahmengroesse } from './typen.ts';
import { type Zone, zoneAnpassen } from './zone.ts';

/** What decides the shape of a layout's tiles. */
export interface Kachelform {
  layout: Layoutkennung;
  abstand: number;
  rahmenArt: Rahmenart;
  rahmen: Rahmengroesse;
}

/** Frame size of a short: that of its timeline once it is one. */
export const shortsZielGroesse = (
  settings: Pick<Projekteinstellungen, 'width' | 'height'>,
  gebaut: boolean,
  ziel: Rahmengroesse,
): Rahmengroesse =>
  gebaut || istHochkant({ settings })
    ? { b: settings.width, h: settings.height }
    : { b: ziel.b || 1080, h: ziel.h || 1920 };

/**
 * The tiles of a layout for a recording of this size. Below others a picture that shows whole is as high as it needs to
 * be: it lies right under them, and what it leaves of the frame stays free.
 */
export function layoutkacheln(
  { layout, abstand, rahmenArt, rahmen }: Kachelform,
  [quelleB, quelleH]: readonly [number, number],
): Kachel[] {
  return layoutVon(layout)
    .rahmen(abstand, rahmenArt)
    .map((kachel, i) => {
      if (i === 0 || zoneZuschneidbar(layout, i)) return kachel;
      const hoehe = (kachel.b * rahmen.b * quelleH) / (quelleB * Math.max(1, rahmen.h));
      return { ...kachel, h: Math.min(kachel.h, hoehe) };
    });
}

/** The aspect ratio in pixels of the tile that each zone of a layout fills. */
export function kachelSeiten({ layout, abstand, rahmenArt, rahmen }: Kachelform): number[] {
  const { zonen, rahmen: tilesFuer } = layoutVon(layout);
  const kacheln = tilesFuer(abstand, rahmenArt);
  return Array.from({ length: zonen }, (_, i) =>
    zonenSeite(kacheln[Math.min(i, kacheln.length - 1)]!, rahmen.b, rahmen.h),
  );
}

/** As many zones as the layout has, each with the shape of its tile. A zone that isn't cropped is the whole picture. */
export function zonenEinpassen(
  zonen: readonly Zone[],
  form: Kachelform,
  [quelleB, quelleH]: readonly [number, number],
): Zone[] {
  const seiten = kachelSeiten(form);
  const alle = [...zonen, ...zonenFuerLayout(form.layout).slice(zonen.length)];
  return seiten.map((seite, i) =>
    zoneZuschneidbar(form.layout, i)
      ? zoneAnpassen(alle[i]!, seite, quelleB, quelleH)
      : { ...alle[i]!, x: 0.5, y: 0.5, b: 1, h: 1 },
  );
}
