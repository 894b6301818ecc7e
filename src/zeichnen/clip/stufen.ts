import { maskenAktiv } from '../../lib/bild/masken.ts';
import type { Pixelmass } from '../../lib/bild/zelle.ts';
import { vfxAktiv } from '../../lib/effekte/vfxkette.ts';
import type { Clip, Rechteck } from '../../lib/projekt/typen.ts';
import type { Sekunden } from '../../lib/sekunden.ts';
import { maskeAnwenden } from '../masken/masken.ts';
import { type Arbeitsrahmen, arbeitsgroesse } from './arbeitsmass.ts';
import { effekteAnwenden } from './effekte.ts';
import { type Farbumgebung, farben } from './farben.ts';
import { type Freistellumgebung, hintergrund } from './hintergrund.ts';
import { pruefansicht, wirdGeprueft } from './pruefansicht.ts';

/** The picture of a media clip on its way from the file to the frame. */
export interface Clipbild {
  quelle: CanvasImageSource;
  /** Its size in pixels. */
  masse: Pixelmass;
  /** What of it shows, in shares of its size. */
  ausschnitt: Rechteck;
}

/** What a stage knows beside the picture. */
interface Stufenauftrag extends Arbeitsrahmen, Farbumgebung, Freistellumgebung {
  clip: Clip;
  /** Clip time in seconds. */
  u: Sekunden<'clip'>;
  /** Longest side, in pixels, at which the part that shows is worth computing. */
  ausschnittsmass: number;
}

/** One change to a clip's picture before it is laid into the frame. */
export interface Bildstufe {
  aktiv(clip: Clip): boolean;
  /** The changed picture; null leaves it as it was. It may be drawn on a surface that the next call uses again. */
  rechnen(bild: Clipbild, auftrag: Stufenauftrag): Clipbild | null;
}

const masken: Bildstufe = {
  aktiv: (clip) => maskenAktiv(clip.masken),
  rechnen(bild, { clip, u, arbeitsmass }) {
    const masse = arbeitsgroesse(bild.masse, arbeitsmass);
    const quelle = maskeAnwenden(bild.quelle, clip.masken ?? [], u, masse.b, masse.h);
    return quelle && { ...bild, quelle, masse };
  },
};

/** Whether a clip's background is taken away by its colour or by a model. */
const freigestellt = ({ chroma, kiMaske }: Clip) => Boolean(chroma?.an || kiMaske?.an);

const effekte: Bildstufe['rechnen'] = (bild, { clip, u, ...rahmen }) =>
  effekteAnwenden(bild, clip, u, rahmen);

/**
 * Every change to a clip's picture in the one order that monitor and export keep: masks, then the effects of the
 * graphics card, then the colours. Each stage gets what the one before it made. A clip without its background gets its
 * effects last: only then is it known what throws a shadow.
 */
const BILDSTUFEN: readonly Bildstufe[] = [
  masken,
  { aktiv: ({ kiMaske }) => Boolean(kiMaske?.an), rechnen: hintergrund },
  { aktiv: (clip) => vfxAktiv(clip) && !freigestellt(clip), rechnen: effekte },
  { aktiv: () => true, rechnen: farben },
  { aktiv: (clip) => vfxAktiv(clip) && freigestellt(clip), rechnen: effekte },
  { aktiv: wirdGeprueft, rechnen: pruefansicht },
];

/** A clip's picture after everything that changes it before it is laid into the frame. */
export function bildRechnen(bild: Clipbild, auftrag: Stufenauftrag): Clipbild {
  return BILDSTUFEN.filter(({ aktiv }) => aktiv(auftrag.clip)).reduce(
    (bisher, { rechnen }) => rechnen(bisher, auftrag) ?? bisher,
    bild,
  );
}
