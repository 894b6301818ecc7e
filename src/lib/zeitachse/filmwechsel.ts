import { bildspuren } from '../bild/bildspuren.ts';
import { kurvenSignatur } from '../clip/signatur.ts';
import { mitQuellbereich } from '../clip/trimmen.ts';
import type { Clip, Projekt } from '../projekt/typen.ts';
import { hatTempoKurve, quelleZuClipZeit } from '../tempo/zeiten.ts';
import { bezugSuche, gespielteAufnahme } from './bezug.ts';
import { filmzeiten, hauptfilm } from './filmzeit.ts';
import { musikspuren } from './musikspuren.ts';
import { BERUEHRUNG, belegen, type Spanne } from './platzierung.ts';
import { clipSpanne, spanneOhne, type Tempowechsel, type Zuwachs } from './zeitkarte.ts';

/**
 * What takes the place of clips, by their ids: the clip itself, in another tempo, with less of its file or with more of it at
 * one end, or pieces of it where they stood; none where it goes.
 */
export type Ersatz = ReadonlyMap<string, readonly Clip[]>;

/** What a change does to the time of the film. */
export interface Filmwechsel {
  /** Stretches that the film loses, in order. */
  luecken: readonly Spanne[];
  /** Those of tracks that lose more than that: music that was cut, and pictures over a film that goes on. */
  spurluecken: ReadonlyMap<string, readonly Spanne[]>;
  /** Clips that are the film and play at another tempo. */
  tempowechsel: readonly Tempowechsel[];
  /** The edge at which it gains time, when a clip got longer. */
  zuwachs?: Zuwachs;
}

/** Some stretches and others in order; those that overlap are one. */
function vereint(spannen: readonly Spanne[], andere: readonly Spanne[]): Spanne[] {
  const alle = [...spannen];
  for (const { start, ende } of andere) belegen({ belegt: new Map([['', alle]]) }, '', start, ende);
  return alle;
}

/** Seconds from which on a clip has got longer, and wasn't only rounded. */
const GEWINN = 1e-4;

/** Seconds by which a ramp that was cut may miss the moments of the whole one. */
const UNMERKLICH = 0.005;

/** Whether a clip plays what it played before at the same times. */
const gleicheMomente = (clip: Clip, neu: Clip): boolean => {
  const [von, bis] = [Math.max(clip.in, neu.in), Math.min(clip.out, neu.out)];
  return [von, (von + bis) / 2, bis].every((quelle) => {
    const [alt, jetzt] = [clip, neu].map((einer) => einer.start + quelleZuClipZeit(einer, quelle));
    return Math.abs(alt! - jetzt!) < UNMERKLICH;
  });
};

/** Whether a clip plays its file at another tempo, and not only another part of it. */
export function anderesTempo(clip: Clip, neu: Clip): boolean {
  if (clip.speed !== neu.speed || hatTempoKurve(clip) !== hatTempoKurve(neu)) return true;
  const { tempoKurve } = mitQuellbereich(clip, { in: neu.in, out: neu.out });
  return kurvenSignatur(tempoKurve) !== kurvenSignatur(neu.tempoKurve) && !gleicheMomente(clip, neu);
}

/**
 * Whether the film runs by a clip: it is that clip, or plays in step with it, as with a second camera of the same talk. Where
 * something else lies under the talk the sound beside it tells. What is only heard, or hidden, sets no pace for others.
 */
export function gibtTaktVor(projekt: Projekt, clip: Clip): boolean {
  const { clips, assets } = projekt;
  const spuren = new Set(bildspuren(projekt).map(({ id }) => id));
  const zuSehen = ({ trackId, type, disabled }: Clip) => spuren.has(trackId) && type === 'media' && !disabled;
  const { start, ende } = clipSpanne(clip);
  const zugleich = (andere: Spanne) => andere.start < ende - BERUEHRUNG && start + BERUEHRUNG < andere.ende;
  const daneben = clips.filter(
    (einer) => einer !== clip && einer.type === 'media' && zugleich(clipSpanne(einer)),
  );
  const zeiten = filmzeiten(projekt, new Set(daneben));
  const film = daneben.filter((einer) => zeiten.get(einer)?.some(zugleich));
  const laeuft = ({ assetId }: Clip) => assets[assetId ?? '']?.kind !== 'image';
  if (!zuSehen(clip) && film.some(laeuft)) return false;
  if (filmzeiten(projekt, new Set([clip])).size) return true;

  const aufnahme = assets[clip.assetId ?? '']?.aufnahme;
  const spielt = (einer: Clip) => gespielteAufnahme(projekt, einer) === aufnahme;
  if (!aufnahme || !zuSehen(clip) || !hauptfilm(projekt).some(spielt)) return false;
  const bezug = bezugSuche(projekt);
  return (film.some(spielt) ? film : daneben).some(
    (einer) => spielt(einer) && bezug(einer, clip) !== 'versetzt',
  );
}

/**
 * The film loses what is cut out of a clip. It loses the time of a clip that goes or gets shorter where nothing else was the
 * film: who deletes an insert doesn't mean the talk under it, and closes only the gap among the inserts. Music is in time
 * with itself, whatever the film does. So many seconds of what is cut out stay as `abstand` between two pieces.
 */
export function filmwechsel(projekt: Projekt, ersatz: Ersatz, abstand = 0): Filmwechsel {
  const musik = musikspuren(projekt);
  const ausFilm: Spanne[] = [];
  const ausSpuren = new Map<string, readonly Spanne[]>();
  const ausSpur = ({ trackId }: Clip, verlorene: readonly Spanne[]) =>
    ausSpuren.set(trackId, vereint(ausSpuren.get(trackId) ?? [], verlorene));
  const kuerzere = new Map<Clip, readonly Spanne[]>();
  const tempowechsel: Tempowechsel[] = [];
  let zuwachs: Zuwachs | undefined;
  for (const clip of projekt.clips) {
    const stuecke = ersatz.get(clip.id);
    if (!stuecke) continue;
    const [erstes] = stuecke;
    const bleibt = erstes?.id === clip.id;
    if (bleibt && anderesTempo(clip, erstes)) {
      if (gibtTaktVor(projekt, clip)) tempowechsel.push({ vorher: clip, nachher: erstes });
      continue;
    }
    const [dazu] = bleibt ? spanneOhne(clipSpanne(erstes), [clipSpanne(clip)]) : [];
    if (dazu && dazu.ende - dazu.start > GEWINN)
      zuwachs = { clip, kante: dazu.start < clip.start ? 'left' : 'right', dauer: dazu.ende - dazu.start };
    const bleibende = stuecke.map((stueck, i) => {
      const { start, ende } = clipSpanne(stueck);
      return { start, ende: i < stuecke.length - 1 ? ende + abstand : ende };
    });
    const verlorene = spanneOhne(clipSpanne(clip), bleibende);
    if (!verlorene.length) continue;
    if (musik.has(clip.trackId)) ausSpur(clip, verlorene);
    else if (erstes && !bleibt) ausFilm.push(...verlorene);
    else kuerzere.set(clip, verlorene);
  }
  for (const [clip, zeiten] of filmzeiten(projekt, new Set(kuerzere.keys())))
    for (const zeit of zeiten) ausFilm.push(...spanneOhne(zeit, spanneOhne(zeit, kuerzere.get(clip)!)));
  const luecken = vereint([], ausFilm);
  if (!luecken.length)
    for (const [clip, verlorene] of kuerzere) if (clip.type === 'media') ausSpur(clip, verlorene);
  return {
    luecken,
    spurluecken: new Map(Array.from(ausSpuren, ([id, eigene]) => [id, vereint(luecken, eigene)])),
    tempowechsel,
    ...(zuwachs && { zuwachs }),
  };
}
