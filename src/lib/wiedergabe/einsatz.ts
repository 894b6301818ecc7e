import { mitEigenenUebergaengen } from '../bild/eigeneuebergaenge.ts';
import { filmschichten, fragezeitFuer, schichtclips } from '../bild/filmschichten.ts';
import { BILDSPIELRAUM } from '../bild/spielraum.ts';
import { matteFuer } from '../bild/spurmatte.ts';
import { geltendeUebergaenge, spurbild, type Uebergangsseite, uebergangsSeiten } from '../bild/uebergang.ts';
import { clipsUnterKopf, inZeichenfolge } from '../bild/unterkopf.ts';
import { hatBild } from '../clip/bauen.ts';
import { geber } from '../clip/geber.ts';
import type { Clip, Medium, Projekt, Spur } from '../projekt/typen.ts';
import type { Sekunden } from '../sekunden.ts';
import { quellZeitBei, tempoBeiZeit } from '../tempo/zeiten.ts';
import { clipLautstaerke } from '../ton/lautstaerke.ts';
import { fortsetzungen } from './fortsetzung.ts';

/** What one clip wants of its media element at a time. */
export interface Einsatz {
  clip: Clip;
  medium: Medium;
  /** Name of the element: the id of the clip for which it was made. */
  element: string;
  /** Another clip under the playhead drives the element; this one only shows its picture. */
  geteilt: boolean;
  /** Second of the file that the clip shows. */
  quellzeit: Sekunden<'datei'>;
  tempo: number;
  /** The element plays; otherwise it stands at `quellzeit`. */
  laeuft: boolean;
  /** 0 is silent; above 1 louder than the file. */
  lautstaerke: number;
  /** The frame isn't whole without the clip's picture. */
  sichtbar: boolean;
}

/** Seconds before its start for which a clip is made ready, so that no cut has to wait. */
const VORLAUF = 1;
/** Seconds before its start at which a clip's element begins to play, and the time that it takes to get going. */
const ANLAUF = 0.4;
const ANLAUF_KURZ = 0.07;
/** Clips of a track that are made ready at once. */
const VORLAUF_CLIPS = 2;

/** Second of the file that a clip shows at a time of the timeline. */
export function quellZeitImClip(clip: Clip, zeit: Sekunden<'film'>): Sekunden<'datei'> {
  return quellZeitBei(clip, Math.max(0, zeit - clip.start));
}

/**
 * The clips that a track shows at a time, as they are at another; in a transition not all of them at that one. What cuts
 * out its incoming clip stands at its first frame, too, when it only begins with that.
 */
function auftritte(
  projekt: Projekt,
  spur: Spur,
  gezeigte: ReadonlySet<Clip>,
  gefragt: Sekunden<'film'>,
  zeit: Sekunden<'film'>,
): (Uebergangsseite & { wartet?: true })[] {
  const jetzt = (clip: Clip): Uebergangsseite => ({ clip, zeit, laeuft: true });
  if (spur.kind === 'audio') return clipsUnterKopf(projekt, spur.id, zeit).map(jetzt);
  const laufende = spurbild(projekt, spur.id, gefragt).flatMap((teil) =>
    teil.art === 'clip' ? [jetzt(teil.clip)] : uebergangsSeiten(teil.geltend, zeit),
  );
  const wartende = [...gezeigte].filter(
    (clip) => clip.trackId === spur.id && !laufende.some((einer) => einer.clip === clip),
  );
  return [
    ...laufende,
    ...wartende.map((clip) => ({
      clip,
      zeit: Math.max(zeit, clip.start),
      laeuft: false,
      wartet: true as const,
    })),
  ];
}

function einsatz(projekt: Projekt, clip: Clip, zeit: Sekunden<'film'>): Einsatz | null {
  const medium = clip.assetId ? projekt.assets[clip.assetId] : undefined;
  if (clip.type !== 'media' || !medium) return null;
  const teilt = geber(projekt, clip, zeit);
  const eigner = (teilt ?? clip).id;
  return {
    clip,
    medium,
    element: fortsetzungen(projekt).get(eigner) ?? eigner,
    geteilt: teilt !== null,
    quellzeit: quellZeitImClip(clip, zeit),
    tempo: tempoBeiZeit(clip, zeit - clip.start),
    laeuft: false,
    lautstaerke: 0,
    sichtbar: false,
  };
}

/** What the media elements have to do while the playhead plays or stands at a time, the lowest track first. */
export function einsaetze(gespielt: Projekt, zeit: Sekunden<'film'>, spielt: boolean): Einsatz[] {
  const projekt = mitEigenenUebergaengen(gespielt);
  const gefragt = spielt ? zeit : fragezeitFuer(zeit, projekt.settings.fps);
  const gezeigte = new Set(filmschichten(projekt, gefragt).flatMap(schichtclips));
  return projekt.tracks
    .toSorted((a, b) => a.index - b.index)
    .flatMap((spur) => {
      return auftritte(projekt, spur, gezeigte, gefragt, zeit).flatMap((auftritt) => {
        const { clip, zeit: clipzeit, laeuft, wartet } = auftritt;
        const seiner = einsatz(projekt, clip, clipzeit);
        // The element that it will have may still be playing the clip before it.
        const grund = seiner && wartet ? { ...seiner, element: clip.id, geteilt: false } : seiner;
        const sichtbar = gezeigte.has(clip) && grund !== null && hatBild(grund.medium);
        // A hidden track is heard all the same.
        if (!grund || (!sichtbar && !grund.medium.hasAudio)) return [];
        const ton = spielt && laeuft ? clipLautstaerke(clip, projekt) : null;
        const lautstaerke = ton?.bei(clipzeit - clip.start) ?? 0;
        const einer = { ...grund, laeuft: spielt && laeuft, lautstaerke, sichtbar };
        if (spielt) return [einer];
        // What stands can be compared with the film, which counts this picture, too.
        const gesehen = fortsetzungen(projekt).has(clip.id) ? clipzeit : Math.max(clipzeit, clip.start);
        const spaeter = gesehen + BILDSPIELRAUM / projekt.settings.fps;
        return [{ ...einer, quellzeit: quellZeitImClip(clip, spaeter) }];
      });
    });
}

/**
 * The clips that show soon. Their elements get ready and begin to play, silent and unseen, shortly before the cut:
 * at the cut they are in full swing, at the clip's first frame. In a transition that is seen standing before.
 */
export function vorlauf(gespielt: Projekt, zeit: Sekunden<'film'>): Einsatz[] {
  const projekt = mitEigenenUebergaengen(gespielt);
  const blenden = new Map<string, Sekunden<'film'>>();
  for (const { b, von } of geltendeUebergaenge(projekt)) {
    blenden.set(b.id, von);
    const matte = matteFuer(projekt, b, b.start);
    if (matte && matte.start > von) blenden.set(matte.id, von);
  }
  const bald = inZeichenfolge(
    projekt.clips.filter(({ id, start, disabled, assetId }) => {
      const ab = blenden.get(id) ?? start;
      return assetId && !disabled && ab > zeit && ab <= zeit + VORLAUF;
    }),
  );
  return projekt.tracks.flatMap(({ id }) =>
    bald
      .filter(({ trackId }) => trackId === id)
      .slice(0, VORLAUF_CLIPS)
      .map((clip) => einsatz(projekt, clip, clip.start))
      // Whoever uses the element of another clip has nothing to prepare.
      .filter((einer) => einer !== null)
      .filter(({ clip, element }) => element === clip.id)
      .map((erster) => {
        const { clip, quellzeit, tempo } = erster;
        if (blenden.has(clip.id)) return erster;
        const bis = clip.start - zeit;
        // What begins with the first frame of its file can only be started a little early.
        const anlauf = Math.max(ANLAUF_KURZ, Math.min(ANLAUF, quellzeit / tempo));
        const laeuft = bis <= anlauf;
        return { ...erster, laeuft, quellzeit: Math.max(0, quellzeit - tempo * (laeuft ? bis : anlauf)) };
      }),
  );
}
