import { fehlerworte } from '../fehlerworte.ts';
import type { Auswertungsfehlerart } from './typen.ts';

/** Why an analysis of the studio comes to nothing, and what the user can do about it. */
export const FEHLER_TITEL: Record<Auswertungsfehlerart, string> = {
  abbruch: 'Auswertung abgebrochen.',
  quelle: 'Die Quelldatei fehlt.',
  modell: 'Das Sprachmodell fehlt.',
  ton: 'Der Ton ließ sich nicht auswerten.',
  leer: 'Keine Treffer.',
  allgemein: 'Die Auswertung ist fehlgeschlagen.',
};

export const FEHLER_ERKLAERUNG: Record<Auswertungsfehlerart, string> = {
  abbruch: 'Du hast die Auswertung angehalten. Nichts wurde verändert.',
  quelle: 'Die Datei zum Clip liegt nicht mehr an ihrem Platz. Leg sie zurück oder füge sie neu ein.',
  modell:
    'Das Modell für die Spracherkennung ist noch nicht auf diesem Rechner. Lade es in den Einstellungen herunter – danach läuft alles ohne Internet.',
  ton: 'In der Tonspur war nichts zu messen. Hat der Clip überhaupt Ton?',
  leer: 'Es war nichts zu finden. Markiere den Bereich von Hand.',
  allgemein: 'Der Lauf ist unterwegs gescheitert. Ein zweiter Versuch hilft oft.',
};

const MODELL = /model|onnx|weights|transformers|404|unauthorized|fetch|network|enotfound|econnrefused/i;
export const DATEI_FEHLT =
  /enoent|no such file|keine Datei auf diesem Rechner|nicht mehr da|not found.*\.(mp4|mov|mkv|wav|mp3)/i;

/** What kind of failure an error tells of. */
export function fehlerArtVon(fehler: unknown): Auswertungsfehlerart {
  const text = fehlerworte(fehler);
  if (DATEI_FEHLT.test(text)) return 'quelle';
  return MODELL.test(text) ? 'modell' : 'allgemein';
}

/** Ends an analysis with a failure that its tool can name. */
export class Auswertungsgrund extends Error {
  constructor(
    readonly art: Auswertungsfehlerart,
    text = FEHLER_TITEL[art],
    /** Whether another try may help. */
    readonly nochmal = true,
  ) {
    super(text);
  }
}
