import { bildlage, deckkraftBei } from '../../lib/bild/lage.ts';
import { maskenAktiv } from '../../lib/bild/masken.ts';
import { titelLage } from '../../lib/bild/titel.ts';
import type { Pixelmass } from '../../lib/bild/zelle.ts';
import { effektSpiegel, schnellFarbFilter } from '../../lib/effekte/looks.ts';
import { mischModus } from '../../lib/effekte/mischmodi.ts';
import { schichtwerte } from '../../lib/effekte/schichtwerte.ts';
import type { Clip } from '../../lib/projekt/typen.ts';
import { alsEbene } from '../ebene.ts';
import { arbeitsflaeche } from '../flaeche.ts';
import { maskendeckung } from '../masken/masken.ts';
import { zeichneSticker } from '../sticker/sticker.ts';
import { massstab, type Stift } from '../stift.ts';
import { titelInhalt, titelLegen } from '../text/titel.ts';
import { BILDSTUFEN, type Clipbild } from './stufen.ts';
import { ueberlagerungenZeichnen } from './ueberlagerungen.ts';

/** What the drawing of a clip needs beside its record. */
export interface Clipauftrag {
  /** The project's frame; the context counts in its pixels. */
  rahmen: Pixelmass;
  /** The picture that a media clip shows now; null while there is none. */
  bild: (clip: Clip) => Pick<Clipbild, 'quelle' | 'masse'> | null;
  /** Whether a clip's own picture has transparent places. */
  durchsichtig: (clip: Clip) => boolean;
  /** Longest side, in pixels, at which masks and effects are computed. */
  arbeitsmass: number;
}

const ebene = arbeitsflaeche();

/**
 * Draws a clip into the frame as it looks at a time of the timeline: opacity and blending apply to the whole of it,
 * the colours of its looks to its content, and their layers to what the content covers.
 */
export function clipZeichnen(
  ziel: CanvasRenderingContext2D,
  clip: Clip,
  zeit: number,
  auftrag: Clipauftrag,
): void {
  const u = zeit - clip.start;
  const schichten = schichtwerte(clip);
  const inhalt = (stift: CanvasRenderingContext2D) => {
    stift.filter = schnellFarbFilter(clip, { pixel: massstab(stift), deckend: !auftrag.durchsichtig(clip) });
    const zeichnen = clip.type === 'media' ? bildZeichnen : schwebendesZeichnen;
    return zeichnen(stift, clip, u, auftrag);
  };

  ziel.save();
  ziel.globalAlpha = deckkraftBei(clip, u);
  ziel.globalCompositeOperation = mischModus(clip.mischen).leinwand;
  if (Object.values(schichten).some((deckkraft) => deckkraft > 0)) {
    const stift = ebene(ziel.canvas.width, ziel.canvas.height);
    stift.setTransform(ziel.getTransform());
    const masse = inhalt(stift);
    stift.filter = 'none';
    if (masse) ueberlagerungenZeichnen(stift, schichten, masse);
    ziel.resetTransform();
    ziel.drawImage(stift.canvas, 0, 0);
  } else inhalt(ziel);
  ziel.restore();
}

/**
 * Both ways to draw a clip's content leave the context counting from its middle and give its size there, in pixels of
 * the frame; null when there was nothing to draw.
 */
type Inhaltszeichner = (
  stift: CanvasRenderingContext2D,
  clip: Clip,
  u: number,
  auftrag: Clipauftrag,
) => Pixelmass | null;

/** Lays the picture of a media clip into its cell. */
const bildZeichnen: Inhaltszeichner = (stift, clip, u, { rahmen, bild, arbeitsmass }) => {
  const von = bild(clip);
  if (!von) return null;
  const { ausschnitt, zelle, kasten, drehung } = bildlage(clip, u, rahmen, von.masse);
  const {
    quelle,
    masse,
    ausschnitt: a,
  } = BILDSTUFEN.filter(({ aktiv }) => aktiv(clip)).reduce<Clipbild>(
    (bisher, { rechnen }) => rechnen(bisher, { clip, u, arbeitsmass }) ?? bisher,
    { ...von, ausschnitt },
  );

  if (clip.platz) {
    stift.beginPath();
    stift.rect(zelle.x, zelle.y, zelle.b, zelle.h);
    stift.clip();
  }
  const { x, y, b, h } = kasten;
  stift.translate(x + b / 2, y + h / 2);
  stift.rotate((drehung * Math.PI) / 180);
  const spiegel = effektSpiegel(clip.effekte);
  stift.scale(spiegel.h ? -1 : 1, spiegel.v ? -1 : 1);
  const von4 = [a.x * masse.b, a.y * masse.h, a.b * masse.b, a.h * masse.h] as const;
  stift.drawImage(quelle, ...von4, -b / 2, -h / 2, b, h);
  return kasten;
};

/** Lays a title or a sticker over the frame. */
const schwebendesZeichnen: Inhaltszeichner = (stift, clip, u, { rahmen, arbeitsmass }) => {
  const { text, sticker, masken } = clip;
  const { b, h } = rahmen;
  const lage = titelLage(clip, u, b, h);
  const maskiert = maskenAktiv(masken);
  const zeichnen = (ziel: Stift) => {
    ziel.save();
    titelLegen(ziel, lage);
    if (text) titelInhalt(ziel, text, u, b, h);
    else if (sticker) zeichneSticker(ziel, sticker, b, h);
    if (maskiert) {
      const k = Math.min(1, arbeitsmass / Math.max(b, h));
      ziel.globalCompositeOperation = 'destination-in';
      ziel.drawImage(maskendeckung(masken!, u, Math.round(b * k), Math.round(h * k)), 0, 0, b, h);
    }
    ziel.restore();
  };
  const schlicht =
    stift.globalAlpha === 1 && stift.globalCompositeOperation === 'source-over' && stift.filter === 'none';
  if (schlicht && !maskiert) zeichnen(stift);
  else alsEbene(stift, zeichnen);
  titelLegen(stift, lage);
  stift.translate(b / 2, h / 2);
  return rahmen;
};
