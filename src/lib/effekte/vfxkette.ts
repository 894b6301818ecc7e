import { wertAus } from '../keyframes/liste.ts';
import type { VfxGlied } from '../projekt/stile.ts';
import type { Clip, Rechteck } from '../projekt/typen.ts';
import type { Sekunden } from '../sekunden.ts';
import { VFX, type VfxEffekt } from './vfx.ts';
import type { Vfxbild } from './vfxfilter.ts';

/** Values of an effect's sliders by their keys. */
export type VfxWerte = Record<string, number>;

/** An effect as it works at one moment. */
export interface VfxSchritt {
  art: string;
  werte: VfxWerte;
}

/** The effect with an id; null for one that no table row has. */
export function vfxDef(id: string): VfxEffekt | null {
  return VFX.find((effekt) => effekt.id === id) ?? null;
}

/** The values that an effect starts from. */
export function vfxStandard(id: string): VfxWerte {
  return Object.fromEntries(vfxDef(id)?.regler.map(({ key, standard }) => [key, standard]) ?? []);
}

/** A new entry for a clip's effect chain. */
export function vfxGliedNeu(art: string, id: string): VfxGlied {
  return { id, art, an: true, werte: vfxStandard(art) };
}

const wirkt = ({ an, art }: VfxGlied) => an && vfxDef(art) !== null;

/** Whether any effect of a clip's chain works. */
export function vfxAktiv({ vfx }: Pick<Clip, 'vfx'>): boolean {
  return vfx?.some(wirkt) ?? false;
}

/** The values of an entry at a clip time: keyframes first, then what is set, then what the effect starts from. */
export function vfxGliedWerteBei({ art, werte, kf }: VfxGlied, zeit: Sekunden<'clip'>): VfxWerte {
  const wert = (key: string, standard: number) => {
    const liste = kf?.[key];
    if (liste?.length) return wertAus(liste, zeit);
    const gesetzt = werte[key];
    return typeof gesetzt === 'number' ? gesetzt : standard;
  };
  return Object.fromEntries(vfxDef(art)?.regler.map(({ key, standard }) => [key, wert(key, standard)]) ?? []);
}

/** The effects of a clip that work, in their order, as they are at a clip time. */
export function vfxWerteBei({ vfx }: Pick<Clip, 'vfx'>, zeit: Sekunden<'clip'>): VfxSchritt[] {
  return (vfx ?? []).filter(wirkt).map((glied) => ({ art: glied.art, werte: vfxGliedWerteBei(glied, zeit) }));
}

/** Whether the effects of a clip can leave places of its picture transparent. */
export function vfxLoecher({ vfx = [] }: Pick<Clip, 'vfx'>): boolean {
  return vfx.some((glied) => wirkt(glied) && vfxDef(glied.art)!.loecher);
}

/** Whether sliders of a clip's effects move. */
const vfxAnimiert = ({ vfx = [] }: Pick<Clip, 'vfx'>): boolean =>
  vfx.some(
    (glied) => wirkt(glied) && Object.values(glied.kf ?? {}).some((liste) => liste && liste.length > 1),
  );

/** Whether the effects of a clip change while its picture stands still. */
export const vfxBewegt = (clip: Pick<Clip, 'vfx'>): boolean =>
  vfxAnimiert(clip) ||
  (clip.vfx ?? []).some(
    (glied) => wirkt(glied) && vfxDef(glied.art)!.paesse.some((pass) => /\bzeit\b/.test(pass)),
  );

/** Beyond what effects look at, so that nobody meets the edge of it. */
const SPIELRAUM = 0.01;

/**
 * What of a picture effects have to know for a part of it, both in shares of its size; the picture is `form` times as
 * wide as high.
 */
export function vfxBlickfeld(schritte: readonly VfxSchritt[], teil: Rechteck, form: number): Rechteck {
  const umkreise = schritte.map(({ art, werte }) => {
    const { umkreis } = vfxDef(art) ?? {};
    return umkreis?.({ ...vfxStandard(art), ...werte }, form) ?? Number.POSITIVE_INFINITY;
  });
  const weite = umkreise.reduce((summe, umkreis) => summe + umkreis, SPIELRAUM);
  const [links, oben] = [Math.max(0, teil.x - weite / form), Math.max(0, teil.y - weite)];
  return {
    x: links,
    y: oben,
    b: Math.min(1, teil.x + teil.b + weite / form) - links,
    h: Math.min(1, teil.y + teil.h + weite) - oben,
  };
}

/** The effects of a clip that work, each with whether the picture that it gets has no transparent places. */
function mitDeckung(clip: Pick<Clip, 'vfx'>, deckend: boolean) {
  let dicht = deckend;
  return vfxWerteBei(clip, 0).map(({ art, werte }) => {
    const effekt = vfxDef(art)!;
    const einer = { effekt, werte, deckend: dicht };
    dicht &&= !effekt.loecher;
    return einer;
  });
}

/** Whether FFmpeg can compute the effects of a clip. Values that no slider can have are left to the page. */
export const vfxInFfmpeg = (clip: Pick<Clip, 'vfx'>, deckend: boolean): boolean =>
  !vfxAnimiert(clip) &&
  mitDeckung(clip, deckend).every(({ effekt: { ffmpegNurDeckend, regler }, werte, deckend }) => {
    if (ffmpegNurDeckend && !deckend) return false;
    return regler.every(({ key, min, max }) => werte[key]! >= min && werte[key]! <= max);
  });

/** Whether FFmpeg's filters for the effects of a clip also do for a part of its picture. */
export const vfxUeberallGleich = (clip: Pick<Clip, 'vfx'>): boolean =>
  vfxWerteBei(clip, 0).every(({ art }) => vfxDef(art)!.ffmpegUeberallGleich);

/** The effects of such a clip as filters for its picture. */
export const vfxFilter = (clip: Pick<Clip, 'vfx'>, bild: Vfxbild): string[] =>
  mitDeckung(clip, bild.deckend).flatMap(({ effekt, werte, deckend }) =>
    effekt.ffmpeg(werte, { ...bild, deckend }),
  );
