/*
 * Offers the studio's run and its buttons as two plain objects of functions. The run lives in
 * auftragStore; a call that reports progress names the run by id, and weiter hands the matching
 * rule to auftragFuehren and returns whether the stored run was replaced. Calls about a single
 * short first check that the run knows its seqId. The buttons' state is worked out from the stores
 * at each reading, so listeners get no data and read again.
 */
import * as regeln from '../../lib/shorts/auftrag.ts';
import type {
  Laufanalyse,
  Laufeinstellung,
  ShortsAuftrag,
  Shortsschritt,
  Shortzustand,
} from '../../lib/shorts/typen.ts';
import { editorStore } from '../store/store.ts';
import { erstellenWort } from './abschnittwahl.ts';
import { auftragAbbrechen, auftragFuehren, auftragSchliessen, auftragStore } from './auftrag.ts';
import { shortsStore } from './entwurf.ts';
import { studioquelle } from './quelle.ts';
import { shortsLaufStarten } from './shortslauf.ts';
import { highlightsSuchen } from './suchen.ts';

/** The studio's run and its buttons, for scripts outside the editor. */

type Art = Shortzustand['art'];

const jetzt = () => auftragStore.getState().auftrag;
/**
 * Without a run the rule gets one marked as aborted, so it has an object to read instead of null.
 */
const laeuft = () => regeln.laeuftNoch(jetzt() ?? ({ abbruch: true } as ShortsAuftrag));

/** Takes the run with this id a step further; false when there is none. */
function weiter(id: string, schritt: (auftrag: ShortsAuftrag) => ShortsAuftrag): boolean {
  // Compares by identity, so a step has to return a new object to count; one that hands back the
  // run it got yields false.
  const vorher = jetzt();
  auftragFuehren(id, schritt);
  return jetzt() !== vorher;
}

/** Something became of one of its shorts, unless that has ended in one of these ways. */
const short = (id: string, seqId: string, felder: Partial<Shortzustand>, ausser: readonly Art[] = []) =>
  Boolean(jetzt()?.staende.some((einer) => einer.seqId === seqId && !ausser.includes(einer.art))) &&
  weiter(id, (auftrag) => regeln.mitShort(auftrag, seqId, felder));

export const auftragModul = {
  aufAuftrag: (hoerer: () => void) => auftragStore.subscribe(() => hoerer()),
  auftragJetzt: jetzt,
  auftragLaeuft: laeuft,
  // An answer that arrives late, for a run since replaced or ended, gets false here.
  auftragGilt: (id: string) => jetzt()?.id === id && laeuft(),
  auftragStarten(quelle: regeln.Auftragsquelle, einstellung: Laufeinstellung) {
    // Numbers count on from the stored run: after number 4 comes 5. Once auftragZuruecksetzen has
    // emptied the store, they begin at 1 again.
    const auftrag = regeln.auftragNeu((jetzt()?.nummer ?? 0) + 1, quelle, einstellung);
    auftragStore.setState({ auftrag });
    return auftrag;
  },
  auftragSchritt: (id: string, schritt: Shortsschritt, text?: string) =>
    weiter(id, (auftrag) => regeln.mitSchritt(auftrag, schritt, { text })),
  // The third argument is ignored but keeps its place, as callers pass i and n by position.
  auftragSchrittMit: (
    id: string,
    schritt: Shortsschritt,
    _form: unknown,
    i: number,
    n: number,
    text?: string,
  ) => weiter(id, (auftrag) => regeln.mitSchritt(auftrag, schritt, { i, n, text })),
  auftragTeilschritt: (id: string, text: string, anteil?: number) =>
    weiter(id, (auftrag) => regeln.mitTeilschritt(auftrag, text, anteil)),
  auftragAnteil: regeln.auftragAnteil,
  auftragAnalyse: (id: string, neu: Partial<Laufanalyse>) =>
    weiter(id, (auftrag) => regeln.mitAnalyse(auftrag, neu)),
  auftragErgebnis: (id: string, seqId: string, angaben: Partial<Shortzustand> = {}) =>
    weiter(id, (auftrag) => regeln.mitErgebnis(auftrag, seqId, angaben)),
  auftragShortMangel: (id: string, seqId: string, art: Art, grund: string) =>
    short(id, seqId, { art, grund }),
  auftragShortTexte: (id: string, seqId: string, textWarnung: Shortzustand['textWarnung']) =>
    short(id, seqId, { textWarnung }),
  auftragShortZeilen: (id: string, seqId: string, zeilen: number) => short(id, seqId, { zeilen }),
  // A short that has reached one of the ENDZUSTAENDE isn't set back to running by a late report.
  auftragShortLaeuft: (id: string, seqId: string) =>
    short(id, seqId, { art: 'untertitelLaeuft' }, regeln.ENDZUSTAENDE),
  // A short with an error or without subtitles keeps that state and its reason; otherwise the
  // reason is emptied.
  auftragShortFertig: (id: string, seqId: string) =>
    short(id, seqId, { art: 'vollstaendig', grund: '' }, ['fehler', 'ohneUntertitel']),
  auftragFertig: (id: string) => weiter(id, regeln.fertig),
  auftragScheitern: (id: string, text: string) => weiter(id, (auftrag) => regeln.gescheitert(auftrag, text)),
  auftragQuelleWeg: (id: string, text: string) => weiter(id, (auftrag) => regeln.quelleWeg(auftrag, text)),
  // Work in progress is ended first, then the stored run is marked. With no run the id is empty.
  auftragAbbrechen() {
    auftragAbbrechen();
    // One that a script has begun has no work that could end it.
    weiter(jetzt()?.id ?? '', regeln.abgebrochen);
  },
  auftragUnvollstaendig: () => regeln.auftragUnvollstaendig(jetzt()),
  auftragSchliessen,
  auftragZuruecksetzen: () => auftragStore.setState({ auftrag: null }),
  quelleGeaendert: regeln.quelleGeaendert,
};

export const aktionenModul = {
  /** What the studio's buttons would do now. */
  get shortsAktionen() {
    // Without a source both actions are null and grund says why. During a run they are still
    // handed out, and only bereit turns false.
    const quelle = studioquelle();
    return {
      erstellen: quelle && shortsLaufStarten,
      highlights: quelle && highlightsSuchen,
      bereit: quelle !== null && !laeuft(),
      beschriftung: erstellenWort(quelle),
      grund: quelle ? null : 'Zieh zuerst ein Video auf die Zeitachse.',
    };
  },
  // What the buttons do depends on all three stores, so a change in one of them calls the
  // listener. The returned function ends all three subscriptions.
  aufShortsAktionen(hoerer: () => void) {
    const ab = [shortsStore, auftragStore, editorStore].map((store) => store.subscribe(() => hoerer()));
    return () => {
      for (const weg of ab) weg();
    };
  },
};
