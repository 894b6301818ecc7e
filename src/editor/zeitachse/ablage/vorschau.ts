import { hatBild, STICKER_DAUER, spurartFuer, TEXT_DAUER } from '../../../lib/clip/bauen.ts';
import type { Projekt, Spur, Spurart } from '../../../lib/projekt/typen.ts';
import { belegungVon, spurFinden } from '../../../lib/zeitachse/platzierung.ts';
import type { Ziehdaten } from '../../ziehen/ziehdaten.ts';
import type { Landeplatz } from '../achse.ts';

/** What a tile would put on the timeline: its length, and the kind of track that it needs. */
function fracht(
  { assets }: Projekt,
  payload: Ziehdaten,
  spurart: Spurart,
): { art: Spurart; dauer: number } | null {
  switch (payload.kind) {
    case 'asset': {
      const { assetId, teil } = payload;
      const medium = assets[assetId];
      if (!medium) return null;
      const passt = spurart === 'video' ? hatBild(medium) : medium.hasAudio;
      return {
        art: passt ? spurart : spurartFuer(medium),
        dauer: teil ? teil.bis - teil.von : medium.duration,
      };
    }
    case 'datei': {
      const passt = spurart === 'video' ? payload.hatBild : payload.hatTon;
      return { art: passt ? spurart : payload.hatBild ? 'video' : 'audio', dauer: payload.dauer };
    }
    case 'text':
      return { art: 'video', dauer: TEXT_DAUER };
    case 'sticker':
      return { art: 'video', dauer: STICKER_DAUER };
    default:
      return null;
  }
}

/** Seconds that a dragged tile would take on a track; 0 for what makes no clip. */
export const ablageDauer = (projekt: Projekt, payload: Ziehdaten, { kind }: Spur): number =>
  fracht(projekt, payload, kind)?.dauer ?? 0;

/** Whether a dragged tile is sound without a picture. */
export const istTon = (projekt: Projekt, payload: Ziehdaten): boolean =>
  fracht(projekt, payload, 'video')?.art === 'audio';

/** Where a dragged tile would land if it were dropped on a track at a time; null for what makes no clip. */
export function ablageVorschau(
  projekt: Projekt,
  payload: Ziehdaten,
  spur: Spur,
  start: number,
): Landeplatz | null {
  const ware = fracht(projekt, payload, spur.kind);
  if (!ware) return null;
  const wunschSpur = ware.art === spur.kind ? spur.id : null;
  const film = payload.kind === 'asset' || payload.kind === 'datei';
  return { ...spurFinden(belegungVon(projekt), { ...ware, wunschSpur, start, film }), art: ware.art };
}
