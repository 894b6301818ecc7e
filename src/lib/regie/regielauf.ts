/*
 * Takes raw recordings to finished ads: learns what to look for in pictures, measures, cuts
 * statements out, has them judged, holds b-rolls against them, chooses ads and builds a cut plan
 * for each. regieLauf goes through these steps one after another and reports a rising share. One
 * object, stand, is filled along the way and is what a stopped run returns. Models are optional:
 * where one is absent or fails, the helpers below return null or leave an answer out, and the run
 * goes on with less.
 */
import { abbrechbar } from '../abbrechbar.ts';
import type { Fortschritt } from '../arbeit.ts';
import { fehlerworte } from '../fehlerworte.ts';
import type { AdsPlan, Anzeigevariante, Planungsergebnis, Regieauftrag } from '../projekt/anzeigentypen.ts';
import type {
  Bildbegriff,
  Planwunsch,
  Satzbilder,
  Satzpunkt,
  Schnittplaneingabe,
} from '../projekt/plantypen.ts';
import type { Planlogeintrag, Wortschatzeintrag } from '../projekt/typen.ts';
import { besteAnlaeufe } from './anlaeufe.ts';
import { szenenblick } from './anwendungsszene.ts';
import { beschnittHinweise, wieGeschnitten } from './anzeigekarte.ts';
import { anzeigenPlanen, leeresErgebnis, REGIE_AUFTRAG_STANDARD } from './anzeigenplaner.ts';
import { BEGRIFFE, bildbegriffeLernen } from './bildbegriffe.ts';
import { saetzeZuBildfragen, type Uebersetzer } from './bildfragen.ts';
import { materialSegmente } from './material.ts';
import type { Materialmessung, Regiequelle, Rollenaufnahme, Segment } from './materialtypen.ts';
import { planEingabe, segmentDauer, takeAus } from './planeingabe.ts';
import { takeSchneiden } from './planeintrag.ts';
import type { Regieurteile } from './regierichter.ts';
import { schnittplanBauen } from './schnittplan.ts';
import { skriptLesen, skriptZuordnen } from './skript.ts';
import { type Ranker, SATZ_TOR } from './szenenplan.ts';
import { naeheAusEinbettungen, type Textnaehe } from './takegruppen.ts';
import { type Urteilsantworten, urteilsFragenSammeln, urteilsSchluessel } from './urteilsfragen.ts';
import { vorgabe as vorgabeMitId } from './vorgaben.ts';

/**
 * Keyed by asset id. An entry may be missing, so a reader needs a fallback, as the run has with no
 * words and nichtAnalysiert.
 */
export type Messungen = Readonly<Record<string, Materialmessung>>;

/** What a run is given. What is missing is done without, and said. */
export interface Regieeingabe {
  quellen: readonly Regiequelle[];
  /**
   * Laid over REGIE_AUFTRAG_STANDARD: a field left out takes the default, but one explicitly set
   * to undefined overrides it.
   */
  auftrag: Partial<Regieauftrag>;
  vorgabe: string;
  /**
   * Its laenge is always replaced by the zielDauer of the order.
   */
  wunsch?: Planwunsch | null;
  wortschatz: Wortschatzeintrag[];
  historie: readonly Planlogeintrag[];
  /** Ads on the board that new ones shall differ from, and the number of the first new one. */
  bestehende?: readonly Anzeigevariante[];
  kennungAb?: number;
  skript: string;
  messen: (
    assetIds: readonly string[],
    /** What is done, and how much of it is over, from 0 to 1. */
    melde: (text: string, anteil?: number) => void,
    begriffe: readonly Bildbegriff[],
  ) => Promise<Messungen>;
  frageModell?: ((frage: string) => Promise<string>) | null;
  uebersetzen?: Uebersetzer | null;
  /** How well each b-roll shows each question. */
  szenenFragen?:
    | ((brollIds: readonly string[], fragen: readonly string[]) => Promise<Record<string, Satzpunkt[]>>)
    | null;
  ranker?: Ranker | null;
  urteile?: Regieurteile | null;
  /**
   * Owes one vector per text, in the order of the texts. Null, a rejection or another count makes
   * the run compare statements by their words.
   */
  einbetten?: ((texte: readonly string[]) => Promise<readonly ArrayLike<number>[] | null>) | null;
  /**
   * If given, it is used as it is and einbetten is not called.
   */
  naehe?: Textnaehe | null;
  melden: (stand: Fortschritt) => void;
  /** Aborts when the user has seen enough: what is finished by then is given. */
  halt: AbortSignal;
  /** Lets the window draw. */
  weiter?: () => Promise<void>;
}

export interface Regieergebnis {
  ergebnis: Planungsergebnis;
  segmente: readonly Segment[];
  plaene: AdsPlan[];
  hinweise: string[];
  /**
   * False only once all steps are through. Otherwise ergebnis is still the empty one, while plaene
   * and hinweise hold what was reached.
   */
  abgebrochen: boolean;
  begriffe: readonly Bildbegriff[];
  gelernteBegriffe: readonly Bildbegriff[];
  verdacht: ReturnType<typeof materialSegmente>['verdacht'];
}

/** From raw recordings to ads with their cut plans. */
export async function regieLauf(eingabe: Regieeingabe): Promise<Regieergebnis> {
  const { quellen, halt } = eingabe;
  const auftrag: Regieauftrag = { ...REGIE_AUFTRAG_STANDARD, ...eingabe.auftrag };
  // Starts out as the answer of a stopped run, so each early return can hand it back as it stands.
  const stand: Regieergebnis = {
    ergebnis: leeresErgebnis([], 'Abgebrochen.'),
    segmente: [],
    plaene: [],
    hinweise: [],
    abgebrochen: true,
    begriffe: BEGRIFFE,
    gelernteBegriffe: [],
    verdacht: [],
  };
  // The same array as in stand: what is pushed here reaches each return, so it must be added to
  // and never replaced.
  const { hinweise } = stand;
  const melden = (text: string, anteil: number) => eingabe.melden({ text, prozent: 100 * anteil });
  // The Set keeps a recording that is listed more than once from being measured more than once.
  const ids = (rolle?: Regiequelle['rolle']) => [
    ...new Set(quellen.filter((quelle) => !rolle || quelle.rolle === rolle).map(({ assetId }) => assetId)),
  ];

  // Has to come before measuring, because messen is given the terms. Without b-rolls nothing is
  // learned and BEGRIFFE stays in force.
  if (ids('broll').length) {
    melden('Bildbegriffe werden aus deinem Auftrag gelesen…', 0.01);
    const gelernt = await begriffeLernen(eingabe, auftrag.text, (text) => melden(text, 0.015));
    Object.assign(stand, { begriffe: gelernt.begriffe, gelernteBegriffe: gelernt.gelernt });
    hinweise.push(gelernt.satz);
    if (halt.aborted) return stand;
  }

  melden('Material wird gemessen…', 0.02);
  // The share of the measuring is squeezed into 0.03 to 0.28 of the whole run: half measured is
  // 0.03 + 0.25 * 0.5 = 0.155.
  const messung = await eingabe.messen(
    ids(),
    (text, anteil = 0) => melden(text, 0.03 + 0.25 * anteil),
    stand.begriffe,
  );
  if (halt.aborted) return stand;

  const aufnahmen = quellen.map((quelle): Rollenaufnahme => {
    const { woerter = [], tonStand = 'nichtAnalysiert', tonGrund = '' } = messung[quelle.assetId] ?? {};
    return { ...quelle, woerter, tonStand, tonGrund };
  });
  const naehe = eingabe.naehe ?? (await satznaehe(eingabe, aufnahmen, melden, hinweise));
  if (halt.aborted) return stand;

  melden('Aussagen werden herausgeschnitten…', 0.4);
  const befund = materialSegmente(aufnahmen, { naehe });
  const skript = skriptLesen(eingabe.skript);
  // Script lines are matched before the best tries are picked, so the count in the hint below
  // covers the dropped tries too.
  const alle = skriptZuordnen(befund.segmente, skript);
  // Several tries at a statement were told of; ads get the best one.
  const segmente = besteAnlaeufe(alle, messung);
  Object.assign(stand, { verdacht: befund.verdacht });
  hinweise.push(...befund.hinweise);
  if (skript.length)
    hinweise.push(
      `${skript.length} Skriptzeile(n) gelesen, ${alle.filter(({ skriptText }) => skriptText).length} Ausschnitt(e) zugeordnet. Wo eine Zeile passt, rechnet VELMO mit ihrem Text weiter statt mit der Erkennung.`,
    );

  // True also guarantees that urteile is set, which the "!" further down relies on. With both of
  // these judges null, the run gives its own hint in place of theirs.
  const mitModell = Boolean(eingabe.urteile?.hookPasst || eingabe.urteile?.ctaPasst);
  const vorgabe = vorgabeMitId(eingabe.vorgabe);
  // Ads are planned with what is left of each statement once its pauses are cut.
  const zeilen = new Map(
    segmente
      .filter(({ rolle }) => rolle !== 'broll')
      .map((segment) => {
        const take = takeAus(segment, 'kern', messung[segment.stelle.assetId]);
        return [segment, takeSchneiden(take, eingabe.wortschatz, vorgabe)];
      }),
  );
  // zeilen is keyed by the segment object, not its id. Callers must pass on the very objects from
  // segmente; a copy finds no entry and gets its uncut length, as b-rolls do.
  const dauerVon = (segment: Segment) => zeilen.get(segment)?.eintrag.dauer ?? segmentDauer(segment);
  const antworten = await urteileEinholen(eingabe, segmente, auftrag, dauerVon, melden);
  hinweise.push(...(mitModell ? eingabe.urteile!.hinweise() : ['Das Sprachmodell wurde nicht eingesetzt.']));
  if (halt.aborted) return stand;

  const satzBilder = await szenenZuSaetzen(eingabe, segmente, ids('broll'), melden, hinweise);
  if (halt.aborted) return stand;

  const schnittgrund = {
    segmente,
    messung,
    vorgabe: vorgabe.id,
    wortschatz: eingabe.wortschatz,
    wunsch: { ...eingabe.wunsch, laenge: auftrag.zielDauer },
    begriffe: [...stand.begriffe],
    weitereSzenen: segmente.filter(({ rolle, id }) => rolle === 'broll' && !auftrag.verboten.includes(id)),
  };
  // Used once with no pieces, to give szenenblick its basis, and then once for each chosen ad.
  // Without satzBilder the key is left out altogether instead of being set to null.
  const eingabeFuer = (plan: Pick<Anzeigevariante, 'stuecke'>): Schnittplaneingabe => ({
    ...planEingabe({ ...schnittgrund, plan }),
    ...(satzBilder && { satzBilder }),
  });

  melden('Geschichten werden gebildet und geprüft…', 0.84);
  const ergebnis = await anzeigenPlanen({
    segmente,
    auftrag,
    historie: eingabe.historie,
    bestehende: eingabe.bestehende ?? [],
    kennungAb: eingabe.kennungAb ?? 1,
    antworten,
    mitModell,
    bildPunkte: Object.fromEntries(Object.entries(messung).map(([id, m]) => [id, m.bildPunkte ?? []])),
    szenenVon: szenenblick(zeilen, eingabeFuer({ stuecke: [] }), vorgabe, eingabe.ranker),
    bildAnalyse: Object.fromEntries(
      Object.entries(messung).map(([id, m]) => [id, { stand: m.bildAnalyse, grund: m.bildGrund }]),
    ),
    dauerVon,
    // The planner gets no signal of its own. After an abort it merely stops pausing for the
    // window, runs to its end, and the check below leaves its result unused.
    weiter: async () => {
      if (!halt.aborted) await eingabe.weiter?.();
    },
  });
  if (halt.aborted) return stand;

  melden('Schnittpläne werden gebaut…', 0.92);
  const quelleVon = new Map(quellen.map((quelle) => [quelle.assetId, quelle]));
  for (const plan of ergebnis.gewaehlt) {
    // Pausing first and checking after lets a stop made during the pause take effect before the
    // next plan is built. Plans already pushed stay in stand.
    await eingabe.weiter?.();
    if (halt.aborted) return stand;
    const fuerPlan = eingabeFuer(plan);
    const schnittplan = schnittplanBauen(fuerPlan, eingabe.ranker);
    const beschnitten = beschnittHinweise(
      fuerPlan.takes.flatMap(({ assetId }) => {
        const { name = '', bild } = quelleVon.get(assetId) ?? {};
        return bild ? { name, ...bild } : [];
      }),
    );
    // The warnings go into a copy with its own list, cropping first, so the list of the chosen
    // plan in ergebnis is not changed here.
    const gewarnt = { ...plan, warnungen: [...beschnitten, ...plan.warnungen] };
    const karte = wieGeschnitten(gewarnt, schnittplan, fuerPlan.brolls);
    stand.plaene.push({ plan: karte, eingabe: fuerPlan, schnittplan });
  }
  melden('Fertig.', 1);
  return { ...stand, ergebnis, segmente, abgebrochen: false };
}

type Fragen = (frage: string) => Promise<string>;

/** Asks a model, but neither asks nor waits any more once the user has seen enough. */
const bisHalt = (fragen: Fragen | null | undefined, halt: AbortSignal): Fragen | null =>
  fragen
    ? async (frage) => {
        // Keeps a new question from being sent after the abort; the next line ends the wait for
        // one already sent.
        halt.throwIfAborted();
        return abbrechbar(fragen(frage), halt);
      }
    : null;

/**
 * Order and script lines are marked ausSkript, b-roll names ohneSatzlogik. The script passes
 * through skriptLesen first, so that the labels in front of its lines are not learned.
 */
const begriffeLernen = (
  { quellen, skript, frageModell, halt }: Regieeingabe,
  auftrag: string,
  melde: (text: string) => void,
) =>
  bildbegriffeLernen({
    texte: [
      ...[auftrag, ...skriptLesen(skript).map(({ text }) => text)].map((text) => ({ text, ausSkript: true })),
      ...quellen
        .filter(({ rolle }) => rolle === 'broll')
        .map(({ name }) => ({ text: name, ohneSatzlogik: true })),
    ],
    frage: bisHalt(frageModell, halt),
    melde,
  });

type Melden = (text: string, anteil: number) => void;

/** How alike statements are in meaning; null where only their words can be compared. */
async function satznaehe(
  { einbetten }: Regieeingabe,
  aufnahmen: readonly Rollenaufnahme[],
  melden: Melden,
  hinweise: string[],
): Promise<Textnaehe | null> {
  if (!einbetten) return null;
  melden('Das Satzmodell liest die Aussagen…', 0.3);
  // Cuts the material a first time without any likeness, just to get at the transcripts; the run
  // cuts it again with the result. Repeated and empty transcripts are dropped.
  const texte = [
    ...new Set(materialSegmente(aufnahmen).segmente.flatMap(({ transkript }) => transkript || [])),
  ];
  // With no texts the empty list passes the check below, 0 === 0, and no hint is given. A failed
  // model yields null, whose length is undefined and matches no count.
  const vektoren = texte.length ? await einbetten(texte).catch(() => null) : [];
  if (vektoren?.length === texte.length) return naeheAusEinbettungen(texte, vektoren);
  hinweise.push(
    'Das Satzmodell hat nicht geantwortet. Gleiche Aussagen werden über gemeinsame Wörter erkannt.',
  );
  return null;
}

async function urteileEinholen(
  { urteile, halt }: Regieeingabe,
  segmente: readonly Segment[],
  auftrag: Regieauftrag,
  dauerVon: (segment: Segment) => number,
  melden: Melden,
): Promise<Urteilsantworten> {
  // A pair without an entry is undecided, which is not the same as a false.
  const antworten = new Map<string, boolean>();
  if (!urteile) return antworten;
  // Drops the kinds that have no judge, so the count shown to the user is of real questions and
  // urteile[art] can't be null in the loop.
  const fragen = urteilsFragenSammeln(segmente, auftrag, dauerVon).filter(({ art }) => urteile[art]);
  for (const [i, { art, a, b }] of fragen.entries()) {
    // Gives back the answers so far; the caller checks halt itself and ends the run.
    if (halt.aborted) break;
    // Runs from 0.45 to just under 0.80: the second of four questions reports 0.45 + 0.35 / 4 =
    // 0.5375.
    melden(`Inhalt wird beurteilt… ${i + 1} von ${fragen.length}`, 0.45 + (0.35 * i) / fragen.length);
    // A failed question costs one answer, not the run.
    const urteil = await urteile[art]!.urteil(a, b).catch(() => null);
    if (urteil) antworten.set(urteilsSchluessel(art, a, b), urteil.ja);
  }
  return antworten;
}

/** Holds the b-rolls against what is said; null where that can't be done. */
async function szenenZuSaetzen(
  { szenenFragen, uebersetzen, halt }: Regieeingabe,
  segmente: readonly Segment[],
  brollIds: readonly string[],
  melden: Melden,
  hinweise: string[],
): Promise<Satzbilder | null> {
  if (!szenenFragen || !brollIds.length) return null;
  melden('Anwendungsszenen werden zu den Aussagen gesucht…', 0.82);
  // The same sentence can be spoken in several segments. It is asked about once, and the question
  // then carries the ids and places of all of them.
  const gesagt = new Map<string, Segment[]>();
  for (const segment of segmente) {
    // A matched script line takes precedence over the recognised words.
    const satz = (segment.skriptText || segment.transkript).trim();
    if (segment.rolle === 'main' && !segment.stumm && satz)
      gesagt.set(satz, [...(gesagt.get(satz) ?? []), segment]);
  }
  try {
    const fragen = (await saetzeZuBildfragen([...gesagt.keys()], bisHalt(uebersetzen, halt)))
      .filter(({ frage }) => frage)
      .map((frage) => {
        // Relies on satz coming back exactly as it was handed in; an altered sentence would find
        // no entry here.
        const von = gesagt.get(frage.satz)!;
        return { ...frage, ids: von.map(({ id }) => id), stellen: von.map(({ stelle }) => stelle) };
      });
    if (!fragen.length) return null;
    const punkte = await szenenFragen(
      brollIds,
      fragen.map(({ frage }) => frage),
    );
    const uebersetzt = fragen.filter(({ weg }) => weg === 'uebersetzt').length;
    hinweise.push(
      `Die Anwendungsszenen wurden gegen ${fragen.length} gesprochene Aussage(n) gehalten${uebersetzt ? `, ${uebersetzt} davon ins Englische gedreht` : ''} — nicht gegen eine feste Begriffsliste.`,
    );
    return { fragen, punkte, schwelle: SATZ_TOR };
  } catch (fehler) {
    hinweise.push(
      `Die Anwendungsszenen ließen sich nicht gegen die Aussagen halten (${fehlerworte(fehler).slice(0, 80)}). Es gilt die feste Begriffsliste.`,
    );
    return null;
  }
}
