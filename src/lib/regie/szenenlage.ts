/*
 * Counts how many b-rolls the picture model has looked at and puts the result into German
 * sentences. `szenenLage` sorts the recordings through `analyseVon`, and its counts and sentence
 * also feed `szenenZusammenfassung` and the reasons that the scene plan gives for its rows. The
 * limits at the end stand apart from these counts: they depend on the list of terms and on how
 * many of them were learned.
 */
import { eineStelle } from '../anzeige/zahlen.ts';
import type { Bildanalyse, Bildbegriff, Brollquelle, Szenenzeile } from '../projekt/plantypen.ts';
import type { Zeitbezug } from '../sekunden.ts';
import { BEGRIFFE } from './bildbegriffe.ts';

/** How many b-rolls the picture model has looked at: what nobody looked at doesn't fit badly, it isn't known. */
export interface Szenenlage {
  gesamt: number;
  ok: number;
  fehlt: number;
  fehler: number;
  /** Not looked at, for whatever reason. */
  ohne: number;
  fehlerGrund: string;
  satz: string;
}

/**
 * A stated status wins. Without one the scores decide: a filled list means that the recording was
 * looked at, an empty one that it wasn't.
 */
export const analyseVon = ({ analyse, punkte }: Brollquelle): Bildanalyse =>
  analyse ?? (punkte.length ? 'ok' : 'fehlt');

export function szenenLage(brolls: readonly Brollquelle[]): Szenenlage {
  const anzahl = (stand: Bildanalyse) => brolls.filter((broll) => analyseVon(broll) === stand).length;
  const [gesamt, ok, fehler] = [brolls.length, anzahl('ok'), anzahl('fehler')];
  // Holds the failed recordings as well, so `fehlt` below is what remains: of 5 b-rolls with 2 ok
  // and 1 failed, `ohne` is 3 and `fehlt` is 2.
  const ohne = gesamt - ok;
  const gruende = brolls.flatMap((broll) =>
    analyseVon(broll) === 'fehler' && broll.analyseGrund ? broll.analyseGrund : [],
  );
  // Recordings that failed for the same reason name it once; the set keeps the order in which the
  // reasons first appear.
  const fehlerGrund = [...new Set(gruende)].join('; ');
  const klammer = fehler ? ` (${fehlerGrund})` : '';
  // The empty case must come first: `ohne` is 0 there too, and the next branch would claim that
  // all 0 scenes were looked at.
  const satz = () => {
    if (!gesamt) return 'Keine Anwendungsszenen im Material.';
    if (!ohne)
      return gesamt === 1
        ? 'Die Anwendungsszene wurde angesehen.'
        : `Alle ${gesamt} Anwendungsszenen wurden angesehen.`;
    if (!ok) {
      const wer =
        gesamt === 1 ? 'Die Anwendungsszene wurde nicht' : `Keine der ${gesamt} Anwendungsszenen wurde`;
      return `${wer} vom Bildmodell angesehen${klammer}. Ohne diese Analyse kann keine eingeplant werden — das ist kein Urteil über das Material.`;
    }
    return `${ok} von ${gesamt} Anwendungsszenen wurden angesehen, ${ohne} nicht${klammer}. Die nicht angesehenen konnten nicht mitgewählt werden.`;
  };
  return { gesamt, ok, fehler, fehlt: ohne - fehler, ohne, fehlerGrund, satz: satz() };
}

/** What became of the b-rolls, in one sentence. */
export function szenenZusammenfassung<A extends Zeitbezug>(
  zeilen: readonly Szenenzeile<A>[],
  brolls: readonly Brollquelle[],
): string {
  if (!brolls.length) return 'Keine B-Rolls im Ordner.';
  const lage = szenenLage(brolls);
  // Must come before the rows are read: if nobody looked at a recording, saying that none fitted
  // would be a verdict that nobody reached.
  if (!lage.ok) return lage.satz;
  const gezeigt = zeilen.filter(({ assetId }) => assetId);
  if (!gezeigt.length)
    return `Keine der ${lage.ok} angesehenen Aufnahmen passte zu dem, was gesagt wird. Es bleibt durchgehend beim Sprecher — das ist eine Antwort, kein Fehler.${lage.ohne ? ` ${lage.satz}` : ''}`;
  const sekunden = gezeigt.reduce((summe, { von, bis }) => summe + bis - von, 0);
  return `${gezeigt.length} von ${zeilen.length} Sätzen bekommen eine Szene (${eineStelle(sekunden)} s). Der Ton bleibt überall der Mainpart.`;
}

const NICHT_ERKANNT = [
  'Ob der Sprecher gerade etwas vorführt, erkennt VELMO nicht. Wo er das Produkt in die Kamera hält, muss der Schnitt von Hand bleiben.',
  'Ob gerade die Kernaussage steht, erkennt VELMO auch nicht — an solchen Stellen hält ein Gesicht die Aufmerksamkeit besser als jede Szene.',
] as const;

/** What a plan of scenes can't know. */
export const SZENEN_GRENZEN: readonly string[] = [
  ...NICHT_ERKANNT,
  `Gefunden wird nur, was in der Begriffsliste steht (${BEGRIFFE.length} Begriffe). Bei „Vertrauen" oder „Qualität" findet VELMO nichts und sagt es.`,
];

/** The same for the terms of one run. */
export const szenenGrenzen = (begriffe: readonly Bildbegriff[] = BEGRIFFE, gelernt = 0): string[] => [
  ...NICHT_ERKANNT,
  `Gefunden wird nur, was in der Begriffsliste dieses Laufs steht (${begriffe.length} Begriffe${gelernt ? `, davon ${gelernt} aus deinem Text gelernt` : ''}). Bei „Vertrauen" oder „Qualität" findet VELMO nichts und sagt es.`,
];
