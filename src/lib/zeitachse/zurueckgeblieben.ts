import type { Clip, Projekt, Spur } from '../projekt/typen.ts';
import { clipEnde } from '../tempo/dauer.ts';
import { istMusikspur } from './masse.ts';
import { SPUR_TOLERANZ, type Spanne } from './platzierung.ts';
import { istGesperrt } from './sperre.ts';
import type { Wechsel } from './zeitkarte.ts';

/** A track whose later clips no longer stand where they stood to the rest of the film. */
export interface Zurueckgeblieben {
  spur: Spur;
  sekunden: number;
}

/** Seconds by which two tracks may differ and still run together. */
const GLEICHLAUF = 0.02;

/** How far tracks fell behind the film, each by its worst clip; none when nothing has moved. */
export function zurueckgebliebene(
  { tracks, clips }: Projekt,
  wechsel: readonly Wechsel[],
  luecken: readonly Spanne[],
  danach: readonly Clip[],
): Zurueckgeblieben[] {
  const neu = new Map(danach.map((clip) => [clip.id, clip]));
  const gesperrt = istGesperrt(tracks);
  const bleibende = clips.filter((clip) => neu.has(clip.id));
  const versatz = (clip: Clip) => clip.start - neu.get(clip.id)!.start;
  if (!wechsel.some(({ stuecke }) => stuecke.length) && !bleibende.some(versatz)) return [];

  const laengere = wechsel.filter(({ ende, neuesEnde }) => neuesEnde > ende);
  const spannen = [
    ...luecken.map(({ start, ende }) => ({ bis: ende, dauer: ende - start })),
    ...laengere.map(({ ende, neuesEnde }) => ({ bis: ende, dauer: ende - neuesEnde })),
  ];
  const ersetzte = new Set(wechsel.map(({ clip }) => clip.id));
  const musikspuren = new Set(tracks.filter(istMusikspur).map(({ id }) => id));
  const jeSpur = new Map<string, number>();
  for (const clip of bleibende) {
    if (ersetzte.has(clip.id) || (clip.type !== 'media' && !gesperrt(clip))) continue;
    // Music that runs on under a cut is in time with nothing.
    const ende = (musikspuren.has(clip.trackId) ? clip.start : clipEnde(clip)) + SPUR_TOLERANZ;
    const soll = spannen.reduce((summe, { bis, dauer }) => summe + (bis <= ende ? dauer : 0), 0);
    const fehlt = Math.abs(soll - versatz(clip));
    if (fehlt > (jeSpur.get(clip.trackId) ?? GLEICHLAUF)) jeSpur.set(clip.trackId, fehlt);
  }
  return tracks.flatMap((spur) => {
    const sekunden = jeSpur.get(spur.id);
    return sekunden === undefined ? [] : [{ spur, sekunden }];
  });
}
