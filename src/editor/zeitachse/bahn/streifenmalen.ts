import type { Clip, Medium } from '../../../lib/projekt/typen.ts';
import { quellZeitBei } from '../../../lib/tempo/zeiten.ts';
import type { Kachelmass } from '../../../lib/zeitachse/kachel.ts';
import {
  grundbildStelle,
  type Streifenstueck,
  streifenStuecke,
  stueckbildStelle,
  vorschauBreite,
  vorschauPlaetze,
} from '../../../lib/zeitachse/streifen.ts';
import type { Ansicht } from '../blick.ts';
import { fertigesBild } from './bilder.ts';
import { filmstreifenBereichHolen, type Streifenbilder } from './streifenspeicher.ts';

/** Draws the row of thumbnails on a clip's tile. */
export function streifenMalen(
  stift: CanvasRenderingContext2D,
  clip: Clip,
  medium: Medium,
  { name, bild, breite }: Kachelmass,
  ansicht: Ansicht,
): void {
  const grund = medium.strip?.length ? medium.strip : [medium.thumb];
  const hoehe = bild - name;
  const b = vorschauBreite(hoehe, medium.width && medium.height ? medium.width / medium.height : 16 / 9);
  const malen = (x: number, adresse: string | null | undefined) => {
    const fertig = adresse && fertigesBild(adresse);
    if (fertig) deckend(stift, fertig, x, name, b, hoehe);
    return Boolean(fertig);
  };

  if (medium.kind === 'image' || grund.length < 2) {
    malen(0, grund[0]);
    return;
  }
  const nachschlag = filmstreifenNachschlag(stueckeFuer(clip, medium, b, ansicht));
  for (const { x, quellzeit } of vorschauPlaetze(clip, breite, b, ansicht.zoom, ansicht)) {
    const grob = grund[grundbildStelle(quellzeit, medium.duration, grund.length)];
    if (!malen(x, nachschlag(quellzeit))) malen(x, grob);
  }
}

/**
 * The segments for a clip's part of the window. A strip asks for a few at a time, so the middle, which the
 * user sees, is planned before the margins beside it.
 */
function stueckeFuer(clip: Clip, medium: Medium, b: number, { zoom, von, bis }: Ansicht): Streifenstueck[] {
  const drittel = (bis - von) / 3;
  return [von, bis - drittel, von + drittel].flatMap((ab) => {
    const v = quellZeitBei(clip, Math.max(0, ab - clip.start));
    const z = Math.min(clip.out, quellZeitBei(clip, Math.max(0, ab + drittel - clip.start)));
    return z > v ? streifenStuecke(medium.path, v, z, medium.duration, zoom, b) : [];
  });
}

/** Finds the frame for a source time among the segments that have arrived; asks for the others on the way. */
function filmstreifenNachschlag(stuecke: readonly Streifenstueck[]) {
  const da = stuecke.map(filmstreifenBereichHolen).filter((bilder) => bilder !== null);
  const bildIn = (stueck: Streifenbilder, zeit: number) =>
    zeit >= stueck.von && zeit <= stueck.bis
      ? stueck.bilder[stueckbildStelle(zeit, stueck, stueck.bilder.length)]
      : null;
  return (zeit: number): string | null => {
    for (const stueck of da) {
      const bild = bildIn(stueck, zeit);
      if (bild) return bild;
    }
    return null;
  };
}

/** Fills a rectangle with a picture; what doesn't fit is cut off, never squeezed. */
function deckend(
  stift: CanvasRenderingContext2D,
  bild: HTMLImageElement,
  x: number,
  y: number,
  b: number,
  h: number,
) {
  const { naturalWidth: bb, naturalHeight: bh } = bild;
  const faktor = Math.max(b / bb, h / bh);
  const [qb, qh] = [b / faktor, h / faktor];
  stift.drawImage(bild, (bb - qb) / 2, (bh - qh) / 2, qb, qh, x, y, b, h);
}
