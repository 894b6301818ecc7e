import type { Einstellungswerte } from '../einstellungen/typen.ts';
import type { Pixelmass } from './zelle.ts';

type Vorschauqualitaet = Einstellungswerte['vorschauQualitaet'];

/** Most pixels of the monitor for one of the project's frame, across. */
const PIXEL_HOECHSTENS: Record<Vorschauqualitaet, number> = { viertel: 0.5, halb: 1, voll: 2 };

const SCHMALSTER = 320;
/** A denser screen shows nobody more. */
const DICHTE_HOECHSTENS = 3;

/**
 * Size in pixels at which the monitor draws a frame: as it is shown on the screen, and no finer than the preview's
 * quality asks for. `gezeigt` is its width on the page, `dichte` the screen's pixels for one of the page.
 */
export function monitormass(
  rahmen: Pixelmass,
  gezeigt: number,
  dichte: number,
  qualitaet: Vorschauqualitaet,
): Pixelmass {
  const hoechstens = PIXEL_HOECHSTENS[qualitaet] * rahmen.b;
  const auf = Math.round(gezeigt * Math.min(DICHTE_HOECHSTENS, dichte || 1));
  const b = gezeigt < 2 ? Math.min(SCHMALSTER, rahmen.b) : Math.max(SCHMALSTER, Math.min(hoechstens, auf));
  return { b: Math.round(b), h: Math.max(2, Math.round((rahmen.h / rahmen.b) * b)) };
}
