/*
 * Plans ads from the segments of a run: it tries main parts with every free opening and closing,
 * checks and scores each draft, and hands the valid ones that are no repeats to the choosing.
 * Segments that can't be used are sorted out first, and an empty result with its reason comes back
 * early when no main part is left or none fits the length. Drafts become candidates, candidates
 * become ads with ids and start times. Hints gather along the way in one list, in the order the
 * user reads them.
 */
import type {
  Anzeigestueck,
  Anzeigevariante,
  Planungsergebnis,
  Regieauftrag,
} from '../projekt/anzeigentypen.ts';
import type { Bildanalyse } from '../projekt/plantypen.ts';
import type { Planlogeintrag } from '../projekt/typen.ts';
import { ansatzNamenUnterscheiden } from './ansatz.ts';
import { OHNE_SZENEN, type Szenenblick } from './anwendungsszene.ts';
import { erklaerung } from './anzeigekarte.ts';
import { anzeigenWaehlen, type Kandidat, ohneEinstieg } from './anzeigenauswahl.ts';
import {
  type Anzeigeentwurf,
  anzeigePruefen,
  anzeigePunkte,
  gesprocheneTeile,
  PUNKTE_FUER_EINSTIEG,
} from './anzeigepruefung.ts';
import { einstiegKandidaten, IM_HOOK_ORDNER } from './einstieg.ts';
import { hauptteilBauen } from './hauptteil.ts';
import type { Segment } from './materialtypen.ts';
import { segmentDauer, segmentKurztext } from './planeingabe.ts';
import { brollstaende, type Plansicht, planAbdruck, planLogAnhaengen } from './planlog.ts';
import {
  type Bildpunkte,
  ergebnisKopf,
  materialhinweise,
  schlusshinweise,
  ueberlapphinweis,
} from './planungshinweise.ts';
import { planVergleich } from './planvergleich.ts';
import type { Urteilsantworten } from './urteilsfragen.ts';
import { hauptteilZusammenstellungen, KOMBINATIONEN_HOECHSTENS } from './zusammenstellung.ts';

/**
 * Lies beneath the caller's wishes. 30 s with a tolerance of 8 s means ads of 22 to 38 s.
 */
export const REGIE_AUFTRAG_STANDARD: Regieauftrag = {
  text: '',
  zielDauer: 30,
  toleranz: 8,
  variantenArt: 'verschiedene-ads',
  hauptteilArt: 'material-pool',
  anzahl: 'auto',
  pflicht: [],
  verboten: [],
};

/** Why there was nothing to plan with, whatever the user has wished for. */
export const OHNE_HAUPTTEIL = {
  leer: 'Ohne Hauptteil gibt es nichts zu erzählen. Lege mindestens eine Aufnahme in den Mainpart-Ordner.',
  ungehoert:
    'In deinen Mainpart-Aufnahmen wurde nichts Gesprochenes erkannt, aus dem eine Anzeige werden kann.',
};

const AUTO_HOECHSTENS = 12;
/**
 * Cuts only the list that is returned; the hints are given the full number. Invalid drafts come
 * first, so repeats are the first to fall off.
 */
const VERWORFEN_HOECHSTENS = 50;

export interface Planeingabe {
  segmente: readonly Segment[];
  auftrag: Partial<Regieauftrag>;
  /**
   * Plans made before; a draft that is the same as one of them, or nearly, is dropped.
   */
  historie: readonly Planlogeintrag[];
  /** Ads that stand already: new ones shall differ from them. */
  bestehende?: readonly Anzeigevariante[];
  antworten: Urteilsantworten;
  mitModell: boolean;
  bildPunkte: Bildpunkte;
  bildAnalyse: Readonly<Record<string, { stand: Bildanalyse | 'nichtNoetig'; grund: string }>>;
  /**
   * Asked once for each opening and main part, before the closings are gone through, so scenes
   * can't depend on the closing.
   */
  szenenVon?: Szenenblick;
  /**
   * Number of the first new ad, 1 if left out. Beside standing ads it has to lie past theirs, or
   * ids would occur twice.
   */
  kennungAb?: number;
  /** How long a segment is once it is cut. */
  dauerVon?: (segment: Segment) => number;
  /** Called again and again, so that the window can draw and the run can be ended. */
  weiter?: () => Promise<void> | void;
}

export const leeresErgebnis = (
  grenzen: string[] = [],
  kopf = 'Keine Anzeige möglich.',
): Planungsergebnis => ({
  gewaehlt: [],
  geprueft: 0,
  gueltig: 0,
  alsWiederholungRaus: 0,
  weitereHookTests: 0,
  verworfen: [],
  grenzen,
  kopf,
});

/** Finds ads that can be made of a run's statements, and chooses those that differ in substance. */
export async function anzeigenPlanen(eingabe: Planeingabe): Promise<Planungsergebnis> {
  const { antworten, mitModell, bildPunkte, historie, weiter } = eingabe;
  const { szenenVon = () => OHNE_SZENEN, dauerVon = segmentDauer, bestehende = [] } = eingabe;
  // Lists such as verboten replace the default and aren't merged with it.
  const auftrag: Regieauftrag = { ...REGIE_AUFTRAG_STANDARD, ...eingabe.auftrag };
  const grenzen: string[] = [];
  // keineAussage holds the reason as text. The hint quotes the first one's reason for all, and at
  // most three names.
  const ohneAussage = eingabe.segmente.filter(({ keineAussage }) => keineAussage);
  if (ohneAussage.length) {
    const namen = [...new Set(ohneAussage.map(({ name }) => name))].slice(0, 3).join(', ');
    grenzen.push(
      `${ohneAussage.length} Ausschnitt(e) aus ${namen} wurden nicht verplant: ${ohneAussage[0]!.keineAussage}`,
    );
  }
  // Who is filed where somebody speaks, and was never heard, can't speak in an ad.
  const brauchbar = eingabe.segmente.filter(
    ({ id, keineAussage, stumm, rolle }) =>
      !auftrag.verboten.includes(id) && !keineAussage && (!stumm || rolle === 'broll'),
  );
  const mitRolle = (rolle: Segment['rolle']) => brauchbar.filter((segment) => segment.rolle === rolle);
  const [hooks, haupt, ctas, brolls] = [
    mitRolle('hook'),
    mitRolle('main'),
    mitRolle('cta'),
    mitRolle('broll'),
  ];
  // Asks the unfiltered segments, to tell recordings in which nothing usable was heard from having
  // none at all.
  if (!haupt.length)
    return leeresErgebnis(
      eingabe.segmente.some(({ rolle }) => rolle === 'main')
        ? [OHNE_HAUPTTEIL.ungehoert, ...grenzen]
        : [OHNE_HAUPTTEIL.leer],
    );

  const einstiege = einstiegKandidaten(brauchbar, {
    hoechstens: auftrag.einstiegHoechstens,
    auchHauptteile: auftrag.rollenwechsel,
    dauerVon,
  });
  // The 0 keeps an empty list from giving minus infinity.
  const laengste = (liste: readonly Segment[]) => Math.max(0, ...liste.map(dauerVon));
  const rahmen = laengste(einstiege.map(({ segment }) => segment)) + laengste(ctas);
  // The least a main part must last to reach the lower bound even with the longest opening and
  // closing: 30 − 8 − 5 = 17 s for a hook of 2 s and a closing of 3 s. The upper bound takes
  // nothing off, since an ad may have neither.
  const mindestens = auftrag.zielDauer - auftrag.toleranz - rahmen;
  const { listen, begrenzt } = hauptteilZusammenstellungen(haupt, auftrag, {
    dauerVon,
    hoechstens: auftrag.zielDauer + auftrag.toleranz,
    mindestens,
  });
  // If all statements together stay below the minimum, no choice of them can help. With 10 s
  // spoken and 5 s for opening and closing, the hint says 15 s.
  const gesprochen = haupt.reduce((summe, segment) => summe + dauerVon(segment), 0);
  if (!listen.length)
    return leeresErgebnis([
      `Keine Zusammenstellung des Hauptteils passt in ${auftrag.zielDauer} s (±${auftrag.toleranz} s).`,
      ...(gesprochen < mindestens
        ? [
            `Deine Aufnahmen ergeben höchstens ${Math.floor(gesprochen + rahmen)} s. Stell eine kürzere Länge ein, oder nimm mehr auf.`,
          ]
        : []),
    ]);
  if (begrenzt)
    grenzen.push(
      `Es gibt mehr mögliche Zusammenstellungen als geprüft wurden (Grenze ${KOMBINATIONEN_HOECHSTENS}). Die Zahlen unten gelten für die geprüften.`,
    );

  let geprueft = 0;
  let gueltig = 0;
  let kandidaten: Kandidat[] = [];
  const ungueltige: Planungsergebnis['verworfen'] = [];
  // Kept apart from the invalid drafts because repeats are counted on their own.
  const wiederholungen: Planungsergebnis['verworfen'] = [];
  for (const liste of listen) {
    await weiter?.();
    // Built once for each list and shared by all its candidates. Later steps tell main parts apart
    // by this very object, so it must not be copied for each candidate.
    const hauptteil = hauptteilBauen(liste, dauerVon);
    const { ansatz } = hauptteil;
    // What is told already can't open the ad, too.
    const freie = einstiege.filter(({ segment }) => !hauptteil.ids.has(segment.id));
    // With no free opening the loop still runs once, for an ad that starts with its main part.
    // Closings work the same way, so three openings and two closings make six drafts of a list.
    for (const einstieg of freie.length ? freie : [null]) {
      const hook = einstieg?.segment ?? null;
      const szenen = szenenVon(hook, liste);
      for (const cta of ctas.length ? ctas : [null]) {
        geprueft++;
        const dauer = [hook, cta].reduce((summe, s) => summe + (s ? dauerVon(s) : 0), hauptteil.dauer);
        const entwurf = { hook, hauptteil, cta, dauer, szenen };
        const { warnungen, grund } = anzeigePruefen(entwurf, auftrag, antworten, mitModell);
        if (grund) {
          ungueltige.push({ ansatz, grund });
          continue;
        }
        // Counted before the comparison with the history, so repeats are among the valid ones.
        gueltig++;
        const sicht = plansicht(entwurf);
        const vergleich = planVergleich(sicht, historie);
        // Other kinds of likeness, such as a mere change of hook, stay in the running and are
        // named on the card.
        if (vergleich.art === 'gleich' || vergleich.art === 'fastGleich') {
          wiederholungen.push({ ansatz, grund: vergleich.text });
          continue;
        }
        const punkte = anzeigePunkte(entwurf, auftrag, warnungen.length);
        const befund = einstieg?.befund ?? null;
        kandidaten.push({ ...entwurf, befund, punkte, warnungen, sicht, vergleich });
      }
    }
  }
  await weiter?.();
  // Has to come before the choosing, as it removes candidates and lowers scores.
  kandidaten = eigeneHooksZuerst(kandidaten, auftrag);

  const verworfen = [...ungueltige, ...wiederholungen];
  // A test of hooks has its own small limit, so it isn't ended early by falling scores.
  const automatisch = auftrag.anzahl === 'auto' && auftrag.variantenArt !== 'hook-test';
  const deckel = obergrenze(auftrag, hooks.length);
  const regeln = { auftrag, deckel, automatisch, bestehende, weiter };
  const { gewaehlt, andereEinstiege, stopp } = await anzeigenWaehlen(kandidaten, regeln);
  const ab = eingabe.kennungAb ?? 1;
  // Finds the ad by identity, so it needs the chosen object itself; for a copy indexOf would give
  // −1 and a wrong number.
  const kennungVon = (eine: Kandidat) => `ad-${ab + gewaehlt.indexOf(eine)}`;
  const varianten = ansatzNamenUnterscheiden(
    gewaehlt.map((eine) => {
      // Null for an ad whose model stood already, undefined for one chosen in the ordinary way;
      // both keep their comparison with the history.
      const vorbild = andereEinstiege.get(eine);
      // A log with nothing but the model in it makes the comparison name that ad, which isn't in
      // the history yet.
      const vergleich = vorbild
        ? planVergleich(eine.sicht, planLogAnhaengen([], vorbild.sicht, kennungVon(vorbild)))
        : eine.vergleich;
      return alsVariante({ ...eine, vergleich }, kennungVon(eine), dauerVon);
    }),
  );

  grenzen.push(...materialhinweise({ mitModell, hooks, ctas, brolls, bildPunkte }, eingabe.bildAnalyse));
  if (auftrag.variantenArt !== 'hook-test') {
    // Ads that only open otherwise share their whole main part on purpose and would distort the
    // hint about overlap.
    const eigene = gewaehlt.filter((eine) => !andereEinstiege.has(eine));
    const hinweis = ueberlapphinweis(eigene.map(({ hauptteil }) => hauptteil.ids));
    if (hinweis) grenzen.push(hinweis);
  }
  grenzen.push(
    ...schlusshinweise({
      gewaehlt: gewaehlt.length,
      andereEinstiege: andereEinstiege.size,
      verworfen: verworfen.length,
      deckel,
      automatisch,
      gewuenscht: auftrag.anzahl !== 'auto',
      stopp,
    }),
  );
  const weitereHookTests = hooktests(kandidaten, gewaehlt);
  return {
    gewaehlt: varianten,
    geprueft,
    gueltig,
    alsWiederholungRaus: wiederholungen.length,
    weitereHookTests,
    verworfen: verworfen.slice(0, VERWORFEN_HOECHSTENS),
    grenzen,
    kopf: ergebnisKopf(
      varianten.length,
      weitereHookTests,
      wiederholungen.length,
      auftrag,
      bestehende.length > 0,
    ),
  };
}

/**
 * A number the user has set counts, but at least 1. Otherwise a test of hooks makes one ad for
 * each filed hook, from 1 to 4: none gives 1, three give 3, six give 4.
 */
function obergrenze({ anzahl, variantenArt }: Regieauftrag, hooks: number): number {
  if (anzahl !== 'auto') return Math.max(1, anzahl);
  return variantenArt === 'hook-test' ? Math.max(1, Math.min(4, hooks)) : AUTO_HOECHSTENS;
}

/**
 * An opening that the user has filed as one goes before a statement of the main part; in a test of hooks always. Of
 * those from the main part the strongest goes first.
 */
function eigeneHooksZuerst(kandidaten: readonly Kandidat[], { variantenArt }: Regieauftrag): Kandidat[] {
  const mitHook = kandidaten.filter(({ hook }) => hook?.rolle === 'hook');
  // Without a filed hook that made it into a candidate, the test goes on with openings from the
  // main part.
  if (variantenArt === 'hook-test' && mitHook.length) return mitHook;
  // Main parts that have at least one draft with a filed hook; their drafts with another opening,
  // or none, are dropped.
  const versorgt = new Set(mitHook.map(({ hauptteil }) => hauptteil));
  return kandidaten
    .filter(({ hook, hauptteil }) => hook?.rolle === 'hook' || !versorgt.has(hauptteil))
    .map((eine) => {
      if (eine.hook?.rolle !== 'main') return eine;
      // If filed hooks are in the running, such an opening loses all points for openings. Without
      // them it loses only what it lacks in strength: with a value of 0.66, about a third.
      const staerke = mitHook.length ? 0 : (eine.befund?.wert ?? 0);
      return { ...eine, punkte: eine.punkte - Math.round(PUNKTE_FUER_EINSTIEG * (1 - staerke)) };
    });
}

/**
 * The ids without the hook keep the order main part, then closing. The choosing joins them into a
 * key and compares it with one built from standing ads in that same order.
 */
function plansicht(entwurf: Anzeigeentwurf): Plansicht {
  const { hook, hauptteil, cta, szenen } = entwurf;
  const teile = gesprocheneTeile(entwurf);
  return {
    ansatz: hauptteil.ansatz,
    segmentIds: teile.map(({ id }) => id),
    stellen: teile.map(({ stelle }) => stelle),
    hookSegmentId: hook?.id ?? null,
    ohneHookIds: [...hauptteil.segmente, ...(cta ? [cta] : [])].map(({ id }) => id),
    gezeigt: brollstaende(szenen.gezeigt),
  };
}

/** Ads that only open otherwise than a chosen one. */
function hooktests(kandidaten: readonly Kandidat[], gewaehlt: readonly Kandidat[]): number {
  // The fingerprint covers the places of all spoken parts, so a chosen ad isn't counted again as a
  // further test.
  const abdruck = ({ sicht }: Kandidat) => planAbdruck(sicht.stellen);
  const reste = new Set(gewaehlt.map(ohneEinstieg));
  const genommen = new Set(gewaehlt.map(abdruck));
  return kandidaten.filter(
    (eine) => eine.hook && reste.has(ohneEinstieg(eine)) && !genommen.has(abdruck(eine)),
  ).length;
}

/** Why a statement of the main part opens the ad; empty when a hook does. */
function einstiegswarnung({ hook, befund }: Kandidat): string[] {
  if (!hook || !befund || hook.rolle === 'hook') return [];
  // Being filed as a hook says nothing about why a statement can open an ad, so that reason is
  // left out; if no other remains, a general one is given.
  const gruende = befund.gruende.filter((grund) => grund !== IM_HOOK_ORDNER).join(', ');
  const dagegen = befund.dagegen.length ? ` Dagegen: ${befund.dagegen.join(', ')}.` : '';
  return [`Hauptteil als Einstieg: ${gruende || 'steht ohne Vorwissen'}.${dagegen}`];
}

/** What was said otherwise in another take. */
const andersGesagt = (kandidat: Kandidat) => [
  ...new Set(gesprocheneTeile(kandidat).flatMap((teil) => teil.andersGesagt ?? [])),
];

function alsVariante(
  kandidat: Kandidat,
  id: string,
  dauerVon: (segment: Segment) => number,
): Anzeigevariante {
  const { hook, hauptteil, cta, dauer, warnungen, sicht, vergleich, punkte } = kandidat;
  // Moves on with each call of stueck, so the pieces have to be made in playing order. Lengths of
  // 2, 12, 13 and 3 s give the starts 0, 2, 14 and 27.
  let zeit = 0;
  const stueck = (segment: Segment, rolle: Anzeigestueck['rolle']): Anzeigestueck => {
    const laenge = dauerVon(segment);
    const start = zeit;
    zeit += laenge;
    const { id: segmentId, stelle } = segment;
    return { segmentId, stelle, rolle, start, dauer: laenge, text: segmentKurztext(segment, 70) };
  };
  const stuecke = [
    ...(hook ? [stueck(hook, 'hook')] : []),
    ...hauptteil.segmente.map((segment) => stueck(segment, 'main')),
    ...(cta ? [stueck(cta, 'cta')] : []),
  ];
  // No scenes are listed here: the pieces are only the spoken ones, and wieGeschnitten adds what
  // shows once there is a cut plan. The length comes from the draft, which summed the same
  // dauerVon.
  return {
    id,
    abdruck: planAbdruck(sicht.stellen),
    ansatz: hauptteil.ansatz,
    erklaerung: erklaerung(stuecke, []),
    muster: hauptteil.muster,
    stuecke,
    dauer,
    warnungen: [...andersGesagt(kandidat), ...einstiegswarnung(kandidat), ...warnungen],
    gueltig: true,
    verwandt: vergleich.art === 'hookTest' ? 'hookTest' : 'eigenstaendig',
    verwandtText: vergleich.text,
    punkte,
  };
}
