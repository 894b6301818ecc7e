import { bildspuren } from '../bild/bildspuren.ts';
import type { Clip, Projekt } from '../projekt/typen.ts';
import { clipDauer } from '../tempo/dauer.ts';
import { klingtNachRede } from '../ton/rede.ts';
import { musikspuren } from './musikspuren.ts';
import { BERUEHRUNG, belegen, type Spanne } from './platzierung.ts';
import { clipSpanne, spanneOhne } from './zeitkarte.ts';

type Schnitt = Pick<Projekt, 'tracks' | 'clips' | 'assets'>;

/** Stills beside which other videos run for more than this share of the time are their backdrop, and no shots of the film. */
const UEBERDECKT = 0.5;

/** The video tracks whose stills are the backdrop of videos on other tracks, or lie over them. */
function hintergrundspuren({ tracks, clips, assets }: Schnitt): ReadonlySet<string> {
  const dauern = new Map(bildspuren({ tracks }).map(({ id }) => [id, { alles: 0, videos: 0 }]));
  for (const clip of clips) {
    const hier = dauern.get(clip.trackId);
    if (!hier || clip.type !== 'media' || clip.disabled) continue;
    const dauer = clipDauer(clip);
    hier.alles += dauer;
    if (assets[clip.assetId ?? '']?.kind !== 'image') hier.videos += dauer;
  }
  const videos = Array.from(dauern.values()).reduce((summe, hier) => summe + hier.videos, 0);
  const ueberdeckt = ([, hier]: [string, { alles: number; videos: number }]) =>
    videos - hier.videos > hier.alles * UEBERDECKT;
  return new Set(
    Array.from(dauern)
      .filter(ueberdeckt)
      .map(([id]) => id),
  );
}

/**
 * How much a clip is the film itself, and not something over or beside it; the least number is the most. Videos and
 * photos among them come first, then other stills, titles, speech and other sound, and of each kind what lies lowest.
 * Null for what has no time of the film: subtitles, music, titles over mere sound, and locked tracks, which stay.
 */
function filmrang({ tracks, clips, assets }: Schnitt): (clip: Clip) => number | null {
  const spuren = new Map(tracks.map((spur) => [spur.id, spur]));
  const mitBild = clips.some(
    ({ type, trackId }) => type === 'media' && spuren.get(trackId)?.kind === 'video',
  );
  const hintergruende = hintergrundspuren({ tracks, clips, assets });
  const musik = musikspuren({ tracks, clips, assets });
  return ({ type, assetId, trackId, disabled, istUntertitel }) => {
    const spur = spuren.get(trackId);
    if (!spur || spur.locked || istUntertitel || musik.has(trackId)) return null;
    if (type !== 'media' && !mitBild) return null;
    const medium = assets[assetId ?? ''];
    const merkmale = [
      disabled || spur.hidden,
      spur.kind === 'audio' && klingtNachRede(medium) === false,
      spur.kind === 'audio',
      type !== 'media',
      medium?.kind === 'image' && hintergruende.has(trackId),
    ];
    const stufe = merkmale.indexOf(true);
    return (stufe < 0 ? 0 : merkmale.length - stufe) * 1000 + spur.index;
  };
}

/** When some clips are the film: nothing else goes on there that is more of it. Those that never are don't appear. */
export function filmzeiten(schnitt: Schnitt, clips: ReadonlySet<Clip>): ReadonlyMap<Clip, readonly Spanne[]> {
  const rang = filmrang(schnitt);
  const geordnet = schnitt.clips
    .flatMap((clip) => {
      const stufe = rang(clip);
      return stufe === null ? [] : [{ clip, stufe, gefragt: clips.has(clip) }];
    })
    // Neighbours of a track may overlap a little, which mustn't leave a gap there.
    .sort((a, b) => a.stufe - b.stufe || Number(b.gefragt) - Number(a.gefragt));
  const belegt = new Map<string, Spanne[]>([['', []]]);
  const zeiten = new Map<Clip, readonly Spanne[]>();
  for (const { clip, gefragt } of geordnet) {
    const spanne = clipSpanne(clip);
    const frei = gefragt
      ? spanneOhne(spanne, belegt.get('')!).filter(({ start, ende }) => ende - start > BERUEHRUNG)
      : [];
    if (frei.length) zeiten.set(clip, frei);
    belegen({ belegt }, '', spanne.start, spanne.ende);
  }
  return zeiten;
}

/** Those of some clips that are the film most of their time; the others lie over them or beside them. */
export function hauptfilm(schnitt: Schnitt): Clip[] {
  const zeiten = filmzeiten(schnitt, new Set(schnitt.clips));
  const dauer = (clip: Clip) => zeiten.get(clip)?.reduce((summe, { start, ende }) => summe + ende - start, 0);
  return schnitt.clips.filter((clip) => (dauer(clip) ?? 0) > clipDauer(clip) / 2);
}
