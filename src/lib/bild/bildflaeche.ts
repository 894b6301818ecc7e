import { effektSpiegel } from '../effekte/looks.ts';
import type { Clip } from '../projekt/typen.ts';
import type { Sekunden } from '../sekunden.ts';
import { mal, minus, type Punkt, plus } from './punkt.ts';
import { eigenerPunkt } from './titel.ts';
import { bildumriss, ecken, titelumriss, type Umriss } from './umriss.ts';
import type { Pixelmass } from './zelle.ts';
import { ausschnittBei } from './zuschnitt.ts';

/** How a picture is spread over the frame: the place of its upper left corner, and the ways along its two sides. */
export interface Bildflaeche {
  ecke: Punkt;
  breite: Punkt;
  hoehe: Punkt;
}

/** Where a point of a picture, given in shares of it, shows in the frame. */
export function rahmenpunkt({ ecke, breite, hoehe }: Bildflaeche, { x, y }: Punkt): Punkt {
  return plus(ecke, plus(mal(breite, x), mal(hoehe, y)));
}

/** The point of a picture, in shares of it, that shows at a place of the frame. */
export function imBild({ ecke, breite, hoehe }: Bildflaeche, ort: Punkt): Punkt {
  const weg = minus(ort, ecke);
  const kreuz = (a: Punkt, b: Punkt) => a.x * b.y - a.y * b.x;
  const flaeche = kreuz(breite, hoehe) || 1;
  return { x: kreuz(weg, hoehe) / flaeche, y: kreuz(breite, weg) / flaeche };
}

function flaecheVon(umriss: Umriss, { h, v }: { h: boolean; v: boolean }): Bildflaeche {
  const [lo, ro, ru, lu] = ecken(umriss);
  const [ecke, rechts, unten] = h ? (v ? [ru, lu, ro] : [ro, lo, ru]) : v ? [lu, ru, lo] : [lo, ro, lu];
  return { ecke, breite: minus(rechts, ecke), hoehe: minus(unten, ecke) };
}

/** The surface of what a media clip shows of its file at clip time `u`, mirrored as its looks have it. */
function ausschnittflaeche(
  clip: Clip,
  u: Sekunden<'clip'>,
  rahmen: Pixelmass,
  quelle: Pixelmass,
): Bildflaeche {
  return flaecheVon(bildumriss(clip, u, rahmen, quelle), effektSpiegel(clip.effekte));
}

/** The surface that a clip's masks cut: the whole picture of its file; for titles and stickers the frame they stand in. */
export function maskenflaeche(
  clip: Clip,
  u: Sekunden<'clip'>,
  rahmen: Pixelmass,
  quelle: Pixelmass,
): Bildflaeche {
  if (clip.type !== 'media') {
    const { x, y } = eigenerPunkt(clip);
    const eigen = { x: -x * rahmen.b, y: -y * rahmen.h, ...rahmen, drehung: 0 };
    return flaecheVon(titelumriss(clip, u, rahmen, eigen), { h: false, v: false });
  }
  const sichtbar = ausschnittflaeche(clip, u, rahmen, quelle);
  const { x, y, b, h } = ausschnittBei(clip, u, quelle);
  const ganz = { ...sichtbar, breite: mal(sichtbar.breite, 1 / b), hoehe: mal(sichtbar.hoehe, 1 / h) };
  return { ...ganz, ecke: rahmenpunkt(ganz, { x: -x, y: -y }) };
}
