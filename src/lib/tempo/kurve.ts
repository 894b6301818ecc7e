import { begrenzt } from '../begrenzt.ts';

/** Points [share of the source range, tempo] of a speed ramp. */
export type Tempokurve = [position: number, tempo: number][];

export const TEMPO_MIN = 0.1;
export const TEMPO_MAX = 10;

/** Place of a tempo on the axis of the ramp editor, on which half and double lie equally far from 1. */
export const tempoLog = (tempo: number): number => Math.log(tempo);
export const TEMPO_LOG_MIN = tempoLog(TEMPO_MIN);
export const TEMPO_LOG_MAX = tempoLog(TEMPO_MAX);

/** Ramp presets; their tempos lie at even distances along the source range. */
export const TEMPO_VORLAGEN = [
  { id: 'montage', name: 'Montage', werte: [1, 1, 3, 3, 1, 1] },
  { id: 'held', name: 'Held', werte: [1.5, 1.5, 0.3, 0.3, 1.5, 1.5] },
  { id: 'kugel', name: 'Bullet', werte: [2.5, 2.5, 0.25, 0.25, 2.5, 2.5] },
  { id: 'reinspringen', name: 'Sprung rein', werte: [0.5, 0.5, 0.7, 1.5, 4, 4] },
  { id: 'rausspringen', name: 'Sprung raus', werte: [4, 4, 1.5, 0.7, 0.5, 0.5] },
  { id: 'blitz', name: 'Blitz', werte: [1, 6, 6, 1, 6, 1] },
] as const;

/** Holds a tempo to the range that playback and export can do. */
export function tempoBegrenzen(tempo: number): number {
  return begrenzt(tempo, TEMPO_MIN, TEMPO_MAX);
}

/**
 * The tempo of a ramp as a function of the position, for many positions in a row.
 * Between two points the logarithm of the tempo moves, so 0.5 to 2 passes 1 half-way.
 */
export function tempoVerlauf(kurve: Tempokurve): (position: number) => number {
  const punkte = kurve
    .map(([position, tempo]) => ({ position, tempo: tempoBegrenzen(tempo) }))
    .sort((a, b) => a.position - b.position);
  const erster = punkte[0];
  const letzter = punkte.at(-1);
  if (!erster || !letzter) return () => 1;

  return (position) => {
    if (position <= erster.position) return erster.tempo;
    if (position >= letzter.position) return letzter.tempo;
    const ende = punkte.findIndex((punkt) => position <= punkt.position);
    const a = punkte[ende - 1] ?? erster;
    const b = punkte[ende] ?? letzter;
    const h = (position - a.position) / Math.max(1e-9, b.position - a.position);
    return tempoBegrenzen(a.tempo * (b.tempo / a.tempo) ** (h * h * (3 - 2 * h)));
  };
}

/** Tempo of a ramp at a position of the source range. */
export function tempoBei(kurve: Tempokurve, position: number): number {
  return tempoVerlauf(kurve)(position);
}

/** Handles of a ramp that a cut has left parts of outside the clip: as many as the presets have. */
const GRIFFE = 6;

/** The ramp as who bends it sees it: with all of its points in the clip. */
export function griffkurve(kurve: Tempokurve): Tempokurve {
  if (kurve.every(([position]) => position >= 0 && position <= 1)) return kurve;
  const tempo = tempoVerlauf(kurve);
  return Array.from({ length: GRIFFE }, (_, i) => {
    const position = i / (GRIFFE - 1);
    return [position, Math.round(tempo(position) * 1000) / 1000];
  });
}

/**
 * The ramp over another range of its file, which is given in shares of the old one. All of its points stay, also outside 0
 * to 1: without them the tempo up to a cut would run differently, and an edge that is pulled out again finds them there.
 */
export function tempoKurveAusschnitt(kurve: Tempokurve, von: number, bis: number): Tempokurve {
  const strecke = Math.max(1e-9, bis - von);
  return kurve.map(([position, tempo]) => [(position - von) / strecke, tempo]);
}
