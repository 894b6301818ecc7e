import type { Punkt } from '../../lib/bild/punkt.ts';
import { fensterVoll } from '../../lib/farbe/fenster.ts';
import type { Fensterpfad } from '../../lib/farbe/pfad.ts';
import { fileUrl } from '../../lib/medien/adresse.ts';
import type { Clip, Medium, Rechteck } from '../../lib/projekt/typen.ts';
import { fuerSkript, type Skriptwunsch } from '../../lib/skriptwunsch.ts';
import { type Bildquelle, bildmasse } from '../../zeichnen/groesse.ts';
import { istVideo, type Medienelement, zeigtBild } from './elementbild.ts';
import { MediaPool } from './medienelemente.ts';
import { springe, springtNoch, sprungZaehler } from './sprung.ts';
import { ziehenMelden, ziehtJetzt } from './spulen.ts';
import { fensterVerfolgen } from './verfolgen.ts';

/** A stretch of a clip, and where in it the subject begins. */
interface Trackerauftrag extends Pick<Skriptwunsch<number>, 'melde' | 'abbruch'> {
  von: number;
  bis: number;
  /** Gives the file's second for one of the clip. */
  quelle: (zeit: number) => number;
  start: Punkt;
  groesse: Pick<Rechteck, 'b' | 'h'>;
}

/** Follows a subject for scripts outside the editor that only have a video of the clip's file. */
function videoVerfolgen(
  { currentSrc: path }: HTMLVideoElement,
  { von, bis, quelle, start, groesse, melde, abbruch }: Trackerauftrag,
): Promise<Fensterpfad> {
  const clip = { in: quelle(0), out: quelle(bis), speed: (quelle(bis) - quelle(0)) / bis } as Clip;
  return fuerSkript({ melde, abbruch }, async ({ signal, melden }) => {
    const weg = await fensterVerfolgen(
      clip,
      { path, name: path } as Medium,
      fensterVoll({ ...start, ...groesse }),
      {
        von,
        signal,
        melden: ({ prozent }) => melden?.(prozent / 100),
      },
    );
    return weg.filter(({ t }) => t >= von);
  });
}

export const verfolgen = (...wie: Parameters<typeof videoVerfolgen> | Parameters<typeof fensterVerfolgen>) =>
  wie.length === 2 ? videoVerfolgen(...wie) : fensterVerfolgen(...wie);

/** The elements that show files, for scripts outside the editor. */
export const medienModul = {
  MediaPool,
  fileUrl,
  previewUrl: ({ proxy, path }: Medium) => fileUrl(proxy || path),
  istBild: (element: Medienelement) => !istVideo(element),
  bereit: zeigtBild,
  groesse(bild: Bildquelle) {
    const { b, h } = bildmasse(bild);
    return { w: b, h };
  },
  zeichenbar: (element: Medienelement) =>
    zeigtBild(element) && (!istVideo(element) || ziehtJetzt() || !springtNoch(element)),
  springe,
  springeGenau(video: HTMLVideoElement, t: number) {
    video.currentTime = t;
  },
  sprungZaehler,
  ziehenMelden,
  ziehtJetzt,
};
