import { mitEigenenUebergaengen } from '../../lib/bild/eigeneuebergaenge.ts';
import { filmschichten, fragezeitFuer, type Schicht } from '../../lib/bild/filmschichten.ts';
import { type Bildteil, uebergangsSeiten, uebergangsstand } from '../../lib/bild/uebergang.ts';
import { mischModus } from '../../lib/effekte/mischmodi.ts';
import type { Clip, Projekt } from '../../lib/projekt/typen.ts';
import { arbeitsflaeche } from '../flaeche.ts';
import { matteAlsAlpha } from '../masken/spurmatte.ts';
import { uebergangZeichnen } from '../uebergang/uebergang.ts';
import { type Clipangaben, clipZeichnen } from './clip.ts';

const schichtflaeche = arbeitsflaeche();
const schablonenflaeche = arbeitsflaeche();

/**
 * Draws the whole picture of the open timeline at a time: black, then each layer over those below it. What stands shows
 * the film's own frame; while it plays, no clip comes before its time. The context counts in pixels of the project's frame.
 */
export function filmZeichnen(
  ziel: CanvasRenderingContext2D,
  gezeigt: Projekt,
  zeit: number,
  {
    spielt = false,
    ...auftrag
  }: Omit<Clipangaben, 'rahmen' | 'durchsichtig' | 'quellfarbe'> & { spielt?: boolean },
): void {
  const projekt = mitEigenenUebergaengen(gezeigt);
  const { width: b, height: h, fps } = projekt.settings;
  const clipauftrag = {
    ...auftrag,
    rahmen: { b, h },
    durchsichtig: ({ assetId }: Clip) => projekt.assets[assetId ?? '']?.hasAlpha ?? true,
    quellfarbe: ({ assetId }: Clip) => projekt.assets[assetId ?? '']?.farbe,
  };
  ziel.fillStyle = '#000';
  ziel.fillRect(0, 0, b, h);
  const frage = spielt ? zeit : fragezeitFuer(zeit, fps);
  for (const schicht of filmschichten(projekt, frage)) schichtZeichnen(ziel, schicht, zeit, clipauftrag);
}

/** Draws a clip, or the transition from one to the next. */
function teilZeichnen(
  ziel: CanvasRenderingContext2D,
  teil: Bildteil,
  zeit: number,
  auftrag: Clipangaben,
): void {
  if (teil.art === 'clip') {
    clipZeichnen(ziel, teil.clip, zeit, auftrag);
    return;
  }
  const { geltend, nur } = teil;
  const { b, h } = auftrag.rahmen;
  const [links, rechts] = uebergangsSeiten(geltend, zeit).map(
    ({ clip, zeit }) =>
      (stift: CanvasRenderingContext2D) => {
        if (!nur || clip === nur) clipZeichnen(stift, clip, zeit, auftrag);
      },
  );
  const stand = uebergangsstand(geltend, zeit);
  uebergangZeichnen(ziel, geltend.uebergang.type, stand, b, h, links!, rechts!);
}

/** Draws a layer in its blend mode, cut by its stencil. */
function schichtZeichnen(
  ziel: CanvasRenderingContext2D,
  { teil, schablone, mischen }: Schicht,
  zeit: number,
  auftrag: Clipangaben,
): void {
  ziel.save();
  ziel.globalCompositeOperation = mischModus(mischen).leinwand;
  if (schablone) {
    const { width, height } = ziel.canvas;
    const [bild, matte] = [schichtflaeche(width, height), schablonenflaeche(width, height)];
    for (const [stift, einer] of [
      [bild, teil],
      [matte, schablone.teil],
    ] as const) {
      stift.setTransform(ziel.getTransform());
      teilZeichnen(stift, einer, zeit, auftrag);
      stift.resetTransform();
    }
    const deckung = matteAlsAlpha(matte.canvas, schablone.art, width, height);
    bild.globalCompositeOperation = 'destination-in';
    if (deckung) bild.drawImage(deckung, 0, 0);
    ziel.resetTransform();
    ziel.drawImage(bild.canvas, 0, 0);
  } else teilZeichnen(ziel, teil, zeit, auftrag);
  ziel.restore();
}
