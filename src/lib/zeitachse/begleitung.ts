import { spurDarueber } from '../bild/spurmatte.ts';
import type { Clip, Projekt } from '../projekt/typen.ts';
import { bezugSuche, gespielteAufnahme, lage } from './bezug.ts';
import { hauptfilm } from './filmzeit.ts';
import { musikspuren } from './musikspuren.ts';
import { BERUEHRUNG } from './platzierung.ts';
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
  const musik = musikspuren(projekt);
  const aufnahme = (clip: Clip) => gespielteAufnahme(projekt, clip);
  const gezeigte = new Set(
    [...film]
      .filter(({ trackId }) => spuren.get(trackId)?.kind === 'video')
      .concat(ersetzte)
      .map(aufnahme),
  );

  /** The clips of the film beside another one. */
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
    );
  };

  /** Whether some clips belong to the film beside them. Where nothing can be known they do: sync comes first. */
  const gehoerenDazu = (stuecke: readonly Clip[]): boolean => {
    const dauern = { dabei: 0, fremd: 0 };
    const daneben = stuecke.flatMap((clip) => beimFilm(clip).map((einer) => ({ ...einer, stueck: clip })));
    for (const { clip, stueck, dauer } of daneben.sort((a, b) => b.dauer - a.dauer).slice(0, PROBEN)) {
      const seiner = bezug(clip, stueck);
      const fremd = seiner === 'fremd' || seiner === 'versetzt';
      if (!fremd && seiner && aufnahme(clip) === aufnahme(stueck)) return true;
      dauern[fremd ? 'fremd' : 'dabei'] += dauer;
    }
    return dauern.dabei >= (dauern.dabei + dauern.fremd) * ANTEIL;
  };

  const toene = new Map<string | undefined, boolean>();
  /** All sound of a recording has one answer, also out of step and where something else covers its picture. */
  const tonGehoertDazu = (clip: Clip): boolean => {
    const seine = aufnahme(clip);
    const bekannt = toene.get(seine);
    if (bekannt !== undefined) return bekannt;
    const stuecke = () =>
      clips.filter((einer) => spuren.get(einer.trackId)?.kind === 'audio' && aufnahme(einer) === seine);
    const dazu = gezeigte.has(seine) || gehoerenDazu(stuecke());
    toene.set(seine, dazu);
    return dazu;
  };

  /** What is keyed or cut out shows together with what lies under it, and so does what cuts that out. */
  const istVerbunden = (clip: Clip): boolean => {
    const { start, ende } = clipSpanne(clip);
    return (
      Boolean(clip.chroma?.an || clip.kiMaske?.an || clip.spurmatte) ||
      matten.some((matte) => matte.spurId === clip.trackId && matte.start < ende && start < matte.ende)
    );
  };

  let strecken: Map<string, number> | undefined;
  const streckenname = (clip: Clip): string => {
    const [laengster] = beimFilm(clip).sort((a, b) => b.dauer - a.dauer);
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
    const medium = assets[clip.assetId ?? ''];
    if (clip.type !== 'media' || medium?.kind === 'image') return 'ganz';
    if (musik.has(spur.id)) return 'laeuftWeiter';
    // A camera of a talk that nobody sees goes with the sound.
    const unsichtbar = spur.kind === 'audio' || ((spur.hidden || clip.disabled) && medium?.aufnahme);
    if (unsichtbar) return tonGehoertDazu(clip) ? 'geschnitten' : 'laeuftWeiter';
    // Where the pauses of another recording go, the film itself goes along.
    if (film.has(clip) || istVerbunden(clip) || gehoerenDazu([clip])) return 'geschnitten';
    return strecke(clip) > LAENGSTES_SCHNITTBILD ? 'geschnitten' : 'ganz';
  };
}
