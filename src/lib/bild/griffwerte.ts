import { begrenzt } from '../begrenzt.ts';
import { clipWert } from '../keyframes/clipwert.ts';
import { hatAusgang } from '../keyframes/karte.ts';
import { hatKf, type KfFeld } from '../keyframes/liste.ts';
import { werteFelder } from '../keyframes/schreiben.ts';
import type { Clip, Clipart } from '../projekt/typen.ts';
import type { Sekunden } from '../sekunden.ts';
import { linienlaenge } from '../sticker/standard.ts';
import { textStilNormal } from '../text/stil.ts';

/** What the handles on the picture change. */
export type Griffwert = 'x' | 'y' | 'groesse' | 'drehung';

interface Ablage {
  feld: KfFeld;
  /** The field of the title's or sticker's own style that holds the value as long as no keyframes move it. */
  imStil?: string;
  von: number;
  bis: number;
  ganz?: true;
}

const FREI = { von: Number.NEGATIVE_INFINITY, bis: Number.POSITIVE_INFINITY };
const IM_RAHMEN = { von: 0, bis: 1 };

/** The sizes that a media clip can be given, as factors to the one at which it fits its cell. */
export const GROESSENGRENZEN = { von: 0.05, bis: 6 };

/** Where clips without a style of their own keep the values. */
const AM_CLIP: Record<Griffwert, Ablage> = {
  x: { feld: 'posX', von: -1, bis: 1 },
  y: { feld: 'posY', von: -1, bis: 1 },
  groesse: { feld: 'scale', ...GROESSENGRENZEN },
  drehung: { feld: 'rotation', ...FREI },
};

/** What titles and stickers keep in their style instead, just as the inspector does. */
const IM_STIL: Record<Clipart, Partial<Record<Griffwert, Ablage>>> = {
  media: {},
  text: {
    x: { feld: 'posX', imStil: 'x', ...IM_RAHMEN },
    y: { feld: 'posY', imStil: 'y', ...IM_RAHMEN },
    groesse: { feld: 'scale', imStil: 'size', von: 12, bis: 400, ganz: true },
  },
  sticker: {
    x: { feld: 'posX', imStil: 'x', ...IM_RAHMEN },
    y: { feld: 'posY', imStil: 'y', ...IM_RAHMEN },
    groesse: { feld: 'scale', imStil: 'groesse', von: 0.02, bis: 1.4 },
    drehung: { feld: 'rotation', imStil: 'drehung', ...FREI },
  },
};

/** A line is as long as its own field says; its size only counts without one. */
const LINIENLAENGE: Ablage = { feld: 'scale', imStil: 'laenge', von: 0.02, bis: 1.4 };

function ablage(clip: Clip, wert: Griffwert): Ablage {
  const istLinie = clip.sticker && linienlaenge(clip.sticker);
  const imStil = istLinie && wert === 'groesse' ? LINIENLAENGE : IM_STIL[clip.type][wert];
  // The style moves the whole way of what comes in and goes out; a keyframe would only pull it aside for a moment.
  return imStil && (!hatKf(clip, imStil.feld) || hatAusgang(clip)) ? imStil : AM_CLIP[wert];
}

/** Finer than this nobody sees anything, and the inspector would show a tail of digits. */
const FEIN = 1_000_000;

/** A value that a handle changes, as the clip has it at clip time `u`. */
export function griffwert(clip: Clip, wert: Griffwert, u: Sekunden<'clip'>): number {
  const { feld, imStil } = ablage(clip, wert);
  if (!imStil) return clipWert(clip, feld, u);
  const stil: object = clip.sticker ?? textStilNormal(clip.text ?? {});
  return (stil as Record<string, number>)[imStil] ?? 0;
}

/**
 * The fields to write into a clip for new values at clip time `u`: where its keyframes, its style or the clip itself
 * keep them. Values stay within their limits; one that already lies beyond goes no further.
 */
export function griffFelder(
  clip: Clip,
  u: Sekunden<'clip'>,
  werte: Partial<Record<Griffwert, number>>,
): Partial<Clip> {
  const amClip: Partial<Record<KfFeld, number>> = {};
  const imStil: Record<string, number> = {};
  for (const [name, neu] of Object.entries(werte) as [Griffwert, number][]) {
    const { feld, imStil: stilfeld, von, bis, ganz } = ablage(clip, name);
    const jetzt = griffwert(clip, name, u);
    const gehalten = begrenzt(neu, Math.min(von, jetzt), Math.max(bis, jetzt));
    const wert = Math.round(gehalten * (ganz ? 1 : FEIN)) / (ganz ? 1 : FEIN);
    if (stilfeld) imStil[stilfeld] = wert;
    else amClip[feld] = wert;
  }
  const felder = werteFelder(clip, u, amClip);
  if (Object.keys(imStil).length === 0) return felder;
  if (clip.sticker) return { ...felder, sticker: { ...clip.sticker, ...imStil } };
  return { ...felder, text: { content: '', ...clip.text, ...imStil } };
}
