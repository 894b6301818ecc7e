/*
 * Turns one frame of a clip's file into pixels, with crop, grade and look applied in that order.
 * Only the fetching of the picture is awaited; all that follows runs in one go, so overlapping
 * calls can share the canvas behind `stift`. The pixels are copied out before the next call can
 * resize it.
 */
import { ausschnittBei } from '../../lib/bild/zuschnitt.ts';
import { KACHELBILD } from '../../lib/effekte/filterschritte.ts';
import { schnellFarbFilter } from '../../lib/effekte/looks.ts';
import { farbwegBei } from '../../lib/farbe/korrektur.ts';
import { farbenRechnen } from '../../lib/farbe/prozessor.ts';
import { gezeigterLook, type Reglerstand } from '../../lib/looks/einfachlook.ts';
import type { Clip, Medium } from '../../lib/projekt/typen.ts';
import type { Sekunden } from '../../lib/sekunden.ts';
import { quelleZuClipZeit } from '../../lib/tempo/zeiten.ts';
import { dateibild } from '../medien/dateibild.ts';

const stift = new OffscreenCanvas(1, 1).getContext('2d', { willReadFrequently: true })!;

/**
 * A picture of a clip at a second of its file as the user sees it: in the colours of the project, cropped, and after
 * the given grade and look. Null when the file has none there.
 */
export async function gesehenesBild(
  clip: Clip,
  medium: Medium,
  sekunde: Sekunden<'datei'>,
  hoehe: number,
  grade: Pick<Clip, 'grade' | 'gradeKnoten' | 'farbKf'> = {},
  look: Reglerstand = {},
): Promise<ImageData | null> {
  const bild = await dateibild(medium, sekunde, hoehe);
  if (!bild) return null;
  // Crop and grade can change along the clip, so they are read at its own time, not the file's.
  const u = quelleZuClipZeit(clip, sekunde);
  const masse = { b: bild.naturalWidth, h: bild.naturalHeight };
  const { x, y, b, h } = ausschnittBei(clip, u, masse);
  // The crop comes in fractions: half of 641 pixels gives 320.5, so 321. At least one pixel stays,
  // as `getImageData` throws on an empty area.
  const mass = {
    width: Math.max(1, Math.round(b * masse.b)),
    height: Math.max(1, Math.round(h * masse.h)),
  };
  Object.assign(stift.canvas, mass);
  const teil = [x * masse.b, y * masse.h, b * masse.b, h * masse.h] as const;
  stift.drawImage(bild, ...teil, 0, 0, mass.width, mass.height);
  const bilddaten = stift.getImageData(0, 0, mass.width, mass.height);
  farbenRechnen(bilddaten.data, mass.width, mass.height, {
    ...farbwegBei(medium.farbe, grade, u),
    zeit: u,
    chroma: null,
  });
  const filter = schnellFarbFilter({ farbe: gezeigterLook(look) }, KACHELBILD);
  if (filter === 'none') return bilddaten;
  const fertig = new OffscreenCanvas(mass.width, mass.height).getContext('2d')!;
  // `putImageData` ignores filters, so the graded pixels go back to the first canvas and are drawn
  // from there through the filter.
  stift.putImageData(bilddaten, 0, 0);
  fertig.filter = filter;
  fertig.drawImage(stift.canvas, 0, 0);
  return fertig.getImageData(0, 0, mass.width, mass.height);
}
