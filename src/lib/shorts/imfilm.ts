import { kleinererSticker } from '../formatwechsel/auflagen.ts';
import { kleinererText } from '../formatwechsel/titel.ts';
import { kfListe } from '../keyframes/liste.ts';
import type { Clip, Projekteinstellungen } from '../projekt/typen.ts';
import { textStilNormal } from '../text/stil.ts';

type Rahmen = Pick<Projekteinstellungen, 'width' | 'height'>;

/** A clip with a property that is a share of the frame, for one in which it is `faktor` times as much. */
function anteilMal(clip: Clip, feld: 'posX' | 'posY' | 'ankerX' | 'ankerY', faktor: number): Clip {
  const liste = kfListe(clip, feld);
  return {
    ...clip,
    ...(clip[feld] && { [feld]: clip[feld] * faktor }),
    ...(liste.length > 0 && {
      kf: { ...clip.kf, [feld]: liste.map((eins) => ({ ...eins, v: eins.v * faktor })) },
    }),
  };
}

/** Clips of a frame as they look in the middle of another one: as large as that allows, with room beside them. */
export function inAnderemRahmen(clips: readonly Clip[], eigener: Rahmen, film: Rahmen): Clip[] {
  const faktor = Math.min(film.width / eigener.width, film.height / eigener.height);
  const b = (eigener.width * faktor) / film.width;
  const h = (eigener.height * faktor) / film.height;
  const x = (wert: number) => 0.5 + (wert - 0.5) * b;
  const y = (wert: number) => 0.5 + (wert - 0.5) * h;
  const gleicheForm = Math.min(b, h) > 0.999;

  return clips.map((clip) => {
    const { text, sticker, platz } = clip;
    const mitAnker = anteilMal(anteilMal(clip, 'ankerX', b), 'ankerY', h);
    if (!text && !sticker) {
      // A cell of the whole frame would only be in the way of whoever moves the clip there.
      if (gleicheForm) return clip;
      const zelle = platz ?? { x: 0, y: 0, b: 1, h: 1, fuellen: false };
      return {
        ...mitAnker,
        platz: { ...zelle, x: x(zelle.x), y: y(zelle.y), b: zelle.b * b, h: zelle.h * h },
      };
    }
    const bewegt = anteilMal(anteilMal(mitAnker, 'posX', b), 'posY', h);
    if (sticker)
      return { ...bewegt, sticker: { ...kleinererSticker(sticker, h), x: x(sticker.x), y: y(sticker.y) } };
    const stil = textStilNormal(text!);
    const ort = { x: x(stil.x), y: y(stil.y), maxBreite: stil.maxBreite * b };
    return { ...bewegt, text: { ...kleinererText(text!, faktor), ...ort } };
  });
}
