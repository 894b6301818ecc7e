import { kombiBewegung } from '../animation/stand.ts';
import { KEINE_ANIMATION } from '../animation/standard.ts';
import { animZeile } from '../animation/tabelle.ts';
import { blendzeiten } from '../bild/blende.ts';
import { clipWert } from '../keyframes/clipwert.ts';
import { type KfFeld, kfListe } from '../keyframes/liste.ts';
import type { Clip } from '../projekt/typen.ts';
import type { Sekunden } from '../sekunden.ts';
import { clipDauer } from '../tempo/dauer.ts';

/** The clip with a property multiplied by something that bends only at the given clip times. */
function mitFaktor(
  clip: Clip,
  feld: KfFeld,
  faktor: (u: Sekunden<'clip'>) => number,
  knicke: readonly Sekunden<'clip'>[],
): Clip {
  const liste = kfListe(clip, feld);
  const zeiten = new Set([...liste.map(({ t }) => t), ...knicke]);
  const neue = [...zeiten]
    .sort((a, b) => a - b)
    .map((t) => ({ ...liste.find((punkt) => punkt.t === t), t, v: clipWert(clip, feld, t) * faktor(t) }));
  return { ...clip, kf: { ...clip.kf, [feld]: neue } };
}

/**
 * The clip with keyframes in place of the fades that a cut at a clip time would break off, and of a slow zoom that would
 * begin anew: both parts then go on over the cut as the clip did.
 */
export function endenFesthalten(clip: Clip, schnitt: Sekunden<'clip'>): Clip {
  const dauer = clipDauer(clip);
  let neu = clip;
  const anfang = (feld: KfFeld, laenge: number): boolean => {
    if (!laenge || schnitt >= laenge) return false;
    neu = mitFaktor(neu, feld, (u) => Math.min(1, u / laenge), [0, Math.min(laenge, dauer)]);
    return true;
  };
  const ende = (feld: KfFeld, laenge: number): boolean => {
    if (!laenge || dauer - schnitt >= laenge) return false;
    neu = mitFaktor(neu, feld, (u) => Math.min(1, (dauer - u) / laenge), [
      Math.max(0, dauer - laenge),
      dauer,
    ]);
    return true;
  };
  const bild = blendzeiten(clip);
  if (anfang('volume', clip.fadeIn)) neu = { ...neu, fadeIn: 0 };
  if (ende('volume', clip.fadeOut)) neu = { ...neu, fadeOut: 0 };
  if (anfang('opacity', bild.ein)) neu = { ...neu, bildEin: 0 };
  if (ende('opacity', bild.aus)) neu = { ...neu, bildAus: 0 };

  const kombo = animZeile('kombo', clip.animation?.kombo ?? '');
  if (!clip.animation || !kombo?.periode?.art.startsWith('zoom')) return neu;
  neu = mitFaktor(neu, 'scale', (u) => kombiBewegung(kombo, u, dauer).skal, [0, dauer]);
  return { ...neu, animation: { ...clip.animation, kombo: KEINE_ANIMATION } };
}
