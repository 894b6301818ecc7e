/*
 * Builds the readers that turn outside data into the ads of a board. Small readers for times,
 * scores and pieces are combined into those for a variant, a cut plan and the planner's input, and
 * regieAds joins them at the end. In a datensatz the first table holds the fields a record needs,
 * the second those that may be absent. A field wrapped in sonst has a fallback, so that damage
 * there doesn't cost the record around it. Losses are told through the callback verloren, which is
 * handed down from reader to reader.
 */
import type {
  AdsErgebnis,
  AdsPlan,
  Adswunsch,
  Anzeigestueck,
  Anzeigevariante,
  Materialrolle,
  RegieAds,
  Rollenverdacht,
} from '../projekt/anzeigentypen.ts';
import type {
  Bildbegriff,
  Bildstelle,
  Brollquelle,
  Planabschnitt,
  PlanEintrag,
  Planrolle,
  Plantake,
  Planwunsch,
  Satzbilder,
  Satzfrage,
  Satzpunkt,
  Schnittplan,
  Schnittplaneingabe,
  Szenengruppe,
  Szenenstelle,
  Zeitraum,
  Zoomstelle,
} from '../projekt/plantypen.ts';
import type { Quellstelle, Untertitelzeile, Wortschatzeintrag } from '../projekt/typen.ts';
import { worte } from './clipform.ts';
import {
  datensatz,
  eines,
  grundwerte,
  karte,
  kennung,
  type Leser,
  liste,
  schalter,
  sekunden,
  sonst,
  text,
  zahl,
  zahlIn,
} from './form.ts';

/** The ads that a project file brings along. Board, preview and planner rely on every field. */

const laenge = zahlIn(0, 8_640_000);
const texte = sonst(liste(text), []);
/** A list whose places mean something: one beyond use is filled, so that the others stay in theirs. */
const reihe = <T>(eins: Leser<T>, leer: T) => liste(sonst(eins, leer));
/** Scores, one for each image term. */
export const punkte = reihe(zahl, 0);
/**
 * A place without a usable time drops out, while a bad score becomes 0 at its own index.
 */
export const bildstellen = liste(datensatz<Bildstelle>({ zeit: sekunden, punkte }, {}));
/** A measurement; null where there was nothing to measure. */
export const messwert: Leser<number | null> = (wert, verloren) =>
  wert === null ? null : zahl(wert, verloren);
const textOderNichts = sonst<string | null>(text, null);

/**
 * A bare table of fields and no reader, so that larger records can spread it in among their own.
 */
const ZEITRAUM = { von: sekunden, bis: sekunden };
const zeitraum = datensatz<Zeitraum<'datei'>>(ZEITRAUM, {});
const stelle = datensatz<Quellstelle>({ assetId: kennung, ...ZEITRAUM }, { quellStand: text });

/**
 * Material and plan have separate role names that share only the hook. Nothing here translates
 * between them: "main" is refused in a cut plan, and "kern" on a piece.
 */
const materialrolle = eines<Materialrolle>('hook', 'main', 'cta', 'broll');
const planrolle = eines<Planrolle>('hook', 'kern', 'abschluss', 'beleg');

/**
 * Here quellStand has to be a text after reading, so it gets a fallback, while in stelle it may be
 * absent. A piece without a usable segment, place, role, start or length is left out of its
 * variant.
 */
const stueck = datensatz<Anzeigestueck>(
  {
    segmentId: kennung,
    stelle: datensatz<Required<Quellstelle>>(
      { assetId: kennung, ...ZEITRAUM, quellStand: sonst(text, '') },
      {},
    ),
    rolle: materialrolle,
    start: sekunden,
    dauer: laenge,
    text: sonst(text, ''),
  },
  {},
);

/**
 * The type knows gueltig only as true, so whatever else stands there falls back to that.
 */
const variante = datensatz<Anzeigevariante>(
  {
    id: kennung,
    stuecke: liste(stueck),
    warnungen: texte,
    gueltig: sonst<true>(eines<true>(true), true),
    verwandt: sonst(eines('hookTest', 'eigenstaendig'), 'eigenstaendig'),
    dauer: laenge,
    ...grundwerte({ abdruck: '', ansatz: '', erklaerung: '', muster: '', verwandtText: '', punkte: 0 }),
  },
  {},
);

const zoom = datensatz<Zoomstelle>(
  { ...ZEITRAUM, ziel: zahlIn(0.1, 10), pauseDavor: sonst(zahl, 0), warum: sonst(text, '') },
  {},
);

/**
 * A value out of range isn't pulled to the nearest limit: a volume of 12 reads as 1, not as 10.
 */
const eintrag = datensatz<PlanEintrag>(
  {
    id: kennung,
    assetId: kennung,
    rolle: planrolle,
    stuecke: liste(zeitraum),
    dauer: laenge,
    volume: sonst(zahlIn(0, 10), 1),
    zooms: sonst(liste(zoom), []),
    ...grundwerte({ name: '', an: true }),
  },
  {},
);

/**
 * A place keeps its range when the rest is unusable; recording and name then read as null,
 * quellVon as 0.
 */
const szenenstelle = datensatz<Szenenstelle>(
  {
    ...ZEITRAUM,
    assetId: sonst<string | null>(kennung, null),
    name: textOderNichts,
    quellVon: sonst(sekunden, 0),
  },
  {},
);

const untertitel = datensatz<Untertitelzeile<'plan'>>(
  { start: sekunden, ende: sekunden, text },
  { worte, sprache: text },
);

/**
 * An unusable eintragId gets a fallback instead of costing the scene group, because schnittplan
 * looks for the line afterwards. The sections and the length have none, so without them there is
 * no plan.
 */
const planform = datensatz<Schnittplan>(
  {
    vorgabe: text,
    format: textOderNichts,
    abschnitte: liste(datensatz<Planabschnitt>({ rolle: planrolle, eintraege: liste(eintrag) }, {})),
    szenen: sonst(
      liste(
        datensatz<Szenengruppe>(
          { eintragId: sonst(kennung, ''), assetId: kennung, plan: liste(szenenstelle) },
          {},
        ),
      ),
      [],
    ),
    untertitel: sonst(liste(untertitel), []),
    dauer: laenge,
  },
  {},
);

/** Scenes in older files only name the recording over which they lie: that is its first line. */
const schnittplan: Leser<Schnittplan> = (wert, verloren) => {
  const plan = planform(wert, verloren);
  // A plan without scenes ends here too, since every holds for an empty list.
  if (!plan || plan.szenen.every(({ eintragId }) => eintragId)) return plan;
  const zeilen = plan.abschnitte.flatMap(({ eintraege }) => eintraege);
  const szenen = plan.szenen.flatMap((gruppe) => {
    // An id from the file goes first. Otherwise the first line with the same recording counts, in
    // the order of the sections: with lines e1 of b, e2 of a and e3 of a, a scene over a gets e2.
    const eintragId = gruppe.eintragId || zeilen.find(({ assetId }) => assetId === gruppe.assetId)?.id;
    // A scene whose recording has no line in the plan is dropped and counted; the plan itself
    // stays.
    if (!eintragId) verloren();
    return eintragId ? { ...gruppe, eintragId } : [];
  });
  return { ...plan, szenen };
};

/**
 * The measurements may be absent. Loudness, peak and range may also be null, which messwert passes
 * on as a value of its own, whereas the other numbers must be numbers if they are there.
 */
const take = datensatz<Plantake>(
  {
    assetId: kennung,
    name: sonst(text, ''),
    von: sekunden,
    dauer: laenge,
    rolle: eines('hook', 'kern', 'abschluss'),
    woerter: sonst(worte, []),
    pausen: sonst(liste(datensatz<Zeitraum<'take'>>(ZEITRAUM, {})), []),
    volume: sonst(zahlIn(0, 10), 1),
  },
  {
    takeId: kennung,
    vorlauf: zahlIn(-3600, 3600),
    skriptText: text,
    skriptGuete: zahl,
    lufs: messwert,
    spitze: messwert,
    bereich: messwert,
    schaerfe: zahl,
    ausgebrannt: zahl,
    abgesoffen: zahl,
  },
);

const broll = datensatz<Brollquelle>(
  { assetId: kennung, name: sonst(text, ''), dauer: laenge, punkte: sonst(punkte, []) },
  {
    quellStand: text,
    stellen: bildstellen,
    analyse: eines('ok', 'fehlt', 'fehler'),
    analyseGrund: text,
  },
);

/**
 * No field has a fallback, but satzBilder reads its questions through reihe, so a damaged one is
 * replaced by an empty question and the later ones keep their index.
 */
const satzfrage = datensatz<Satzfrage>(
  {
    satz: text,
    frage: text,
    weg: eines('leer', 'uebersetzt', 'deutsch'),
    ids: liste(kennung),
    stellen: liste(stelle),
  },
  {},
);

/**
 * Takes are indispensable: without a list of them the input is refused, and the ad with it, while
 * b-roll, music and word list fall back to nothing. Terms, questions and sentence scores are read
 * with reihe because their places matter. If the second of three terms were dropped, the third
 * score would belong to no term and the second to the wrong one.
 */
const eingabe = datensatz<Schnittplaneingabe>(
  {
    vorgabe: text,
    wunsch: sonst<Planwunsch | null>(
      datensatz<Planwunsch>(
        {},
        { laenge: sonst<number | null>(laenge, null), format: text, untertitel: schalter },
      ),
      null,
    ),
    wortschatz: sonst(
      liste(
        datensatz<Wortschatzeintrag>({ wort: kennung }, { auch: liste(text), zusammen: eines<true>(true) }),
      ),
      [],
    ),
    takes: liste(take),
    brolls: sonst(liste(broll), []),
    musik: sonst<{ name: string } | null>(datensatz<{ name: string }>({ name: text }, {}), null),
    bildGuete: sonst(karte(zahl), {}),
  },
  {
    weg: texte,
    getauscht: texte,
    begriffe: reihe(datensatz<Bildbegriff>({ id: kennung, woerter: liste(text), prompt: text }, {}), {
      id: '',
      woerter: [],
      prompt: '',
    }),
    satzBilder: datensatz<Satzbilder>(
      {
        fragen: reihe(satzfrage, { satz: '', frage: '', weg: 'leer', ids: [], stellen: [] }),
        punkte: karte(reihe(datensatz<Satzpunkt>({ tor: zahl, rang: zahl }, {}), { tor: 0, rang: 0 })),
        schwelle: zahl,
      },
      {},
    ),
  },
);

/**
 * The fields all have fallbacks, so a damaged list inside costs no more than that list. The record
 * itself has none in regieAds.
 */
const ergebnis = datensatz<AdsErgebnis>(
  {
    gewaehlt: sonst(liste(variante), []),
    verworfen: sonst(
      liste(datensatz<{ ansatz: string; grund: string }>({ ansatz: text, grund: text }, {})),
      [],
    ),
    grenzen: texte,
    hinweise: texte,
    verdacht: sonst(
      liste(
        datensatz<Rollenverdacht>(
          {
            assetId: kennung,
            name: sonst(text, ''),
            rolle: materialrolle,
            vorschlag: sonst<'broll' | null>(eines('broll'), null),
            grund: text,
          },
          {},
        ),
      ),
      [],
    ),
    ...grundwerte({ geprueft: 0, gueltig: 0, alsWiederholungRaus: 0, weitereHookTests: 0, kopf: '' }),
  },
  {},
);

const plaene: Leser<AdsPlan[]> = (wert, verloren) => {
  // Made anew for each reading. A set outside would make a second reading refuse the ads that the
  // first one took.
  const ids = new Set<string>();
  const einmalig: Leser<AdsPlan> = (einer) => {
    const plan = datensatz<AdsPlan>({ plan: variante, schnittplan, eingabe }, { seqId: kennung })(
      einer,
      verloren,
    );
    // The id is noted only once the whole ad has been read, so a broken ad doesn't keep a later
    // usable one with the same id out.
    const neu = plan && !ids.has(plan.plan.id);
    if (neu) ids.add(plan.plan.id);
    // Undefined makes liste leave the ad out and report the loss, so a repeated id needs no call
    // of verloren here.
    return neu ? plan : undefined;
  };
  return liste(einmalig)(wert, verloren);
};

/**
 * Every field falls back by itself: a target length of 200 lies beyond 180 and reads as 30, while
 * the script and the rest stay.
 */
const wunsch = datensatz<Adswunsch>(
  {
    skript: sonst(text, ''),
    zielDauer: sonst(zahlIn(5, 180), 30),
    toleranz: sonst(zahlIn(1, 30), 8),
    variantenArt: sonst(eines('verschiedene-ads', 'hook-test'), 'verschiedene-ads'),
    hauptteilArt: sonst(eines('material-pool', 'festes-skript'), 'material-pool'),
    anzahl: sonst(zahlIn(0, 40), 0),
  },
  {},
);

/** The ads of a project's board. One that could not be cut again is left out, and so is a second one of the same id. */
export const regieAds = datensatz<RegieAds>(
  {
    zeit: sonst(zahl, 0),
    auftrag: sonst(text, ''),
    plaene,
    ergebnis,
  },
  { wunsch },
);
