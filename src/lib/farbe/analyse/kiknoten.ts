import { quellSignatur } from '../../clip/signatur.ts';
import type { Farbknoten } from '../../projekt/farbtypen.ts';
import type { Clip } from '../../projekt/typen.ts';
import { standBei } from '../farbkeyframes.ts';
import { type Farbfelder, neuerKnoten, schrittEinsetzen } from '../schritte.ts';
import type { Korrekturvorschlag } from './vorschlag.ts';

/** Correction steps that were computed: they can be computed anew, until a hand changes them. */

const MODELL = 'bildstatistik 1';

/** Tools that compute a step. */
export type Farbwerkzeug = 'natuerlich-verbessern' | 'aufnahmen-angleichen';

const istUnberuehrt = ({ herkunft }: Farbknoten) => herkunft?.art === 'ki' && !herkunft.vonHandGeaendert;

/** The step of a tool that the tool may overwrite, if a clip has one. */
export const eigenerSchritt = (gradeKnoten: readonly Farbknoten[], werkzeug: Farbwerkzeug) =>
  gradeKnoten.find((knoten) => knoten.herkunft?.werkzeug === werkzeug && istUnberuehrt(knoten));

interface Rechnung {
  vorschlag: Pick<Korrekturvorschlag, 'werte'>;
  werkzeug: Farbwerkzeug;
  /** Name of the step. */
  name: string;
  konfiguration: Record<string, unknown>;
  /** Signature of the clip when it was measured. */
  quelle: string;
  revision: number;
}

/** The step for a proposal. */
export function kiKnotenBauen({ vorschlag, name, ...herkunft }: Rechnung): Farbknoten {
  return neuerKnoten({
    name,
    werte: vorschlag.werte,
    herkunft: {
      art: 'ki',
      ...herkunft,
      modellVersion: MODELL,
      vonHandGeaendert: false,
      zeit: new Date().toISOString(),
    },
  });
}

/** What to write into a clip so that it has a computed step: in the place of the tool's own one, or else as a further one. */
export function kiKnotenEinsetzen(
  clip: Clip,
  zeit: number,
  knoten: Farbknoten,
): { felder: Farbfelder; text: string } {
  const { gradeKnoten } = standBei(clip, zeit);
  const werkzeug = knoten.herkunft.werkzeug as Farbwerkzeug;
  const eigener = eigenerSchritt(gradeKnoten, werkzeug);
  if (eigener) {
    const nummer = gradeKnoten.indexOf(eigener) + 1;
    return {
      felder: schrittEinsetzen(clip, zeit, { ...knoten, id: eigener.id }, nummer),
      text: `„${knoten.name}" wurde neu berechnet.`,
    };
  }
  const vonHand = gradeKnoten.some(({ herkunft }) => herkunft?.werkzeug === werkzeug);
  return {
    felder: schrittEinsetzen(clip, zeit, knoten),
    text: vonHand
      ? `„${knoten.name}" wurde als neuer Schritt angelegt — der bisherige wurde von Hand geändert und bleibt unangetastet.`
      : `„${knoten.name}" wurde angelegt.`,
  };
}

/** Whether a computed step was made for another state of its clip: another file, range or tempo. */
export const kiKnotenVeraltet = (clip: Clip, { herkunft }: Farbknoten): boolean =>
  herkunft?.art === 'ki' && Boolean(herkunft.quelle) && herkunft.quelle !== quellSignatur(clip);
