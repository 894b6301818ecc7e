import { auswahlBei, type Farbweg, farbwegBei } from '../../lib/farbe/korrektur.ts';
import type { Farbangaben } from '../../lib/farbe/prozessor.ts';
import { chromaWerte } from '../../lib/freistellen/chromakey.ts';
import type { Quellfarbe } from '../../lib/projekt/farbtypen.ts';
import type { Clip } from '../../lib/projekt/typen.ts';
import { farbrechner } from '../farbe/farbrechner.ts';
import { arbeitsflaeche } from '../flaeche.ts';
import { arbeitsgroesse } from './arbeitsmass.ts';
import type { Bildstufe, Clipbild } from './stufen.ts';

/** What a monitor shows otherwise than the film, for somebody who grades. */
export interface Farbansicht {
  /** All clips without their grades. */
  vorher: boolean;
  /** In place of a clip, in grey, where and on which colours one of its steps acts. */
  auswahl: { clipId: string; index: number } | null;
  /** The left half of each clip without its grade. */
  geteilt: boolean;
  /** The clips keep the colours that their keys take away, so that one can be picked. */
  ungestanzt: boolean;
}

/** What the colours of a clip depend on beside its record. */
export interface Farbumgebung {
  /** The colours of a clip's file; undefined when they are those of the project already. */
  quellfarbe: (clip: Clip) => Quellfarbe | undefined;
  farbansicht?: Farbansicht;
}

const flaeche = arbeitsflaeche();
const teilflaeche = arbeitsflaeche();

const TEILER = 'rgb(230 230 255)';

function farbwegFuer(clip: Clip, u: number, farbe: Quellfarbe | undefined, ansicht?: Farbansicht): Farbweg {
  if (ansicht?.auswahl?.clipId === clip.id)
    return { ...farbwegBei(farbe, {}, u), stufen: auswahlBei(clip, u, ansicht.auswahl.index) };
  return farbwegBei(farbe, ansicht?.vorher ? {} : clip, u);
}

/** Corrects the colours of what a clip shows of its picture, and takes a screen's colour away. */
export const farben: Bildstufe['rechnen'] = (
  { quelle, masse, ausschnitt },
  { clip, u, ausschnittsmass, quellfarbe, farbansicht },
): Clipbild | null => {
  const chroma = farbansicht?.ungestanzt ? null : chromaWerte(clip.chroma);
  const auftrag: Farbangaben = {
    ...farbwegFuer(clip, u, quellfarbe(clip), farbansicht),
    zeit: u,
    chroma: chroma && { ...chroma, nurMaske: Boolean(farbansicht && clip.chroma?.maske) },
  };
  if (!auftrag.eingang && !auftrag.stufen.length && !auftrag.chroma) return null;

  const { x, y, b, h } = ausschnitt;
  const teil = { x: x * masse.b, y: y * masse.h, b: b * masse.b, h: h * masse.h };
  const neu = arbeitsgroesse(teil, ausschnittsmass);
  const stift = flaeche(neu.b, neu.h);
  stift.drawImage(quelle, teil.x, teil.y, teil.b, teil.h, 0, 0, neu.b, neu.h);
  const ganz = { masse: neu, ausschnitt: { x: 0, y: 0, b: 1, h: 1 } };
  if (!farbansicht?.geteilt) return { ...ganz, quelle: farbrechner(stift.canvas, auftrag) };

  const geteilt = teilflaeche(neu.b, neu.h);
  const mitte = Math.round(neu.b / 2);
  geteilt.drawImage(farbrechner(stift.canvas, auftrag), 0, 0);
  geteilt.clearRect(0, 0, mitte, neu.h);
  const links = [0, 0, mitte, neu.h] as const;
  geteilt.drawImage(
    farbrechner(stift.canvas, { ...auftrag, ...farbwegBei(quellfarbe(clip), {}, u) }),
    ...links,
    ...links,
  );
  geteilt.fillStyle = TEILER;
  geteilt.fillRect(mitte, 0, 1, neu.h);
  return { ...ganz, quelle: geteilt.canvas };
};
