import { animationAusschnitt } from '../animation/ausschnitt.ts';
import { begrenzt } from '../begrenzt.ts';
import { neueId } from '../projekt/id.ts';
import type { TextStil } from '../projekt/stile.ts';
import type { Clip } from '../projekt/typen.ts';
import type { Sekunden } from '../sekunden.ts';
import { clipDauer, KLEINSTE_DAUER } from '../tempo/dauer.ts';
import { quelleZuClipZeit, quellZeitBei } from '../tempo/zeiten.ts';
import { textAnimDauer } from '../text/einheiten.ts';
import { aufBild } from '../zeitachse/bildraster.ts';
import { SPUR_TOLERANZ } from '../zeitachse/platzierung.ts';
import { teilAnEnden } from './enden.ts';
import { endenFesthalten } from './endenfest.ts';
import { clipAusschnitt } from './schneiden.ts';

/** Seconds from a clip's edge within which a cut would leave a part too short to stand beside the other one. */
export const SCHNITT_RAND = KLEINSTE_DAUER - SPUR_TOLERANZ;

/** A stretch of a file. */
export interface Quellbereich {
  von: Sekunden<'datei'>;
  bis: Sekunden<'datei'>;
}

/** The title of a piece that begins at a clip time: what was building up there goes on. */
function titelAusschnitt(text: TextStil, von: Sekunden<'clip'>): Partial<TextStil> {
  const animatorAb = (text.animatorAb ?? 0) + von;
  return animatorAb < textAnimDauer(text) ? { animator: text.animator, animatorAb } : {};
}

/**
 * The piece of a clip from one clip time to another, where it stood: at an end that was cut it goes on as the clip did,
 * and nothing new comes in or goes out.
 */
export function clipStueck(
  clip: Clip,
  von: Sekunden<'clip'>,
  bis: Sekunden<'clip'> = clipDauer(clip),
  reserve?: number,
): Clip {
  const dauer = clipDauer(clip);
  const [erstes, letztes] = [von <= 0, bis >= dauer];
  if (erstes && letztes) return clip;
  const fest = [...(erstes ? [] : [von]), ...(letztes ? [] : [bis])].reduce(endenFesthalten, clip);
  const teil = teilAnEnden(clipAusschnitt(fest, von, letztes ? undefined : bis, reserve), erstes, letztes);
  const { animation, text } = fest;
  return {
    ...teil,
    ...(animation && { animation: animationAusschnitt(animation, von, Math.min(bis, dauer), dauer) }),
    ...(text && !erstes && { text: { ...teil.text!, ...titelAusschnitt(text, von) } }),
  };
}

/** Stretches of a clip's file from the nearest frame of the film to another: what follows a cut lies on whole frames. */
export function aufFilmbilder(clip: Clip, bereiche: readonly Quellbereich[], fps: number): Quellbereich[] {
  const amBild = (quelle: Sekunden<'datei'>) => {
    const zeit = aufBild(clip.start + quelleZuClipZeit(clip, quelle), fps);
    return begrenzt(quellZeitBei(clip, zeit - clip.start), clip.in, clip.out);
  };
  return bereiche.map(({ von, bis }) => ({ von: amBild(von), bis: amBild(bis) }));
}

/** The pieces of a clip that remain, each where it stood, if it can stand beside others. */
export function clipStuecke(clip: Clip, bereiche: readonly Quellbereich[]): Clip[] {
  let bisher = clip.in;
  return bereiche.flatMap((bereich) => {
    const von = begrenzt(bereich.von, bisher, clip.out);
    const bis = begrenzt(bereich.bis, von, clip.out);
    bisher = bis;
    const [ab, ende] = [quelleZuClipZeit(clip, von), quelleZuClipZeit(clip, bis)];
    if (ende - ab <= SCHNITT_RAND) return [];
    return { ...clipStueck(clip, ab, ende), id: neueId('clip'), in: von, out: bis };
  });
}
