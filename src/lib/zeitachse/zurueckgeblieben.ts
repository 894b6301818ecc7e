import type { Clip, Projekt, Spur } from '../projekt/typen.ts';
import { clipDauer } from '../tempo/dauer.ts';
import type { Begleitung } from './begleitung.ts';
import { musikspuren } from './musikspuren.ts';
import type { Zeitkarte } from './zeitkarte.ts';

/** What has become of a clip. */
export interface Verbleib {
  clip: Clip;
  /** How it goes along with the film, if it doesn't stay, close up by itself, run on to another track or was replaced. */
  art: Begleitung | 'fest' | 'rueckt' | 'weicht' | 'ersetzt';
  danach: readonly Clip[];
}

/** A track that no longer runs with the film. */
export interface Zurueckgeblieben {
  spur: Spur;
  sekunden: number;
}

/** Seconds by which two tracks may differ and still run together. */
const GLEICHLAUF = 0.02;

/** Shares of a clip at which it is looked at: another speed curve may part what ends together. */
const UNTERWEGS = [0.1, 0.3, 0.5, 0.7, 0.9, 1];

/** How far locked tracks fell behind the film, each by its worst clip; none when nothing has moved. */
export function zurueckgebliebene(
  projekt: Projekt,
  verbleib: readonly Verbleib[],
  film: Zeitkarte,
  imTempo: boolean,
): Zurueckgeblieben[] {
  const steht = ({ clip, danach }: Verbleib) =>
    !danach[0] || (danach.length === 1 && danach[0].start === clip.start && danach[0].in === clip.in);
  // At another tempo the film moves on under them, also where every clip still begins as before.
  if (!imTempo && verbleib.every(steht)) return [];
  const musik = musikspuren(projekt);
  return projekt.tracks.flatMap((spur) => {
    // Music that runs on under a cut is in time with nothing.
    const zeiten = verbleib
      .filter(({ clip, art }) => art === 'fest' && clip.trackId === spur.id)
      .flatMap(({ clip }) =>
        musik.has(spur.id)
          ? [clip.start]
          : (imTempo ? UNTERWEGS : [1]).map((anteil) => clip.start + clipDauer(clip) * anteil),
      );
    const sekunden = zeiten.reduce((meiste, zeit) => Math.max(meiste, Math.abs(zeit - film(zeit))), 0);
    return sekunden > GLEICHLAUF ? [{ spur, sekunden }] : [];
  });
}
