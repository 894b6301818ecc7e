import type { Clip, Medium, Projekt } from '../projekt/typen.ts';
import { dateiabstand, gleichesTempo } from '../tempo/zeiten.ts';
import { type Klangbezug, klangbezug } from '../ton/gleichklang.ts';

/**
 * What two clips have to do with each other.
 *
 * - `gleich`: they play the same sound at the same time, as a second camera, a recorder or split sound does.
 * - `verwandt`: they belong to one talk, and each hears somebody else.
 * - `versetzt`: they were recorded together, but don't play the same moment now.
 * - `fremd`: nothing.
 */
export type Bezug = Exclude<Klangbezug, 'offen'> | 'versetzt';

/** The recording that a file has a part of, as the project knows since somebody has heard it in step with others. */
const aufnahmeVon = ({ id, aufnahme }: Medium): string => aufnahme ?? id;

/** The recording that a clip plays; undefined for one without a file. */
export function gespielteAufnahme(
  { assets }: Pick<Projekt, 'assets'>,
  { assetId }: Clip,
): string | undefined {
  const medium = assets[assetId ?? ''];
  return medium && aufnahmeVon(medium);
}

/** By how many seconds a file may miss itself and is still heard as one sound. */
const GLEICHZEITIG = 0.1;

/** A pair of files as they lie to each other: all pieces of two recordings that run in step have the same. */
export const lage = (film: Clip, daneben: Clip): string =>
  gleichesTempo(film, daneben)
    ? `${film.assetId}|${daneben.assetId}|${dateiabstand(daneben, film).toFixed(2)}`
    : `${film.id}|${daneben.id}`;

/** It costs too much to listen anew after each edit. */
const gehoert = new WeakMap<Medium, WeakMap<Medium, Map<string, Klangbezug | null>>>();

/** What is heard of two files as they lie to each other; `abstand` as for `klangbezug`. */
export function hoeren(film: Medium, daneben: Medium, abstand: number): Klangbezug | null {
  const neben = gehoert.get(film) ?? new WeakMap<Medium, Map<string, Klangbezug | null>>();
  const lagen = neben.get(daneben) ?? new Map<string, Klangbezug | null>();
  gehoert.set(film, neben.set(daneben, lagen));
  const frage = abstand.toFixed(2);
  let bezug = lagen.get(frage);
  if (bezug === undefined) {
    bezug = klangbezug(film, daneben, abstand);
    lagen.set(frage, bezug);
  }
  return bezug;
}

/**
 * Who belongs together: everybody who must know asks here, for as many pairs of clips that play at the same time as he likes.
 * Null where nothing can be known yet, or at all; an edit then takes them to belong together, since sync comes first.
 */
export function bezugSuche({ assets }: Pick<Projekt, 'assets'>): (film: Clip, daneben: Clip) => Bezug | null {
  return (film, daneben) => {
    const [medium, anderes] = [assets[film.assetId ?? ''], assets[daneben.assetId ?? '']];
    if (!medium || !anderes) return null;
    const zusammen = aufnahmeVon(medium) === aufnahmeVon(anderes);
    const abstand = gleichesTempo(film, daneben) ? dateiabstand(daneben, film) : Number.NaN;
    if (medium === anderes) return Math.abs(abstand) < GLEICHZEITIG ? 'gleich' : 'versetzt';
    const bezug = Number.isNaN(abstand) ? 'fremd' : hoeren(medium, anderes, abstand);
    // Whoever lays a short sound beside a film means what is said there; a short picture over it is one of its own.
    if (bezug === 'offen') return zusammen || anderes.kind === 'audio' ? 'verwandt' : 'fremd';
    return bezug === 'fremd' && zusammen ? 'versetzt' : bezug;
  };
}
