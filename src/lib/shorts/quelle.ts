import type { Clip, Projekt } from '../projekt/typen.ts';
import { clipDauer, clipEnde } from '../tempo/dauer.ts';

/** Chooses the recording from which shorts are made. */

export interface Quellwahl {
  clip: Clip | null;
  herkunft: 'festgelegt' | 'gewaehlt' | 'unterKopf' | 'geraten' | 'keine';
  /** Number of recordings there are. */
  auswahl: number;
  /** What the user should know about the choice; often nothing. */
  hinweis: string;
}

export const OHNE_AUFNAHME = 'Keine Videoaufnahme im Projekt.';

/** Several views ask at every step of the playhead, and a film may have thousands of clips. */
const bekannte = new WeakMap<readonly Clip[], { assets: Projekt['assets']; aufnahmen: readonly Clip[] }>();

type Inhalt = Pick<Projekt, 'clips' | 'assets'> & Partial<Pick<Projekt, 'tracks'>>;

/** The recordings from which shorts can be made. */
export function aufnahmenVon({ clips, assets, tracks = [] }: Inhalt): readonly Clip[] {
  const gemerkt = bekannte.get(clips);
  if (gemerkt?.assets === assets) return gemerkt.aufnahmen;
  // Sound that was split off has no picture to show.
  const ton = new Set(tracks.filter(({ kind }) => kind === 'audio').map(({ id }) => id));
  const aufnahmen = clips.filter(
    ({ type, assetId, trackId }) =>
      type === 'media' && assets[assetId ?? '']?.kind === 'video' && !ton.has(trackId),
  );
  bekannte.set(clips, { assets, aufnahmen });
  return aufnahmen;
}

export function shortsQuelleWaehlen(
  inhalt: Inhalt,
  [gewaehlt]: readonly string[],
  kopf: number,
  festgelegt: string | null,
): Quellwahl {
  const aufnahmen = aufnahmenVon(inhalt);
  const mitId = (id: string | undefined) => aufnahmen.find((clip) => clip.id === id);
  const wahl = (clip: Clip, herkunft: Quellwahl['herkunft'], hinweis = ''): Quellwahl => ({
    clip,
    herkunft,
    auswahl: aufnahmen.length,
    hinweis,
  });
  const [erste] = aufnahmen;
  if (!erste) return { clip: null, herkunft: 'keine', auswahl: 0, hinweis: OHNE_AUFNAHME };

  const angeklickt = mitId(gewaehlt);
  if (festgelegt) {
    const feste = mitId(festgelegt);
    return feste
      ? wahl(feste, 'festgelegt')
      : wahl(
          angeklickt ?? erste,
          'geraten',
          'Die festgelegte Quelle ist nicht mehr im Projekt. Velmo nimmt vorläufig eine andere — bitte neu auswählen.',
        );
  }
  if (angeklickt) return wahl(angeklickt, 'gewaehlt');
  const darunter = aufnahmen.find((clip) => clip.start <= kopf && kopf < clipEnde(clip));
  if (darunter) return wahl(darunter, 'unterKopf');
  const laengste = aufnahmen.reduce((beste, clip) => (clipDauer(clip) > clipDauer(beste) ? clip : beste));
  const name = inhalt.assets[laengste.assetId!]?.name;
  return wahl(
    laengste,
    'geraten',
    aufnahmen.length > 1
      ? `Es ist nichts ausgewählt — Velmo nimmt ${name ? `„${name}", die längste von ${aufnahmen.length} Aufnahmen` : 'die längste Aufnahme'}. Eine andere Quelle: den gewünschten Clip anklicken.`
      : '',
  );
}
