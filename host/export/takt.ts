import { BILDSPIELRAUM } from '../../src/lib/bild/spielraum.ts';
import { type Linienzug, linienAusdruck } from '../../src/lib/linienzug.ts';
import type { Clip } from '../../src/lib/projekt/typen.ts';
import type { Sekunden } from '../../src/lib/sekunden.ts';
import { hatTempoKurve, quelleZuClipZeit, quellZeitBei, TEMPO_STUFEN } from '../../src/lib/tempo/zeiten.ts';
import { fortsetzungen } from '../../src/lib/wiedergabe/fortsetzung.ts';
import type { Auftritt, Framebereich } from './auftritt.ts';
import type { Filmlauf } from './lauf.ts';

/**
 * Every stream of a run has one picture for each frame of the film and keeps the film's own clock, so whatever moves
 * does so alike in every run.
 */

/** Pictures of a clip. `einzeln`: it is the same one in all frames, and there is only that one so far. */
export interface Bilderstrom {
  marke: string;
  einzeln: boolean;
}

/** The filter `fps` cuts its start to whole millionths and then rounds up: without this it would miss a frame before 0. */
const HAARBREITE = 0.000001;

/** Seconds that are more than any film has. */
const EWIG = 1e6;

/** Second of the file that a clip shows at a time of the film. */
export const quellzeitImFilm = (clip: Clip, zeit: Sekunden<'film'>): Sekunden<'datei'> =>
  quellZeitBei(clip, Math.max(0, zeit - clip.start));

/** The film's time for each second of a clip's file; more than two points only on a speed ramp. */
export function filmzeiten(clip: Clip, von: Sekunden<'datei'>, bis: Sekunden<'datei'>): Linienzug {
  const punkt = (quellzeit: number) => [quellzeit, clip.start + quelleZuClipZeit(clip, quellzeit)] as const;
  if (!hatTempoKurve(clip)) return [punkt(von), punkt(bis)];
  const schritt = (clip.out - clip.in) / TEMPO_STUFEN;
  const stufen = Array.from({ length: TEMPO_STUFEN + 1 }, (_, k) => clip.in + k * schritt);
  return [von, ...stufen.filter((zeit) => zeit > von && zeit < bis), bis].map(punkt);
}

/** Shows the one picture of a stream in all frames. */
export const vervielfachen = ({ rate }: Filmlauf, { von, bis }: Framebereich): string[] => [
  `tpad=stop=${bis - von + 2}:stop_mode=clone`,
  `settb=1/(${rate.text})`,
  `setpts=N+${von}`,
  `fps=${rate.text}`,
  `trim=end_frame=${bis - von}`,
];

/**
 * Sets pictures onto the film's clock, exactly one for each frame. `uhr` gives the film's time for each second of their
 * own, which begins with `ab`.
 */
export function imTakt(
  { graph, nutzlast, rate, zeit }: Filmlauf,
  { clip, von, bis, steht }: Auftritt,
  spur: string,
  uhr: Linienzug,
  ab = 0,
): Bilderstrom {
  const einzeln = steht !== undefined;
  const versatz = (einzeln ? zeit(von) - steht : 0) - BILDSPIELRAUM / rate.wert;
  const frames = einzeln ? 1 : bis - von;
  // A run reads on until the time of the last frame has passed, so the clock never stops.
  const [quellzeit, filmzeit] = uhr.at(-1)!;
  const laufend = [...uhr, [quellzeit + EWIG, filmzeit + EWIG] as const];
  // From the first picture that was read: if the file ends before its time, its last one stays.
  const vorlauf = Math.max(1, Math.ceil((zeit(von) - uhr[0]![1] - versatz) * rate.wert));
  const filmuhr = `${linienAusdruck(laufend, `(T+${ab})`)}+${versatz}`;
  // A clip that begins between two frames shows in the earlier one. What its file has before it must not flash there.
  const beginnt = !einzeln && zeit(von) < clip.start && !fortsetzungen(nutzlast).has(clip.id);
  const uhrzeit = beginnt
    ? `st(0,${filmuhr});if(lte(ld(0),${clip.start}),min(ld(0),${zeit(von) + versatz}),ld(0))`
    : filmuhr;
  const marke = graph.kette(
    [spur],
    'settb=AVTB',
    `setpts='(${uhrzeit})/TB'`,
    `fps=${rate.text}:round=up:start_time=${zeit(von - vorlauf) - HAARBREITE}`,
    `tpad=stop=${vorlauf + frames}:stop_mode=clone`,
    `trim=start_frame=${vorlauf}:end_frame=${vorlauf + frames}`,
  );
  return { marke, einzeln };
}
