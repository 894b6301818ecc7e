import { begrenzt } from '../../../lib/begrenzt.ts';
import { DRITTEL } from '../../../lib/keyframes/abschnitt.ts';
import { anfasserSetzen } from '../../../lib/keyframes/anfasser.ts';
import type { KfFeld } from '../../../lib/keyframes/liste.ts';
import type { Keyframe, KfKarte } from '../../../lib/projekt/typen.ts';
import type { Keyframeort } from './auswahl.ts';
import type { Wertspanne } from './flaeche.ts';
import type { Kurventreffer } from './treffer.ts';

const runden = (zahl: number, stellen: number) => Math.round(zahl * 10 ** stellen) / 10 ** stellen;

interface Punktweg {
  /** Seconds to the right. */
  zeit: number;
  /** Change in value of a property; each has a scale of its own. */
  wert: (feld: KfFeld) => number;
}

interface Zeitgrenzen {
  dauer: number;
  /** Frame rate on whose frames the points come to lie; null leaves them where they are. */
  fps: number | null;
}

/**
 * Moves points by a way that counts from where they stand in `kf`. One that passes its neighbour changes its
 * place in the list, so the moved points come back with their new places, in the order in which they were given.
 */
export function punkteZiehen(
  kf: KfKarte,
  gezogene: readonly Keyframeort[],
  weg: Punktweg,
  { dauer, fps }: Zeitgrenzen,
): { kf: KfKarte; punkte: Keyframeort[] } {
  const zeiten = gezogene.map(({ t }) => t);
  // A group stops at the clip's ends as a whole, or its points would end up on top of each other.
  const schub = Math.max(-Math.min(...zeiten), Math.min(dauer - Math.max(...zeiten), weg.zeit));
  const neueZeit = (t: number) => {
    const ziel = fps ? Math.round((t + schub) * fps) / fps : t + schub;
    return runden(begrenzt(ziel, 0, dauer), 3);
  };

  const neu = { ...kf };
  const bewegte = gezogene.map(({ feld, i }) => {
    const punkt = kf[feld]![i]!;
    const bewegt = { ...punkt, t: neueZeit(punkt.t), v: runden(punkt.v + weg.wert(feld), 4) };
    neu[feld] = neu[feld]!.with(i, bewegt);
    return bewegt;
  });
  for (const { feld } of gezogene) neu[feld] = neu[feld]!.toSorted((a, b) => a.t - b.t);
  const punkte = gezogene.map(({ feld }, n): Keyframeort => {
    const bewegt = bewegte[n]!;
    return { feld, i: neu[feld]!.indexOf(bewegt), t: bewegt.t };
  });
  return { kf: neu, punkte };
}

/** Moves a handle by a way that counts from where it stands in `liste`; mirrored, the point's other one turns along. */
export function anfasserZiehen(
  liste: Keyframe[],
  { i, seite }: Extract<Kurventreffer, { art: 'anfasser' }>,
  weg: { zeit: number; wert: number },
  { lo, hi }: Wertspanne,
  gespiegelt: boolean,
): Keyframe[] {
  const punkt = liste[i];
  const anderer = liste[seite === 'raus' ? i + 1 : i - 1];
  if (!punkt || !anderer) return liste;
  const [x, y] = punkt[seite] ?? [DRITTEL, DRITTEL];
  // Both lengths are negative for the handle that looks back.
  const dt = anderer.t - punkt.t;
  const dv = anderer.v - punkt.v;
  const ersatz = 0.3 * (hi - lo) * (seite === 'raus' ? 1 : -1);
  return anfasserSetzen(
    liste,
    i,
    seite,
    Math.abs(dt) > 1e-9 ? x + weg.zeit / dt : DRITTEL,
    y + weg.wert / (Math.abs(dv) > 1e-9 ? dv : ersatz),
    gespiegelt,
  );
}
