import { spurDarueber } from '../bild/spurmatte.ts';
import { kurvenSignatur } from '../clip/signatur.ts';
import type { Clip, Projekt } from '../projekt/typen.ts';
import { clipDauer } from '../tempo/dauer.ts';
import { gleichklang } from '../ton/gleichklang.ts';
import { filmclips } from './filmzeit.ts';
import { istMusikspur } from './masse.ts';
import { clipSpanne } from './zeitkarte.ts';

/**
 * What becomes of a clip during which the film loses time: it loses the same, it goes along as a whole, from the moment at
 * which it began to that at which it ended, or it runs on.
 */
export type Begleitung = 'geschnitten' | 'ganz' | 'laeuftWeiter';

/** From so much on two sounds have to do with each other. */
const VERWANDT = 0.25;

/** The share of a clip's time beside the film in which that must be so. Short files may agree by chance. */
const ANTEIL = 0.25;

/** Seconds of the longest picture that is laid over a film. What is longer was recorded beside it. */
const LAENGSTES_SCHNITTBILD = 20;

/** Tells of two clips whether their files sound related. Where nothing can be known they are: sync comes first. */
function verwandtschaft({ assets }: Pick<Projekt, 'assets'>): (a: Clip, b: Clip) => boolean {
  /** By files and how they lie to each other: all pieces of two recordings ask the same. */
  const bekannt = new Map<string, boolean>();
  const anfang = ({ start, in: von, speed }: Clip) => start - von / (speed || 1);
  const inhalt = ({ assetId, speed, tempoKurve }: Clip) => [assetId, speed, kurvenSignatur(tempoKurve)];
  return (a, b) => {
    const frage = [...inhalt(a), ...inhalt(b), (anfang(a) - anfang(b)).toFixed(2)].join('|');
    let antwort = bekannt.get(frage);
    if (antwort === undefined) {
      const [medium, anderes] = [assets[a.assetId ?? ''], assets[b.assetId ?? '']];
      const klang = medium && anderes ? gleichklang({ clip: a, medium }, { clip: b, medium: anderes }) : null;
      // Also who is silent while the other one speaks belongs to the talk; a short picture may be so by chance.
      antwort = klang === null || (anderes?.kind === 'audio' ? Math.abs(klang) : klang) > VERWANDT;
      bekannt.set(frage, antwort);
    }
    return antwort;
  };
}

/** Tells what becomes of the clips beside some that are replaced. */
export function begleitungSuche(projekt: Projekt, ersetzte: readonly Clip[]): (clip: Clip) => Begleitung {
  const { tracks, clips, assets } = projekt;
  const spuren = new Map(tracks.map((spur) => [spur.id, spur]));
  const film = Array.from(new Set([...filmclips(projekt), ...ersetzte]))
    .filter(({ type }) => type === 'media')
    .map((clip) => ({ clip, ...clipSpanne(clip) }));
  const matten = clips
    .filter(({ spurmatte }) => spurmatte)
    .map((clip) => ({ spurId: spurDarueber(tracks, clip.trackId)?.id, ...clipSpanne(clip) }));
  const verwandt = verwandtschaft(projekt);

  const gehoertDazu = (clip: Clip): boolean => {
    const { start, ende } = clipSpanne(clip);
    // What is keyed or cut out shows together with what lies under it, and so does what cuts that out.
    if (clip.chroma?.an || clip.kiMaske?.an || clip.spurmatte) return true;
    if (matten.some((matte) => matte.spurId === clip.trackId && matte.start < ende && start < matte.ende))
      return true;
    let [daneben, davon] = [0, 0];
    for (const einer of film) {
      const dauer = Math.min(ende, einer.ende) - Math.max(start, einer.start);
      if (dauer <= 0 || einer.clip === clip) continue;
      daneben += dauer;
      if (verwandt(einer.clip, clip)) davon += dauer;
    }
    return davon >= daneben * ANTEIL;
  };
  return (clip) => {
    const spur = spuren.get(clip.trackId)!;
    if (clip.type !== 'media' || assets[clip.assetId ?? '']?.kind === 'image') return 'ganz';
    if (istMusikspur(spur)) return 'laeuftWeiter';
    if (gehoertDazu(clip)) return 'geschnitten';
    if (spur.kind === 'audio') return 'laeuftWeiter';
    return clipDauer(clip) > LAENGSTES_SCHNITTBILD ? 'geschnitten' : 'ganz';
  };
}
