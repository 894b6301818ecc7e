import { begrenzt } from '../../lib/begrenzt.ts';
import {
  TEMPO_LOG_MAX,
  TEMPO_LOG_MIN,
  type Tempokurve,
  tempoLog,
  tempoVerlauf,
} from '../../lib/tempo/kurve.ts';

/** Size of the drawing in its own units, and the edge that no curve reaches. */
export const BREITE = 300;
export const HOEHE = 140;
const RAND = 8;

const PROBEN = 150;
/** Nearer to the usual tempo than this, a point snaps to it; on the logarithmic scale. */
const EINRASTEN = 0.06;

/** Place in the drawing of a share of the source range. */
export const xVon = (position: number): number => position * BREITE;

/** Height in the drawing of a tempo, faster ones higher up. */
export const yVon = (tempo: number): number =>
  HOEHE - RAND - ((tempoLog(tempo) - TEMPO_LOG_MIN) / (TEMPO_LOG_MAX - TEMPO_LOG_MIN)) * (HOEHE - 2 * RAND);

/** The tempo at a height of the drawing. */
export function tempoVon(y: number): number {
  const anteil = 1 - begrenzt((y - RAND) / (HOEHE - 2 * RAND), 0, 1);
  const log = TEMPO_LOG_MIN + anteil * (TEMPO_LOG_MAX - TEMPO_LOG_MIN);
  return Math.abs(log) < EINRASTEN ? 1 : Math.round(Math.exp(log) * 100) / 100;
}

/** The curve as the path of an SVG. */
export function kurvenpfad(kurve: Tempokurve): string {
  const tempo = tempoVerlauf(kurve);
  const punkte = Array.from({ length: PROBEN + 1 }, (_, i) => {
    const position = i / PROBEN;
    return `${xVon(position).toFixed(1)} ${yVon(tempo(position)).toFixed(1)}`;
  });
  return `M${punkte.join('L')}`;
}

/** A curve through tempos at even distances. */
export const gleichmaessig = (tempos: readonly number[]): Tempokurve =>
  tempos.map((tempo, i) => [i / (tempos.length - 1), tempo]);

/** The point of the curve whose place is nearest to a position. */
export function naechsterPunkt(kurve: Tempokurve, position: number): number {
  const abstand = (i: number) => Math.abs(kurve[i]![0] - position);
  return kurve.reduce((bester, _, i) => (abstand(i) < abstand(bester) ? i : bester), 0);
}
