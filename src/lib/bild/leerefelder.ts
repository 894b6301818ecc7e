import { KEINE_ANIMATION } from '../animation/standard.ts';
import { eingefasst } from '../clip/eingefasst.ts';
import { hatKf } from '../keyframes/liste.ts';
import type { Clip, Projekt } from '../projekt/typen.ts';
import type { Sekunden } from '../sekunden.ts';
import { clipsImBild } from './filmclips.ts';
import { clipVerschoben } from './griffzug.ts';
import { lageText, zurueckInsBild } from './leerezelle.ts';
import { bildumriss, huelle, type Umriss } from './umriss.ts';
import { einpassung, istLeer, type Pixelmass, type Platzlage, sichtbarerAnteil } from './zelle.ts';

/** A clip of which nothing shows, because its picture lies beside its place. */
export interface LeeresFeld {
  clip: Clip;
  /** Says where the picture lies. */
  text: string;
  /** The fields that bring it back. */
  neu: Partial<Clip>;
}

/** The upright rectangle around a picture, as the rules of cells take it. */
function platzlage({ platz }: Clip, umriss: Umriss, rahmen: Pixelmass): Platzlage {
  const { x, y, b, h } = huelle(umriss);
  const { zelle } = umriss;
  return {
    projektB: rahmen.b,
    projektH: rahmen.h,
    ...(platz && { platz }),
    quelleB: b,
    quelleH: h,
    scale: 1 / einpassung({ b, h }, zelle, platz?.fuellen),
    posX: (x + b / 2 - zelle.x) / zelle.b - 0.5,
    posY: (y + h / 2 - zelle.y) / zelle.h - 0.5,
  };
}

/** A tiny picture covers next to nothing of its cell either, and yet it is there as soon as this share of it shows. */
const ZU_SEHEN = 0.05;

/** Whether a clip moves, and so may be beside its place for a while. */
const bewegtSich = (clip: Clip): boolean =>
  [clip.animation?.ein, clip.animation?.aus].some((art) => art && art !== KEINE_ANIMATION) ||
  (['posX', 'posY', 'scale'] as const).some((feld) => hatKf(clip, feld));

/** The media clips under the playhead that show nothing of their picture, although they stand still. */
export function leereFelderFinden(projekt: Projekt, playhead: Sekunden<'film'>): LeeresFeld[] {
  const rahmen = { b: projekt.settings.width, h: projekt.settings.height };
  return clipsImBild(projekt, playhead).flatMap((ganzer) => {
    const clip = eingefasst(ganzer);
    const medium = projekt.assets[clip.assetId ?? ''];
    if (clip.type !== 'media' || !medium?.width || !medium.height || bewegtSich(clip)) return [];
    const u = playhead - clip.start;
    const umriss = bildumriss(clip, u, rahmen, { b: medium.width, h: medium.height });
    const lage = platzlage(clip, umriss, rahmen);
    if (!istLeer(lage) || sichtbarerAnteil(lage) > ZU_SEHEN) return [];
    const { posX, posY } = zurueckInsBild(lage);
    const weg = {
      x: (posX - (lage.posX ?? 0)) * umriss.zelle.b,
      y: (posY - (lage.posY ?? 0)) * umriss.zelle.h,
    };
    return [{ clip, text: lageText(lage), neu: clipVerschoben(clip, u, umriss, weg) }];
  });
}
