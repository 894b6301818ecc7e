import { spurDarueber } from '../bild/spurmatte.ts';
import { kurvenSignatur } from '../clip/signatur.ts';
import type { Clip, Medium, Projekt } from '../projekt/typen.ts';
import { dateianfang } from '../tempo/dauer.ts';
import { type Klangbezug, klangbezug, klingtNachRede } from '../ton/gleichklang.ts';
import { hauptfilm } from './filmzeit.ts';
import { istMusikspur } from './masse.ts';
import { BERUEHRUNG, type Spanne } from './platzierung.ts';
import { ueberschneidungSuche } from './ueberschneidung.ts';
import { clipSpanne } from './zeitkarte.ts';

/**
 * What becomes of a clip during which the film loses time: it loses the same, it goes along as a whole, from the moment at
 * which it began to that at which it ended, or it runs on.
 */
export type Begleitung = 'geschnitten' | 'ganz' | 'laeuftWeiter';

/** The share of a clip's time beside the film in which its sound must belong there. Short files may agree by chance. */
const ANTEIL = 0.25;

/** So many clips of the film are enough to tell. Sound that ran on over many cuts lies to each of them in another way. */
const PROBEN = 20;

/** Seconds of the longest picture that is laid over a film. What is longer was recorded beside it. */
const LAENGSTES_SCHNITTBILD = 20;

/** A pair of files as they lie to each other: all pieces of two recordings that run in step have the same. */
const lage = (a: Clip, b: Clip): string =>
  [a, b]
    .flatMap(({ assetId, speed, tempoKurve }) => [assetId, speed, kurvenSignatur(tempoKurve)])
    .concat((dateianfang(a) - dateianfang(b)).toFixed(2))
    .join('|');

/** Tells of two clips what their files have to do with each other, by their sound; each pair is looked at once. */
export function bezugSuche({
  assets,
}: Pick<Projekt, 'assets'>): (film: Clip, daneben: Clip) => Klangbezug | null {
  const bekannt = new Map<string, Klangbezug | null>();
  return (film, daneben) => {
    const frage = lage(film, daneben);
    let bezug = bekannt.get(frage);
    if (bezug === undefined) {
      const [medium, anderes] = [assets[film.assetId ?? ''], assets[daneben.assetId ?? '']];
      bezug =
        medium && anderes ? klangbezug({ clip: film, medium }, { clip: daneben, medium: anderes }) : null;
      bekannt.set(frage, bezug);
    }
    return bezug;
  };
}

/** The file of a clip as if it had also heard what others play at the same time. */
function gemeinsam(film: Clip, andere: readonly Clip[], assets: Projekt['assets']): Medium {
  const medium = assets[film.assetId!]!;
  const jeSpitze = medium.duration / medium.peaks!.length;
  const peaks = medium.peaks!.map((laut, i) => {
    const zeit = film.start + ((i + 0.5) * jeSpitze - film.in) / (film.speed || 1);
    return andere.reduce((lauteste, clip) => {
      const { peaks: ihre = [], duration } = assets[clip.assetId!]!;
      const stelle = clip.in + (zeit - clip.start) * (clip.speed || 1);
      return Math.max(lauteste, ihre[Math.floor((stelle * ihre.length) / duration)] ?? 0);
    }, laut);
  });
  return { ...medium, id: `${medium.id}+`, peaks };
}

/** Tells what becomes of the clips beside some that are replaced. */
export function begleitungSuche(projekt: Projekt, ersetzte: readonly Clip[]): (clip: Clip) => Begleitung {
  const { tracks, clips, assets } = projekt;
  const spuren = new Map(tracks.map((spur) => [spur.id, spur]));
  const film = new Set(hauptfilm(projekt));
  const filmBei = ueberschneidungSuche(
    Array.from(new Set([...film, ...ersetzte]))
      .filter(({ type }) => type === 'media')
      .map((clip) => ({ clip, ...clipSpanne(clip) })),
  );
  const matten = clips
    .filter(({ spurmatte }) => spurmatte)
    .map((clip) => ({ spurId: spurDarueber(tracks, clip.trackId)?.id, ...clipSpanne(clip) }));
  const bezug = bezugSuche(projekt);

  /** The clips of the film beside another one, the longest first. */
  const beimFilm = (clip: Clip) => {
    const spanne = clipSpanne(clip);
    return (
      filmBei(spanne)
        .filter((einer) => einer.clip !== clip)
        .map((einer) => ({
          clip: einer.clip,
          dauer: Math.min(spanne.ende, einer.ende) - Math.max(spanne.start, einer.start),
        }))
        // What only touches it says nothing.
        .filter(({ dauer }) => dauer > BERUEHRUNG)
        .sort((a, b) => b.dauer - a.dauer)
    );
  };

  const spricht = ({ type, trackId, assetId }: Clip): boolean =>
    type === 'media' && !istMusikspur(spuren.get(trackId)!) && klingtNachRede(assets[assetId ?? '']) === true;
  let stimmenBei: ReturnType<typeof ueberschneidungSuche<{ clip: Clip } & Spanne>> | undefined;
  const antworten = new Map<string, boolean>();

  /**
   * Whether somebody speaks when all others beside him are silent. Of four people on clean microphones each speaks so
   * seldom that two of them alone tell nothing.
   */
  const antwortetAllen = (clip: Clip): boolean => {
    const film = beimFilm(clip)[0]?.clip;
    if (!film || spuren.get(clip.trackId)?.kind !== 'audio' || !spricht(clip) || !spricht(film)) return false;
    stimmenBei ??= ueberschneidungSuche(
      clips.filter(spricht).map((einer) => ({ clip: einer, ...clipSpanne(einer) })),
    );
    // Pieces of one recording that lie alike count once.
    const andere = new Map(
      stimmenBei(clipSpanne(clip))
        .filter((einer) => einer.clip.assetId !== clip.assetId && einer.clip.assetId !== film.assetId)
        .map((einer) => [lage(einer.clip, clip), einer.clip]),
    );
    if (!andere.size) return false;
    const frage = [lage(film, clip), ...[...andere.keys()].sort()].join('\n');
    let antwort = antworten.get(frage);
    if (antwort === undefined) {
      const alle = gemeinsam(film, [...andere.values()], assets);
      antwort =
        klangbezug({ clip: film, medium: alle }, { clip, medium: assets[clip.assetId!]! }) !== 'fremd';
      antworten.set(frage, antwort);
    }
    return antwort;
  };

  /** Whether a clip belongs to the film beside it. Where nothing can be known it does: sync comes first. */
  const gehoertDazu = (clip: Clip): boolean => {
    const { start, ende } = clipSpanne(clip);
    // What is keyed or cut out shows together with what lies under it, and so does what cuts that out.
    if (clip.chroma?.an || clip.kiMaske?.an || clip.spurmatte) return true;
    if (matten.some((matte) => matte.spurId === clip.trackId && matte.start < ende && start < matte.ende))
      return true;
    const dauern = { dabei: 0, fremd: 0 };
    for (const einer of beimFilm(clip).slice(0, PROBEN))
      dauern[bezug(einer.clip, clip) === 'fremd' ? 'fremd' : 'dabei'] += einer.dauer;
    return dauern.dabei >= (dauern.dabei + dauern.fremd) * ANTEIL || antwortetAllen(clip);
  };

  let strecken: Map<string, number> | undefined;
  const streckenname = (clip: Clip): string => {
    const [laengster] = beimFilm(clip);
    return laengster ? lage(laengster.clip, clip) : clip.id;
  };
  /** Seconds for which a file runs in step with the film, in all its pieces: a cut recording is no short picture. */
  const strecke = (clip: Clip): number => {
    if (!strecken) {
      strecken = new Map();
      for (const einer of clips) {
        if (einer.type !== 'media' || spuren.get(einer.trackId)?.kind !== 'video') continue;
        const { start, ende } = clipSpanne(einer);
        const name = streckenname(einer);
        strecken.set(name, (strecken.get(name) ?? 0) + ende - start);
      }
    }
    return strecken.get(streckenname(clip)) ?? 0;
  };

  return (clip) => {
    const spur = spuren.get(clip.trackId)!;
    if (clip.type !== 'media' || assets[clip.assetId ?? '']?.kind === 'image') return 'ganz';
    if (istMusikspur(spur)) return 'laeuftWeiter';
    // Where the pauses of another recording go, the film itself goes along.
    if ((spur.kind === 'video' && film.has(clip)) || gehoertDazu(clip)) return 'geschnitten';
    if (spur.kind === 'audio') return 'laeuftWeiter';
    return strecke(clip) > LAENGSTES_SCHNITTBILD ? 'geschnitten' : 'ganz';
  };
}
