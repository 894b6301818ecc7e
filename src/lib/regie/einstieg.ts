import { ganz, woerter } from '../aussagen/muster.ts';
import { erstesWort } from '../aussagen/wortarten.ts';
import type { Segment } from './materialtypen.ts';
import { segmentDauer } from './planeingabe.ts';

/** Which statements can open an ad. */

const ANREDE_MUSTER = woerter('du|dich|dir|dein|deine|deinem|deinen|deiner|ihr|euch|euer|eure');
const WIDERSPRUCH_MUSTER = woerter(
  'kein|keine|keinen|keiner|nie|niemals|niemand|nichts|aber|obwohl|trotzdem|dabei|statt|anstatt|ohne dass|falsch|fehler|irrtum|mythos',
);
const KONKRET_MUSTER = new RegExp(
  `\\d|${ganz('ein|eine|zwei|drei|vier|fünf|sechs|sieben|acht|neun|zehn|zwanzig|dreissig|dreißig|hundert|tausend')}`,
  'iu',
);
/**
 * Anchored to the start, because these words only lean on an earlier sentence there. "trotzdem" is
 * in both lists: at the start it rules the statement out, further in it counts as a contradiction.
 */
const ANSCHLUSS_ANFANG = new RegExp(
  `^${ganz('deshalb|darum|deswegen|dadurch|somit|also|dann|danach|ausserdem|außerdem|zudem|trotzdem|dennoch|und zwar|das heisst|das heißt')}`,
  'iu',
);

export const EINSTIEG_HOECHSTENS = 5;
/** What a statement of the main part must reach to open an ad; no hook counts as less. */
const HAUPTTEIL_EINSTIEG_AB = 0.34;
export const IM_HOOK_ORDNER = 'liegt im Hook-Ordner';

export interface Einstiegsbefund {
  /** 0 to 1. */
  wert: number;
  moeglich: boolean;
  gruende: string[];
  dagegen: string[];
}

export interface Einstiegskandidat {
  segment: Segment;
  befund: Einstiegsbefund;
  /** It was filed as a hook. */
  ausRolle: boolean;
}

export function einstiegBewerten(
  segment: Segment,
  { hoechstens, dauer = segmentDauer(segment) }: { hoechstens?: number | undefined; dauer?: number } = {},
): Einstiegsbefund {
  const text = segment.transkript.trim();
  const hook = segment.rolle === 'hook';
  // wert 0 together with moeglich false, so that callers can tell "can't open" from "opens badly",
  // which keeps moeglich true.
  const unmoeglich = (grund: string) => ({ wert: 0, moeglich: false, gruende: [], dagegen: [grund] });
  if (!text) return unmoeglich('Ohne Transkript lässt sich kein Einstieg beurteilen.');
  if (segment.stumm) return unmoeglich('Stumm — ein Einstieg ohne Ton trägt keine Aussage.');
  if (segment.brauchtVorgaenger || segment.brauchtSegmentIds.length)
    return unmoeglich('Beginnt mit einem Anschluss und braucht etwas davor.');
  if (ANSCHLUSS_ANFANG.test(text))
    return unmoeglich(`Fängt mit „${erstesWort(text)}" an — das setzt einen Satz davor voraus.`);

  const gruende: string[] = [];
  const dagegen: string[] = [];
  let wert = 0;
  // Hands the condition back so that the caller can also gather which marks were met. An unmet
  // condition without a fourth argument leaves no trace.
  const wenn = (zutreffend: boolean, punkte: number, grund: string, sonst?: string) => {
    if (zutreffend) {
      wert += punkte;
      gruende.push(grund);
    } else if (sonst) dagegen.push(sonst);
    return zutreffend;
  };
  // A missing, zero or negative limit falls back to five seconds.
  const grenze = hoechstens && hoechstens > 0 ? hoechstens : EINSTIEG_HOECHSTENS;
  const anzahl = text.split(/\s+/).length;
  // The array is built before some() looks at it, so all three checks run and add their points;
  // chaining them with || would stop at the first hit.
  const stark = [
    wenn(text.includes('?'), 0.22, 'stellt eine Frage'),
    wenn(ANREDE_MUSTER.test(text), 0.18, 'spricht den Zuschauer an', 'spricht niemanden direkt an'),
    wenn(WIDERSPRUCH_MUSTER.test(text), 0.22, 'setzt einen Widerspruch'),
  ].some(Boolean);
  wenn(KONKRET_MUSTER.test(text), 0.12, 'nennt etwas Konkretes');
  // A length of zero brings neither points nor an objection.
  if (dauer > 0)
    wenn(
      dauer <= grenze,
      0.16,
      `kurz genug (${dauer.toFixed(1)} s von ${grenze.toFixed(1)} s)`,
      `${dauer.toFixed(1)} s — länger als ein Einstieg von ${grenze.toFixed(1)} s`,
    );
  wenn(anzahl <= 28, 0.1, `${anzahl} Wörter`, `${anzahl} Wörter — für einen Einstieg zu lang`);
  // Brevity and concreteness alone (at most 0.12 + 0.16 + 0.1 = 0.38) would pass the threshold, so
  // without a strong mark the score of a main part is wiped.
  if (!stark && !hook) {
    dagegen.push('weder Frage noch Ansprache noch Widerspruch — das ist eine Aussage, kein Einstieg');
    wert = 0;
  }
  if (hook) {
    wert = Math.max(wert, HAUPTTEIL_EINSTIEG_AB);
    gruende.push(IM_HOOK_ORDNER);
  }
  // The points add up to 1 at most. Rounding keeps floating-point noise out of the comparison with
  // the threshold: 0.18 + 0.16 has to count as 0.34.
  return { wert: Math.min(1, Math.round(wert * 1000) / 1000), moeglich: true, gruende, dagegen };
}

/** All statements that can open an ad, the best first; equals in the order of the material. */
export function einstiegKandidaten(
  segmente: readonly Segment[],
  {
    hoechstens,
    auchHauptteile = true,
    dauerVon = segmentDauer,
  }: {
    hoechstens?: number | undefined;
    auchHauptteile?: boolean | undefined;
    dauerVon?: (segment: Segment) => number;
  } = {},
): Einstiegskandidat[] {
  // Sorting is stable and works on the new array from filter, so equal scores keep their order and
  // the caller's list stays as it was.
  return segmente
    .filter(({ rolle }) => rolle === 'hook' || (rolle === 'main' && auchHauptteile))
    .map((segment) => ({
      segment,
      befund: einstiegBewerten(segment, { hoechstens, dauer: dauerVon(segment) }),
      ausRolle: segment.rolle === 'hook',
    }))
    .filter(({ befund, ausRolle }) => befund.moeglich && (ausRolle || befund.wert >= HAUPTTEIL_EINSTIEG_AB))
    .sort((a, b) => b.befund.wert - a.befund.wert);
}
