import { begrenzt } from '../begrenzt.ts';
import { tabellenKfAusschnitt } from '../keyframes/stuetzpunkte.ts';
import type { PlanEintrag, Schnittvorgabe, Zoomstelle } from '../projekt/plantypen.ts';
import type { Keyframe } from '../projekt/typen.ts';

const gerundet = (wert: number) => Math.round(wert * 1000) / 1000;

/** Closer points than this are one. */
const NAH = 0.02;

/** The scale that zooms give a clip of some length. */
export function zoomKeyframes<A extends 'eintrag' | 'clip'>(
  stellen: readonly Zoomstelle<A>[],
  laenge: number,
  { zoomDauer }: Pick<Schnittvorgabe, 'zoomDauer'>,
): Keyframe[] {
  const punkte: Keyframe[] = [];
  const setzen = (zeit: number, wert: number) => {
    const t = begrenzt(gerundet(zeit), 0, laenge);
    const letzter = punkte.at(-1);
    if (letzter && Math.abs(letzter.t - t) <= NAH) letzter.v = gerundet(wert);
    else punkte.push({ t, v: gerundet(wert) });
  };
  for (const { von, bis, ziel } of stellen) {
    const rampe = Math.min(zoomDauer, Math.max(0.1, bis - von) / 3);
    setzen(von, 1);
    setzen(von + rampe, ziel);
    setzen(bis - rampe, ziel);
    setzen(bis, 1);
  }
  return punkte.sort((a, b) => a.t - b.t);
}

/** The scale of one piece of a line, which begins `ab` after the line: a zoom goes on across a cut. */
export function zoomKfFuerStueck(
  { zooms, dauer }: Pick<PlanEintrag, 'zooms' | 'dauer'>,
  ab: number,
  laenge: number,
  vorgabe: Pick<Schnittvorgabe, 'zoomDauer'>,
): Keyframe[] | null {
  const kurve = tabellenKfAusschnitt(zoomKeyframes(zooms, dauer, vorgabe), ab, ab + laenge);
  if (!kurve || kurve.every(({ v }) => v === 1)) return null;
  return kurve.map(({ t, v }) => ({ t: gerundet(t), v: gerundet(v) }));
}
