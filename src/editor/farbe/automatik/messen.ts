import { quellSignatur } from '../../../lib/clip/signatur.ts';
import {
  type Bildmessung,
  bildMessen,
  messungenMitteln,
  uneinigkeit,
} from '../../../lib/farbe/analyse/bildmessung.ts';
import { gezeigterLook, type Reglerstand } from '../../../lib/looks/einfachlook.ts';
import type { Clip, Medium } from '../../../lib/projekt/typen.ts';
import { gesehenesBild } from '../../wiedergabe/gesehen.ts';

/** Measures clips as the user sees them: in the colours of the project, cropped, and after the steps that are there. */

/** Height of the measured pictures in pixels. */
const MESS_HOEHE = 192;
/** Pictures of a clip that are measured. They stand at fixed places, so that a clip always measures the same. */
const MESS_STELLEN = 5;
/** Measurements that are kept. */
const MESS_CACHE_GRENZE = 60;

/** What a clip's pictures measure, together and one by one. */
export interface Clipmessung {
  masse: Bildmessung;
  proben: Bildmessung[];
  mehrereAufnahmen: boolean;
  /** Signature of the clip that was measured. */
  signatur: string;
}

/** The grade through which a clip is measured. */
type Davor = Pick<Clip, 'grade' | 'gradeKnoten' | 'farbKf'>;

/** Seconds of the file; a still has only one picture. */
function stellen({ in: von, out: bis }: Clip, { kind }: Medium): number[] {
  if (kind === 'image') return [von];
  if (bis <= von) return [von];
  return Array.from({ length: MESS_STELLEN }, (_, k) => von + ((bis - von) * (k + 0.5)) / MESS_STELLEN);
}

/** By clip and everything that its picture depends on, the one that was used last at the end. */
const messCache = new Map<string, Clipmessung>();

/** Measures a clip; null when none of its pictures can be read. Its filter and plain sliders count only as `look`. */
export async function clipMessen(
  clip: Clip,
  medium: Medium,
  davor: Davor = {},
  look: Reglerstand = {},
): Promise<Clipmessung | null> {
  const signatur = quellSignatur(clip);
  const { transfer, gamut } = medium.farbe ?? {};
  const { zuschnitt, zuschnittKf, zuschnittFest } = clip;
  const bedingungen = [transfer, gamut, zuschnitt, zuschnittKf, zuschnittFest, davor, gezeigterLook(look)];
  const name = [clip.id, signatur, medium.inhaltAbdruck, JSON.stringify(bedingungen)].join('|');
  let messung = messCache.get(name);
  if (!messung) {
    const bilder = await Promise.all(
      stellen(clip, medium).map((zeit) => gesehenesBild(clip, medium, zeit, MESS_HOEHE, davor, look)),
    );
    const proben = bilder.filter((bild) => bild !== null).map(({ data }) => bildMessen(data));
    if (!proben.length) return null;
    const { mehrereAufnahmen } = uneinigkeit(proben);
    messung = { masse: messungenMitteln(proben), proben, mehrereAufnahmen, signatur };
  }
  messCache.delete(name);
  messCache.set(name, messung);
  if (messCache.size > MESS_CACHE_GRENZE) messCache.delete(messCache.keys().next().value!);
  return messung;
}
