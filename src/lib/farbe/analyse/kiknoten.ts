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
  vorschlag: Korrekturvorschlag;
  werkzeug: Farbwerkzeug;
  /** Name of the step. */
  name: string;
  konfiguration: Record<string, unknown>;
  /** Signature of the clip when it was measured. */
  quelle: string;
  revision: number;
}

/** What to write into a clip so that it has the step that was computed: the tool's own one anew, or else a further one. */
export function kiKnotenEinsetzen(
  clip: Clip,
  zeit: number,
  { vorschlag, werkzeug, name, konfiguration, quelle, revision }: Rechnung,
): { felder: Farbfelder; text: string } {
  const { gradeKnoten } = standBei(clip, zeit);
  const knoten = neuerKnoten({
    name,
    werte: vorschlag.werte,
    herkunft: {
      art: 'ki',
      werkzeug,
      modellVersion: MODELL,
      quelle,
      revision,
      konfiguration,
      vonHandGeaendert: false,
      zeit: new Date().toISOString(),
    },
  });
  const eigener = eigenerSchritt(gradeKnoten, werkzeug);
  if (eigener) {
    const nummer = gradeKnoten.indexOf(eigener) + 1;
    return {
      felder: schrittEinsetzen(clip, zeit, { ...knoten, id: eigener.id }, nummer),
      text: `„${name}" wurde neu berechnet.`,
    };
  }
  const vonHand = gradeKnoten.some(({ herkunft }) => herkunft?.werkzeug === werkzeug);
  return {
    felder: schrittEinsetzen(clip, zeit, knoten),
    text: vonHand
      ? `„${name}" wurde als neuer Schritt angelegt — der bisherige wurde von Hand geändert und bleibt unangetastet.`
      : `„${name}" wurde angelegt.`,
  };
}

/** Whether a computed step was made for another state of its clip: another file, range or tempo. */
export const kiKnotenVeraltet = (clip: Clip, { herkunft }: Farbknoten): boolean =>
  herkunft?.art === 'ki' && Boolean(herkunft.quelle) && herkunft.quelle !== quellSignatur(clip);
