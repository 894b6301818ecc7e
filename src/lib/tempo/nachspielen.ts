import { clipDauer } from './dauer.ts';
import { hatTempoKurve, quelleZuClipZeit, quellZeitBei, type Spielbereich, tempoBeiZeit } from './zeiten.ts';

/** Points of a ramp that nobody has drawn. */
const PUNKTE = 40;
/** Shares by which a tempo may change and still counts as one. */
const GLEICH = 0.01;

/**
 * How a film that was made of a clip as it played then has to play to show what the clip shows now, another part of the same
 * range or at another tempo.
 */
export function nachgespielt(damals: Spielbereich, jetzt: Spielbereich): Spielbereich {
  /** What was clip time then is the time of the film. */
  const imFilm = (quellzeit: number): number => quelleZuClipZeit(damals, quellzeit);
  const [von, bis] = [imFilm(jetzt.in), imFilm(jetzt.out)];
  const gleichmaessig = { in: von, out: bis, speed: (bis - von) / clipDauer(jetzt) };
  if (!hatTempoKurve(damals) && !hatTempoKurve(jetzt)) return gleichmaessig;
  if (!hatTempoKurve(damals)) {
    const tempoKurve = jetzt.tempoKurve!.map(([stelle, tempo]): [number, number] => [
      stelle,
      tempo / (damals.speed || 1),
    ]);
    return { in: von, out: bis, speed: 1, tempoKurve };
  }
  const tempoKurve = Array.from({ length: PUNKTE }, (_, i): [number, number] => {
    const stelle = i / (PUNKTE - 1);
    const zeit = von + stelle * (bis - von);
    const zeitJetzt = quelleZuClipZeit(jetzt, quellZeitBei(damals, zeit));
    return [stelle, tempoBeiZeit(jetzt, zeitJetzt) / tempoBeiZeit(damals, zeit)];
  });
  const tempi = tempoKurve.map(([, tempo]) => tempo);
  return Math.max(...tempi) < Math.min(...tempi) * (1 + GLEICH)
    ? gleichmaessig
    : { in: von, out: bis, speed: 1, tempoKurve };
}
