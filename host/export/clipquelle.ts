import { type Linienzug, linienAusdruck } from '../../src/lib/export/linienzug.ts';
import type { Clip } from '../../src/lib/projekt/typen.ts';
import { hatTempoKurve, quelleZuClipZeit, quellZeitBei, TEMPO_STUFEN } from '../../src/lib/tempo/zeiten.ts';
import { ausschnitt } from '../medien/ausschnitt.ts';
import { type Befund, befund } from '../medien/befund.ts';
import { BILDSPUR } from '../medien/spuren.ts';
import type { Lauf } from './lauf.ts';

/** Frames of the film; `bis` is the first one after them. */
export interface Framebereich {
  von: number;
  bis: number;
}

/** Shares of a frame by which a picture may come late and still count: time stamps of cameras tremble. */
const SPIELRAUM = 0.25;

/** Seconds that are read before a clip's first frame, so that the picture is there that shows then. */
const ANLAUF = 0.25;

const rateAus = (bruch: string | undefined) => {
  const [zaehler = 0, nenner = 1] = (bruch ?? '').split('/').map(Number);
  return zaehler / nenner || 30;
};

/** The film's time for each second of the file; more than two points only on a speed ramp. */
function filmzeiten(clip: Clip, von: number, bis: number): Linienzug {
  const punkt = (quellzeit: number) => [quellzeit, clip.start + quelleZuClipZeit(clip, quellzeit)] as const;
  if (!hatTempoKurve(clip)) return [punkt(von), punkt(bis)];
  const schritt = (clip.out - clip.in) / TEMPO_STUFEN;
  const stufen = Array.from({ length: TEMPO_STUFEN + 1 }, (_, k) => clip.in + k * schritt);
  return [von, ...stufen.filter((zeit) => zeit > von && zeit < bis), bis].map(punkt);
}

/**
 * The file's picture for some frames of the film, one for each. From here on every stream keeps the film's own clock,
 * so whatever moves does so alike in every run. `filter` is what changes each picture alike; a still gets it once.
 */
export async function filmbilder(
  lauf: Lauf,
  clip: Clip,
  pfad: string,
  { von, bis }: Framebereich,
  filter: (quelle: Befund) => readonly string[],
): Promise<string> {
  const { graph, rate } = lauf;
  const quelle = await befund(pfad);
  const takt = `fps=${rate.text}:round=up:start_time=${lauf.zeit(von)}`;
  const genau = [`tpad=stop=${bis - von}:stop_mode=clone`, `trim=end_frame=${bis - von}`];
  if (quelle.standbild) {
    const spur = lauf.eingabe(await ausschnitt(pfad), BILDSPUR);
    return graph.kette(
      [spur],
      'settb=AVTB',
      `setpts=${lauf.zeit(von)}/TB`,
      takt,
      ...filter(quelle),
      ...genau,
    );
  }
  const erste = quellZeitBei(clip, lauf.zeit(von) - clip.start);
  const letzte = quellZeitBei(clip, lauf.zeit(bis) - clip.start);
  const ab = Math.max(0, erste - Math.max(ANLAUF, 2 / rateAus(quelle.bild?.avg_frame_rate)));
  const spur = lauf.eingabe(await ausschnitt(pfad, { von: ab, bis: letzte + ANLAUF }), BILDSPUR);
  const uhr = linienAusdruck(filmzeiten(clip, ab, letzte + ANLAUF), `(T+${ab})`);
  const stellen = `setpts='(${uhr}-${SPIELRAUM / rate.wert})/TB'`;
  return graph.kette([spur], 'settb=AVTB', stellen, takt, ...filter(quelle), ...genau);
}
