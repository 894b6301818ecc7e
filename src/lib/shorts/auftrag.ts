/*
 * Carries the state of one shorts run from its start to its end by returning changed copies, so a
 * caller must go on with the returned run and drop the old one. A run starts in auftragNeu, moves
 * on through the step functions, and collects findings and built shorts on the way. A short has to
 * enter through mitErgebnis before mitShort can find it by its seqId. The endings go through
 * mitSchritt, which sets the share to 1; quelleWeg and abgebrochen first close shorts that are
 * still open.
 */
import { begrenzt } from '../begrenzt.ts';
import { spieltDasselbe } from '../clip/signatur.ts';
import { neueId } from '../projekt/id.ts';
import type {
  Laufanalyse,
  Laufeinstellung,
  Laufquelle,
  ShortsAuftrag,
  Shortsschritt,
  Shortzustand,
} from './typen.ts';

/** What becomes of a run of the shorts studio: each function gives the run as it is then. */

export const ENDZUSTAENDE: readonly Shortzustand['art'][] = [
  'vollstaendig',
  'ohneUntertitel',
  'fehler',
  'abgebrochen',
];

export const VERFAHREN_NAME: Record<Laufanalyse['verfahren'], string> = {
  inhalt: 'Inhaltliche Analyse',
  lautstaerke: 'Nur Lautstärke und Stimmhaftigkeit',
  gleichmaessig: 'Gleichmäßig aufgeteilt – keine Auswahl nach Inhalt',
  vonHand: 'Von Hand ausgewählte Stellen',
};

/** Each step with its words and the least share of the run that is over by then. */
const SCHRITTE: Record<Shortsschritt, { text: string; ab: number }> = {
  pruefen: { text: 'Quelle wird geprüft…', ab: 0.02 },
  analysieren: { text: 'Ton wird durchgehört…', ab: 0.03 },
  auswaehlen: { text: 'Abschnitte werden ausgewählt…', ab: 0.35 },
  bauen: { text: 'Shorts werden gebaut…', ab: 0.55 },
  untertitel: { text: 'Untertitel werden geschrieben…', ab: 0.8 },
  speichern: { text: 'Shorts werden gespeichert…', ab: 0.95 },
  fertig: { text: 'Fertig.', ab: 1 },
  abgebrochen: { text: 'Abgebrochen.', ab: 1 },
  fehler: { text: 'Fehlgeschlagen.', ab: 1 },
};
/** No run is over before it says so. */
const FAST = 0.995;

/**
 * A set abbruch counts as over at once, even while the step still names work in progress.
 */
export const laeuftNoch = ({ schritt, abbruch }: ShortsAuftrag): boolean =>
  !abbruch && schritt !== 'fertig' && schritt !== 'abgebrochen' && schritt !== 'fehler';

/**
 * Takes unknown because the value may be absent or unfamiliar. One of the three known words is
 * kept as it is, even if untertitel is false; anything else becomes 'schnell' with subtitles and
 * 'keine' without.
 */
export const untertitelGueteVon = (
  guete: unknown,
  untertitel: boolean,
): Laufeinstellung['untertitelGuete'] =>
  guete === 'schnell' || guete === 'genau' || guete === 'keine' ? guete : untertitel ? 'schnell' : 'keine';

/**
 * Both fields must agree, since untertitelGueteVon can leave 'schnell' standing beside untertitel
 * false.
 */
const mitUntertiteln = ({ untertitel, untertitelGuete }: Laufeinstellung) =>
  untertitel && untertitelGuete !== 'keine';

export interface Auftragsquelle {
  quelleSeqId: string;
  quelleName: string;
  clipId: string;
  /**
   * Becomes the run's quelle. With null, quelleGeaendert has nothing to compare and lets the run
   * go on.
   */
  fest: Laufquelle | null;
}

export function auftragNeu(
  nummer: number,
  { fest, ...quelle }: Auftragsquelle,
  einstellung: Laufeinstellung,
): ShortsAuftrag {
  // fest was taken out of the parameter, so spreading the rest below doesn't put a stray field on
  // the run.
  const { untertitel, untertitelGuete, inhalt } = einstellung;
  return {
    ...quelle,
    id: neueId(`auf_${nummer}`),
    nummer,
    quelle: fest,
    einstellung: { ...einstellung, untertitelGuete: untertitelGueteVon(untertitelGuete, untertitel) },
    gestartet: Date.now(),
    schritt: 'pruefen',
    text: SCHRITTE.pruefen.text,
    anteil: SCHRITTE.pruefen.ab,
    abbruch: false,
    ergebnisse: [],
    staende: [],
    analyse: {
      verfahren: inhalt ? 'inhalt' : 'lautstaerke',
      modelle: [],
      fehlend: [],
      rueckfall: '',
      hinweise: [],
      stellen: [],
    },
    fehler: null,
  };
}

/** The share of a run that is over at a step of short `i` of `n`. */
export function auftragAnteil(
  { shorts, untertitel }: { shorts: number; untertitel: boolean },
  schritt: Shortsschritt,
  i = 0,
  n = 0,
): number {
  // The count at hand wins over the one in the settings; the final 1 keeps the division below from
  // dividing by zero.
  const anzahl = n || shorts || 1;
  // Without subtitles, building may fill the bar up to 0.97; with them it stops at 0.72 and leaves
  // the rest to the subtitle step.
  const gebaut = untertitel ? 0.72 : 0.97;
  // Clamping k keeps the result between von and bis, even when i runs past the count.
  const zwischen = (von: number, bis: number, k: number) =>
    von + ((bis - von) * begrenzt(k, 0, anzahl)) / anzahl;
  switch (schritt) {
    case 'pruefen':
      return 0.01;
    case 'analysieren':
      return 0.03;
    case 'auswaehlen':
      return 0.3;
    case 'bauen':
      return zwischen(0.35, gebaut, i);
    case 'speichern':
      // Saving counts as 0.8 of a short on top of those before it. With subtitles, i = 2 and n =
      // 4, building gives 0.35 + 0.37 · 2 / 4 = 0.535 and saving 0.35 + 0.37 · 2.8 / 4 = 0.609.
      return zwischen(0.35, gebaut, i + 0.8);
    case 'untertitel':
      return zwischen(gebaut, 0.97, i);
    default:
      return 1;
  }
}

/** The run at its next step; `i` and `n` say at which short. */
export function mitSchritt(
  auftrag: ShortsAuftrag,
  schritt: Shortsschritt,
  { i, n, text = SCHRITTE[schritt].text }: { i?: number; n?: number; text?: string } = {},
): ShortsAuftrag {
  const { einstellung } = auftrag;
  const form = { shorts: einstellung.anzahl, untertitel: mitUntertiteln(einstellung) };
  // Without i the step's fixed share applies, such as 0.55 for 'bauen'; with i it is worked out
  // per short, so i = 0 must not be mistaken for a missing value.
  const ab = i === undefined ? SCHRITTE[schritt].ab : auftragAnteil(form, schritt, i, n);
  // The bar doesn't go back: a smaller share than the run already has is ignored. Only the steps
  // whose table share is 1 reach 1, the others stop at FAST.
  const anteil = SCHRITTE[schritt].ab === 1 ? 1 : Math.min(FAST, Math.max(auftrag.anteil, ab));
  return { ...auftrag, schritt, text, anteil };
}

/** Something happened within a step. */
export const mitTeilschritt = (auftrag: ShortsAuftrag, text: string, anteil = 0): ShortsAuftrag => ({
  ...auftrag,
  text,
  anteil: Math.max(auftrag.anteil, begrenzt(anteil, 0, FAST)),
});

/** What was found out: lists grow, all else is replaced. */
export function mitAnalyse(auftrag: ShortsAuftrag, neu: Partial<Laufanalyse>): ShortsAuftrag {
  const { analyse } = auftrag;
  // The set drops duplicates and keeps the order of first sight: ['a'] and ['a', 'b'] give ['a',
  // 'b'].
  const dazu = (feld: 'modelle' | 'fehlend' | 'hinweise') => [
    ...new Set([...analyse[feld], ...(neu[feld] ?? [])]),
  ];
  const listen = { modelle: dazu('modelle'), fehlend: dazu('fehlend'), hinweise: dazu('hinweise') };
  // listen must come last, or the bare lists in neu would overwrite the merged ones. stellen isn't
  // among them and is replaced as a whole.
  return { ...auftrag, analyse: { ...analyse, ...neu, ...listen } };
}

type Shortangaben = Partial<Pick<Shortzustand, 'nummer' | 'von' | 'bis' | 'warum'>>;

/**
 * Numbers a short by its place in staende, starting at 1, unless angaben brings a number of its
 * own, as it is spread last.
 */
const zustand = (auftrag: ShortsAuftrag, seqId: string, angaben: Shortangaben): Shortzustand => ({
  nummer: auftrag.staende.length + 1,
  von: 0,
  bis: 0,
  warum: '',
  seqId,
  art: 'vollstaendig',
  grund: '',
  zeilen: 0,
  textWarnung: [],
  ...angaben,
});

/** A short was built. */
export function mitErgebnis(auftrag: ShortsAuftrag, seqId: string, angaben: Shortangaben): ShortsAuftrag {
  // With subtitles to come, the short is only 'videoGebaut'. That isn't among ENDZUSTAENDE, so
  // offeneBeenden marks it 'abgebrochen' if the run ends before mitShort gives it a final state.
  const art = mitUntertiteln(auftrag.einstellung) ? 'videoGebaut' : 'vollstaendig';
  return {
    ...auftrag,
    ergebnisse: [...auftrag.ergebnisse, seqId],
    staende: [...auftrag.staende, { ...zustand(auftrag, seqId, angaben), art }],
  };
}

/** Something became of a short that was built. */
export const mitShort = (
  auftrag: ShortsAuftrag,
  seqId: string,
  felder: Partial<Pick<Shortzustand, 'art' | 'grund' | 'zeilen' | 'textWarnung'>>,
): ShortsAuftrag => ({
  ...auftrag,
  staende: auftrag.staende.map((short) => (short.seqId === seqId ? { ...short, ...felder } : short)),
});

const anzahlVon = ({ staende }: ShortsAuftrag, ...arten: Shortzustand['art'][]) =>
  staende.filter(({ art }) => arten.includes(art)).length;

function zusammenfassung(auftrag: ShortsAuftrag): string {
  const { staende, ergebnisse } = auftrag;
  const shorts = (n: number) => `${n} ${n === 1 ? 'Short' : 'Shorts'}`;
  // With no states to judge by, only the number of results can be told.
  if (!staende.length) return `${shorts(ergebnisse.length)} fertig.`;
  const ganze = anzahlVon(auftrag, 'vollstaendig');
  if (ganze === staende.length) return `${shorts(ganze)} vollständig.`;
  // 'abgebrochen' is itself an end state and so isn't counted here; adding it below counts no
  // short twice.
  const offen = staende.filter(({ art }) => !ENDZUSTAENDE.includes(art)).length;
  const teile = [
    [anzahlVon(auftrag, 'ohneUntertitel'), 'ohne Untertitel'],
    [anzahlVon(auftrag, 'fehler'), 'fehlgeschlagen'],
    [offen + anzahlVon(auftrag, 'abgebrochen'), 'nicht abgeschlossen'],
  ] as const;
  // Groups with a count of 0 drop out. Three complete shorts, one without subtitles and one still
  // open give "3 von 5 Shorts vollständig · 1 ohne Untertitel · 1 nicht abgeschlossen."
  const rest = teile.filter(([n]) => n).map(([n, was]) => ` · ${n} ${was}`);
  return `${ganze} von ${staende.length} Shorts vollständig${rest.join('')}.`;
}

export const fertig = (auftrag: ShortsAuftrag): ShortsAuftrag =>
  mitSchritt(auftrag, 'fertig', { text: zusammenfassung(auftrag) });

/**
 * Leaves the states of the shorts alone; quelleWeg closes the open ones before it comes here.
 */
export const gescheitert = (auftrag: ShortsAuftrag, text: string): ShortsAuftrag => ({
  ...mitSchritt(auftrag, 'fehler', { text }),
  fehler: text,
});

/** Whatever was not complete stays so, with a reason. */
const offeneBeenden = (auftrag: ShortsAuftrag, grund: string): ShortsAuftrag => ({
  ...auftrag,
  staende: auftrag.staende.map((short) =>
    ENDZUSTAENDE.includes(short.art) ? short : { ...short, art: 'abgebrochen', grund: short.grund || grund },
  ),
});

/** The source is gone or has changed. */
export const quelleWeg = (auftrag: ShortsAuftrag, text: string): ShortsAuftrag =>
  gescheitert(offeneBeenden(auftrag, text), text);

/** The user has ended it. What was built stays. */
export function abgebrochen(auftrag: ShortsAuftrag): ShortsAuftrag {
  const { length } = auftrag.ergebnisse;
  const text = length
    ? `Abgebrochen – ${length} bereits fertige Short(s) bleiben.`
    : 'Abgebrochen. Nichts wurde verändert.';
  // Shorts in an end state keep it, and an open one that already has a reason keeps that reason
  // instead of this sentence.
  const offen = offeneBeenden(
    auftrag,
    'Der Lauf wurde abgebrochen, bevor die Untertitel für diesen Short fertig waren.',
  );
  return { ...mitSchritt(offen, 'abgebrochen', { text }), abbruch: true };
}

/**
 * A short without subtitles counts as incomplete too, although its state is final. No run, or one
 * without shorts, gives false.
 */
export const auftragUnvollstaendig = (auftrag: ShortsAuftrag | null): boolean =>
  auftrag?.staende.some(({ art }) => art !== 'vollstaendig') ?? false;

/** Why a run can't go on with its source; null when it can. */
export function quelleGeaendert(
  { quelle }: ShortsAuftrag,
  jetzt: { abdruck: string; pfad: string } | null,
): string | null {
  if (!quelle) return null;
  if (!jetzt?.abdruck) return `Die Quelle „${quelle.name}“ ist nicht mehr im Projekt.`;
  // Paths are compared only when both are known. This comes before the comparison of abdruck so
  // that an exchanged file gets its own message.
  if (quelle.pfad && jetzt.pfad && quelle.pfad !== jetzt.pfad)
    return `Die Datei hinter „${quelle.name}“ wurde ausgetauscht.`;
  return spieltDasselbe(quelle.abdruck, jetzt.abdruck)
    ? null
    : `Die Quelle „${quelle.name}“ hat sich seit dem Start geändert (Bereich, Tempo oder Datei). Der Lauf baut nicht auf einem Stand weiter, den es nicht mehr gibt.`;
}
