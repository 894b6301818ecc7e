import { fileUrl } from '../../lib/medien/adresse.ts';
import type { Medium } from '../../lib/projekt/typen.ts';
import { type Bildquelle, bildmasse } from '../../zeichnen/groesse.ts';
import { istVideo, type Medienelement, zeigtBild } from './elementbild.ts';
import { MediaPool } from './medienelemente.ts';
import { springe, springtNoch, sprungZaehler } from './sprung.ts';
import { ziehenMelden, ziehtJetzt } from './spulen.ts';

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
