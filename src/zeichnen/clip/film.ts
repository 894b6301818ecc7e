import { mitEigenenUebergaengen } from '../../lib/bild/eigeneuebergaenge.ts';
import { matteClips, matteFuer } from '../../lib/bild/spurmatte.ts';
import { spurbild, uebergangsSeiten } from '../../lib/bild/uebergang.ts';
import { mischModus } from '../../lib/effekte/mischmodi.ts';
import type { Clip, Projekt } from '../../lib/projekt/typen.ts';
import { arbeitsflaeche } from '../flaeche.ts';
import { matteAlsAlpha } from '../masken/spurmatte.ts';
import { uebergangZeichnen } from '../uebergang/uebergang.ts';
import { type Clipangaben, clipZeichnen } from './clip.ts';
import { eingangFuer } from './farben.ts';

const clipflaeche = arbeitsflaeche();
const matteflaeche = arbeitsflaeche();

/** The tracks that show, the lowest first. */
function sichtbareSpuren({ tracks }: Projekt) {
  return tracks
    .filter(({ kind, hidden }) => kind === 'video' && !hidden)
    .toSorted((a, b) => a.index - b.index);
}

/**
 * Draws the whole picture of the open timeline at a time: black, then each visible track over those below it. The
 * context counts in pixels of the project's frame.
 */
export function filmZeichnen(
  ziel: CanvasRenderingContext2D,
  gezeigt: Projekt,
  zeit: number,
  auftrag: Omit<Clipangaben, 'rahmen' | 'durchsichtig' | 'eingang'>,
): void {
  const projekt = mitEigenenUebergaengen(gezeigt);
  const { width: b, height: h } = projekt.settings;
  const clipauftrag = {
    ...auftrag,
    rahmen: { b, h },
    durchsichtig: ({ assetId }: Clip) => projekt.assets[assetId ?? '']?.hasAlpha ?? true,
    eingang: ({ assetId }: Clip) => eingangFuer(projekt.assets[assetId ?? '']),
  };
  const matten = matteClips(projekt, zeit);
  ziel.fillStyle = '#000';
  ziel.fillRect(0, 0, b, h);
  for (const spur of sichtbareSpuren(projekt))
    for (const teil of spurbild(projekt, spur.id, zeit)) {
      if (teil.art === 'clip') {
        if (!matten.has(teil.clip.id)) hinterMatte(ziel, projekt, teil.clip, zeit, clipauftrag);
        continue;
      }
      const [links, rechts] = uebergangsSeiten(teil.geltend, zeit).map(
        (seite) => (stift: CanvasRenderingContext2D) =>
          clipZeichnen(stift, seite.clip, seite.zeit, clipauftrag),
      );
      uebergangZeichnen(ziel, teil.geltend.uebergang.type, teil.fortschritt, b, h, links!, rechts!);
    }
}

/** Draws a clip, cut by the clip above it when that is its matte. */
function hinterMatte(
  ziel: CanvasRenderingContext2D,
  projekt: Projekt,
  clip: Clip,
  zeit: number,
  auftrag: Clipangaben,
): void {
  const matte = matteFuer(projekt, clip, zeit);
  if (!matte) {
    clipZeichnen(ziel, clip, zeit, auftrag);
    return;
  }
  const { width, height } = ziel.canvas;
  const [unten, oben] = [clipflaeche(width, height), matteflaeche(width, height)];
  for (const [stift, einer] of [
    [unten, clip],
    [oben, matte],
  ] as const) {
    stift.setTransform(ziel.getTransform());
    clipZeichnen(stift, einer, zeit, auftrag);
    stift.resetTransform();
  }
  const schablone = matteAlsAlpha(oben.canvas, clip.spurmatte!, width, height);
  unten.globalCompositeOperation = 'destination-in';
  if (schablone) unten.drawImage(schablone, 0, 0);
  ziel.save();
  ziel.resetTransform();
  ziel.globalCompositeOperation = mischModus(clip.mischen).leinwand;
  ziel.drawImage(unten.canvas, 0, 0);
  ziel.restore();
}
