import { abschnittGerade, abschnittKurve, abschnittWert, bezier, DRITTEL, hatKurven } from './abschnitt.ts';
import { anfasserSetzen, anfasserWeg, haltUmschalten } from './anfasser.ts';
import { kfEntferneBei, kfVerschiebe } from './karte.ts';
import { GENAUIGKEIT, linearisiere, MAX_STUETZEN, MAX_TIEFE, spurenLinearisieren } from './linear.ts';
import * as liste from './liste.ts';
import { nachfedern, VORLAGEN, vorlageAufAbschnitt, vorlageNach } from './tabelle.ts';

/** Keyframe lists, as scripts in the editor window reach them. */
export const keyframeModul = { ...liste, kfEntferneBei, kfVerschiebe };

/** Easing curves, as scripts in the editor window reach them. */
export const kfKurvenModul = {
  DRITTEL,
  GENAUIGKEIT,
  MAX_STUETZEN,
  MAX_TIEFE,
  VORLAGEN,
  abschnittGerade,
  abschnittKurve,
  abschnittWert,
  anfasserSetzen,
  anfasserWeg,
  bezier,
  haltUmschalten,
  hatKurven,
  linearisiere,
  nachfedern,
  spurenLinearisieren,
  vorlageAufAbschnitt,
  vorlageNach,
};
