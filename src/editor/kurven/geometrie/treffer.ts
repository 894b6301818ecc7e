import { abschnittWert } from '../../../lib/keyframes/abschnitt.ts';
import type { KfFeld } from '../../../lib/keyframes/liste.ts';
import type { Keyframeort } from './auswahl.ts';
import { KURVEN_RAND, type Kurvenflaeche, plotMass, xBei, yBei, zeitBei } from './flaeche.ts';
import { anfasserPunkte, type Kurve } from './kurve.ts';

/** What the hand takes on the plot. */
export type Kurventreffer =
  ({ art: 'punkt' } & Keyframeort) | { art: 'anfasser'; feld: KfFeld; i: number; seite: 'raus' | 'rein' };

/** Pixels around a point that still belong to it. */
export const PUNKT_FANGWEITE = 9;
/** Pixels from a curve within which a press means its segment. */
const KURVENNAEHE = 26;

/** Whether a point lies within `r` of a place, in both directions. */
export const punktTrifft = (x: number, y: number, px: number, py: number, r: number): boolean =>
  Math.abs(x - px) <= r && Math.abs(y - py) <= r;

interface Marke {
  treffer: Kurventreffer;
  x: number;
  y: number;
}

/** The two handles of the chosen segment. A segment that holds its value has none. */
function anfasserMarken(
  flaeche: Kurvenflaeche,
  kurven: readonly Kurve[],
  abschnitt: Keyframeort | null,
): Marke[] {
  const kurve = kurven.find(({ feld }) => feld === abschnitt?.feld);
  if (!kurve || !abschnitt) return [];
  const { feld, i } = abschnitt;
  const a = kurve.liste[i];
  const b = kurve.liste[i + 1];
  if (!a || !b || a.halt) return [];
  const [t1, v1, t2, v2] = anfasserPunkte(a, b);
  return [
    {
      treffer: { art: 'anfasser', feld, i, seite: 'raus' },
      x: xBei(flaeche, t1),
      y: yBei(flaeche, kurve, v1),
    },
    {
      treffer: { art: 'anfasser', feld, i: i + 1, seite: 'rein' },
      x: xBei(flaeche, t2),
      y: yBei(flaeche, kurve, v2),
    },
  ];
}

/**
 * The handle or the point at a place of the drawing. In a short segment both lie under the hand: the nearer one
 * counts, or the point could never be moved again.
 */
export function kurvenTreffer(
  flaeche: Kurvenflaeche,
  kurven: readonly Kurve[],
  abschnitt: Keyframeort | null,
  x: number,
  y: number,
): Kurventreffer | null {
  // Points outside stay with a trimmed clip, but nobody sees them.
  const links = KURVEN_RAND.links;
  if (x < links - PUNKT_FANGWEITE || x > links + plotMass(flaeche).breite + PUNKT_FANGWEITE) return null;

  const punkte = kurven.flatMap((kurve) =>
    kurve.liste.map(
      ({ t, v }, i): Marke => ({
        treffer: { art: 'punkt', feld: kurve.feld, i, t },
        x: xBei(flaeche, t),
        y: yBei(flaeche, kurve, v),
      }),
    ),
  );
  const abstand = (marke: Marke) => Math.hypot(marke.x - x, marke.y - y);
  const nahe = [...anfasserMarken(flaeche, kurven, abschnitt), ...punkte].filter((marke) =>
    punktTrifft(x, y, marke.x, marke.y, PUNKT_FANGWEITE),
  );
  return nahe.sort((a, b) => abstand(a) - abstand(b))[0]?.treffer ?? null;
}

/** The segment whose curve runs nearest to a place of the drawing. */
export function abschnittBei(
  flaeche: Kurvenflaeche,
  kurven: readonly Kurve[],
  x: number,
  y: number,
): Keyframeort | null {
  const zeit = zeitBei(flaeche, x);
  let naechster: Keyframeort | null = null;
  let naechsterAbstand = KURVENNAEHE;
  for (const kurve of kurven) {
    for (const [i, a] of kurve.liste.entries()) {
      const b = kurve.liste[i + 1];
      if (!b || zeit < a.t || zeit > b.t) continue;
      const abstand = Math.abs(yBei(flaeche, kurve, abschnittWert(a, b, zeit)) - y);
      if (abstand >= naechsterAbstand) continue;
      naechster = { feld: kurve.feld, i, t: a.t };
      naechsterAbstand = abstand;
    }
  }
  return naechster;
}
