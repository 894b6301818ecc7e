import type { Clip, Projekt } from '../projekt/typen.ts';
import type { Sekunden } from '../sekunden.ts';
import { clipEnde } from '../tempo/dauer.ts';
import { quelleZuClipZeit, quellZeitBei } from '../tempo/zeiten.ts';
import { lautIn } from '../ton/rede.ts';
import { spurStumm } from '../ton/stumm.ts';
import { begleitungSuche } from './begleitung.ts';
import { bezugSuche } from './bezug.ts';
import type { Spanne } from './platzierung.ts';
import { ueberschneidungSuche } from './ueberschneidung.ts';
import { clipSpanne, spanneOhne } from './zeitkarte.ts';

/** A stretch of a file, such as a pause. */
interface Stelle {
  von: Sekunden<'datei'>;
  bis: Sekunden<'datei'>;
}

/** Seconds of the shortest pause that is left between what several people say. */
const KUERZESTE_PAUSE = 0.1;

const imFilm = (clip: Clip, { von, bis }: Stelle): Spanne => ({
  start: clip.start + quelleZuClipZeit(clip, von),
  ende: clip.start + quelleZuClipZeit(clip, bis),
});

/**
 * Gives the recordings beside a clip that lose time with it, if that is one of `ziele`, and in which somebody else may speak.
 * What is muted counts as well, since that may change; but not a camera that only hears the same.
 */
export function mitsprecherSuche(projekt: Projekt, ziele: readonly Clip[]): (clip: Clip) => Clip[] {
  const { clips, assets, tracks } = projekt;
  const begleitung = begleitungSuche(projekt, ziele);
  const bezug = bezugSuche(projekt);
  const gemeint = new Set(ziele);
  const stummeSpuren = new Set(tracks.filter((spur) => spurStumm(spur, tracks)).map(({ id }) => id));
  const stumm = ({ muted, volume, trackId }: Clip) => muted || volume === 0 || stummeSpuren.has(trackId);
  const aufnahmenBei = ueberschneidungSuche(
    clips
      .filter(
        ({ type, assetId, disabled }) => type === 'media' && !disabled && assets[assetId ?? '']?.hasAudio,
      )
      .map((clip) => ({ clip, ...clipSpanne(clip) })),
  );
  const verliertMit = (clip: Clip) => {
    const art = gemeint.has(clip) ? 'geschnitten' : begleitung(clip);
    return art === 'geschnitten' || (art === 'ganz' && !stumm(clip));
  };
  return (clip) =>
    aufnahmenBei(clipSpanne(clip)).flatMap(({ clip: anderer }) => {
      if (anderer === clip || !verliertMit(anderer)) return [];
      const hoertGleiches = bezug(clip, anderer) === 'gleich';
      return hoertGleiches && (anderer.assetId === clip.assetId || stumm(anderer)) ? [] : [anderer];
    });
}

/** What is left of a clip's pauses where others, whose own pauses are known, say nothing either. */
export function gemeinsamePausen<P extends Stelle>(
  clip: Clip,
  pausen: readonly P[],
  andere: readonly { clip: Clip; pausen: readonly Stelle[] }[],
): P[] {
  if (!andere.length) return [...pausen];
  const reden = andere.map((anderer) =>
    spanneOhne(
      clipSpanne(anderer.clip),
      anderer.pausen.map((pause) => imFilm(anderer.clip, pause)),
    ),
  );
  const inDatei = (zeit: number) => quellZeitBei(clip, zeit - clip.start);
  return pausen.flatMap((pause) => {
    const ganze = [imFilm(clip, pause)];
    return reden
      .reduce((rest, rede) => rest.flatMap((teil) => spanneOhne(teil, rede)), ganze)
      .filter(({ start, ende }) => ende - start >= KUERZESTE_PAUSE)
      .map(({ start, ende }) => ({ ...pause, von: inDatei(start), bis: inDatei(ende) }));
  });
}

/** Those spots of a clip, such as its filler words, over which nobody else speaks into another microphone. */
export function ohneZwischenrede<S extends Stelle>(
  { assets }: Pick<Projekt, 'assets'>,
  clip: Clip,
  stellen: readonly S[],
  andere: readonly Clip[],
): S[] {
  const bezug = bezugSuche({ assets });
  const fremde = andere.filter((anderer) => bezug(clip, anderer) !== 'gleich');
  return stellen.filter((stelle) => {
    const { start, ende } = imFilm(clip, stelle);
    return !fremde.some((anderer) => {
      const [von, bis] = [Math.max(start, anderer.start), Math.min(ende, clipEnde(anderer))];
      const quelle = (zeit: number) => quellZeitBei(anderer, zeit - anderer.start);
      return von < bis && lautIn(assets[anderer.assetId ?? '']!, quelle(von), quelle(bis));
    });
  });
}
