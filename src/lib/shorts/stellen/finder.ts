/*
 * Turns the words of a recording into a few excerpts in order of time, with scores and with hints
 * for the user. Words become sentences, sentences become thoughts, and runs of thoughts become
 * candidates. These are checked against their surroundings, the top-ranked ones with the models as
 * well, and then thinned out for variety. Without speech, the choice goes by the pictures instead.
 * Vectors belong to sentences, and repeats to thoughts, by index alone, so neither list may be
 * reordered on the way.
 */
import { type Gedanke, gedankenBilden } from '../../aussagen/gedanken.ts';
import { kontextPruefen } from '../../aussagen/kontext.ts';
import { type Satz, saetzeBilden } from '../../aussagen/saetze.ts';
import { type Modellantwort, stellenUrteil } from '../../aussagen/stellenurteil.ts';
import { type Begriffszahl, haeufigeBegriffe, type Themenbild, themaFinden } from '../../aussagen/thema.ts';
import { nurTonmarken } from '../../aussagen/tonmarken.ts';
import { type Wiederholungsbefund, wiederholungenFinden } from '../../aussagen/wiederholungen.ts';
import { zweckErkennen } from '../../aussagen/zweck.ts';
import type { Tonprofilwerte } from '../../medien/typen.ts';
import type { Wortzeit } from '../../projekt/typen.ts';
import { type Bildquellen, stellenAusBild } from './bildweg.ts';
import { kandidatenBauen, mitLuft } from './kandidaten.ts';
import type { Bildabschnitt, Bildeindruck, GepruefteStelle, Stelle } from './typen.ts';
import { mittelvektor, naehe, type Vektor } from './vektoren.ts';
import { endBegruendung, endPunkte, type Vielfaltswahl, vielfaltWaehlen } from './wahl.ts';

/** What a search asks for. All but the words may be missing or fail. */
export interface Stellenquellen extends Omit<Bildquellen, 'melden'> {
  /**
   * Must be in order of time, because the cuts are looked up by binary search. A rejection here
   * ends the whole search.
   */
  worte: () => Promise<Wortzeit<'datei'>[]>;
  stumm?: (() => Promise<boolean>) | undefined;
  ton?: (() => Promise<Pick<Tonprofilwerte, 'von' | 'schritt' | 'f0'> | null>) | undefined;
  /** One vector for each text. */
  einbetten?: ((texte: readonly string[]) => Promise<readonly Vektor[] | null>) | undefined;
  urteil?: ((text: string, thema: string) => Promise<{ klar: boolean; grund: string } | null>) | undefined;
  /** The range in seconds of the file. */
  bereich: { von: number; bis: number };
  /**
   * Called synchronously for each excerpt that fits the length, which can be thousands of times,
   * so it has to be quick.
   */
  reaktion?: ((von: number, bis: number) => number) | undefined;
  melden: (text: string, prozent: number) => void;
  /** Called again and again, so that the window can draw. */
  weiter?: (() => Promise<void> | void) | undefined;
}

export interface Stellenoptionen {
  maxDauer: number;
  minDauer?: number;
  anzahl: number;
  /** The user's brief. */
  auftrag?: string;
  zuAehnlich?: number;
  mindestAbstand?: number;
}

export interface Stellenfund {
  stellen: GepruefteStelle[];
  saetze: Satz[];
  gedanken: Gedanke[];
  thema: Begriffszahl[];
  themaText: string;
  wiederholungen: Wiederholungsbefund | null;
  hinweise: string[];
  mitEinbettungen: boolean;
  verworfen: Vielfaltswahl['verworfen'];
  /** Found by what is seen, where nobody speaks. */
  stumm: Bildabschnitt[];
}

/**
 * Caps only the list that is handed back; the hint about dropped excerpts still counts them all.
 */
const VERWORFEN_HOECHSTENS = 40;

/** Whether a recogniser has only written down noises. What somebody says between them counts. */
export function nurGeraeusche(worte: readonly { text: string }[]): boolean {
  // Joined first, because one marker can be spread over several words, such as "*", "Musik", "*".
  const alles = worte.map(({ text }) => text.trim()).join(' ');
  const gesagt = alles.replace(/[*[(][^*\])]*[*\])]/g, ' ').trim();
  // No letter or digit left means noise, so an empty list counts as noise too. Text without
  // brackets can still be noise if nurTonmarken knows it.
  return !/[\p{L}\p{N}]/u.test(gesagt) || nurTonmarken(gesagt) !== null;
}

/** Chooses the excerpts of a long recording that are worth a short. */
export async function stellenFinden(
  quellen: Stellenquellen,
  optionen: Stellenoptionen,
): Promise<Stellenfund> {
  const { signal, melden, weiter, bereich } = quellen;
  // Without a wish, the shortest length is 30 % of the longest but at most 8 s: 20 s gives 6 s, 60
  // s gives 8 s.
  const { maxDauer, minDauer = Math.min(8, 0.3 * maxDauer), anzahl } = optionen;
  const hinweise: string[] = [];
  // Keeps the order of the first mention and drops repeats, so different steps may report the same
  // lack.
  const hinweisen = (...texte: string[]) => {
    for (const text of texte) if (!hinweise.includes(text)) hinweise.push(text);
  };
  // The result so far, spread into both returns. It shares the hinweise array, so hints added
  // later still show up in it.
  const fund: Stellenfund = {
    stellen: [],
    saetze: [],
    gedanken: [],
    thema: [],
    themaText: '',
    wiederholungen: null,
    hinweise,
    mitEinbettungen: false,
    verworfen: [],
    stumm: [],
  };

  melden('Hört zu und schreibt mit…', 5);
  const worte = await quellen.worte();
  signal.throwIfAborted();
  const still = (await quellen.stumm?.().catch(() => false)) ?? false;
  // The catch above swallows a rejection caused by an abort as well, so the signal has to be asked
  // again after each such step.
  signal.throwIfAborted();
  if (still || !worte.length || nurGeraeusche(worte)) {
    hinweisen(
      still
        ? 'Die Tonspur ist still — es gibt hier keine Sprache.'
        : worte.length
          ? 'Die Spracherkennung hat nur Geräusche aufgeschrieben (etwa „* Musik *"), keine Sprache.'
          : 'Es wurde keine Sprache erkannt.',
      'Ausgewählt wird nach dem, was zu sehen ist: Bildwechsel, Bewegung und Bildinhalt.',
    );
    // On this path the excerpts end up in stumm, while stellen, saetze and gedanken stay empty.
    const wahl = await stellenAusBild(quellen, { ...bereich, maxDauer, minDauer, anzahl });
    hinweisen(...wahl.hinweise);
    return { ...fund, stumm: wahl.stellen };
  }

  melden('Misst die Stimme…', 40);
  const ton = (await quellen.ton?.().catch(() => null)) ?? null;
  signal.throwIfAborted();
  if (!ton?.f0.length) hinweisen('Ohne Tonhöhe werden Satzgrenzen nur aus Satzzeichen und Pausen bestimmt.');
  melden('Sucht Satzgrenzen…', 45);
  const saetze = saetzeBilden(worte, ton?.f0.length ? ton : null);

  melden('Ordnet die Sätze ein…', 50);
  const gelesen = (await quellen.einbetten?.(saetze.map(({ text }) => text)).catch(() => null)) ?? null;
  signal.throwIfAborted();
  // Vector i belongs to sentence i. With a different count that link is lost, so the whole answer
  // is treated as missing.
  const vektoren = gelesen?.length === saetze.length ? gelesen : null;
  const auftrag = optionen.auftrag?.trim() ?? '';
  // Called even with an empty brief, because it also gives the hint about missing vectors.
  const auftragsvektor = await auftragEinordnen(quellen, auftrag, vektoren, hinweisen);
  signal.throwIfAborted();

  melden('Sucht, wo ein Gedanke endet…', 52);
  // Compares sentence i with the one after it. Without vectors null is passed in place of the
  // function.
  const gedanken = gedankenBilden(saetze, vektoren && ((i) => naehe(vektoren[i], vektoren[i + 1])));
  melden('Stellt Vorschläge zusammen…', 54);
  const kandidaten: Stelle[] = [];
  const { reaktion } = quellen;
  // The generator builds one candidate at a time, so the window can draw and an abort can take
  // hold between two of them.
  for (const kandidat of kandidatenBauen(gedanken, worte, { maxDauer, minDauer, reaktion })) {
    kandidaten.push(kandidat);
    await weiter?.();
    signal.throwIfAborted();
  }
  if (!kandidaten.length)
    hinweisen(
      'Es passte keine Stelle in das Längenfenster. Eine andere Höchstlänge einstellen hilft meistens.',
    );

  const thema = themaFinden(saetze);
  const vektorVon = vektorsuche(saetze, vektoren);
  const gedankenvektoren = gedanken.map(vektorVon);
  const wiederholungen = wiederholungenFinden(gedanken, {
    naehe: vektoren && ((i, j) => naehe(gedankenvektoren[i], gedankenvektoren[j])),
  });
  hinweisen(...wiederholungen.hinweise);

  const umfeld = {
    gedanken,
    gedankenvektoren,
    saetze,
    thema,
    wiederholungen,
    vektorVon,
    auftrag,
    auftragsvektor,
  };
  // Eight looks for each wished excerpt, at least 8 and at most 40, and no more than there are
  // candidates: 1 wished gives 8, 3 give 24, 9 give 40.
  const teuer = Math.min(40, Math.max(8, 8 * anzahl), kandidaten.length);
  const geprueft: GepruefteStelle[] = [];
  // The models' time goes to the best ones first.
  for (const [rang, kandidat] of kandidaten.toSorted((a, b) => b.punkte - a.punkte).entries()) {
    // Looking at the pictures is most of a search.
    if (rang < teuer) melden(`Sieht sich das Umfeld an… ${rang + 1} von ${teuer}`, 55 + (40 * rang) / teuer);
    await weiter?.();
    signal.throwIfAborted();
    // Candidates past the limit are checked too, just without the models, so they can still be
    // chosen.
    geprueft.push(await pruefen(kandidat, rang < teuer, quellen, umfeld));
  }
  if (quellen.urteil && !geprueft.some(({ kontext }) => kontext.mitModell))
    hinweisen(
      'Das Sprachmodell hat zu keiner Stelle geantwortet. Die Kontextanalyse lief mit den gemessenen Werten allein.',
    );
  if (!quellen.bild) hinweisen('Was im Bild zu sehen ist, wurde nicht ausgewertet.');
  else if (!geprueft.some(({ bild }) => bild))
    hinweisen(
      'Was im Bild zu sehen ist, konnte nicht ausgewertet werden. Ausgewählt wurde allein nach dem, was gesagt wird.',
    );

  melden('Wählt aus und achtet auf Vielfalt…', 95);
  const { genommen, verworfen } = vielfaltWaehlen(geprueft, {
    anzahl,
    zuAehnlich: optionen.zuAehnlich,
    mindestAbstand: optionen.mindestAbstand,
    naehe: vektoren && ((a, b) => naehe(vektorVon(a), vektorVon(b))),
  });
  if (genommen.length < anzahl)
    hinweisen(
      `Gesucht waren ${anzahl} Stellen, gefunden ${genommen.length}. ${
        verworfen.length
          ? `${verworfen.length} weitere Stelle(n) wurden verworfen (zu ähnlich, zu nah beieinander oder zu schwach).`
          : 'Mehr brauchbare Stellen waren im Material nicht zu finden.'
      }`,
    );
  // Scene times count from the start of the range, not of the file, which is why bereich.von is
  // handed on below. The air is added first, so that picture changes are measured against the
  // final ends.
  const szenen = (await quellen.szenen?.().catch(() => [])) ?? [];
  signal.throwIfAborted();
  return {
    ...fund,
    stellen: genommen
      .map((stelle) => mitBildwechseln(mitLuft(stelle, worte, bereich, maxDauer), szenen, bereich.von))
      .sort((a, b) => a.von - b.von),
    saetze,
    gedanken,
    thema: haeufigeBegriffe(saetze),
    themaText: thema.text,
    wiederholungen,
    mitEinbettungen: vektoren !== null,
    verworfen: verworfen.slice(0, VERWORFEN_HOECHSTENS),
  };
}

/** The meaning of the brief; null where it can't be compared. Says why. */
async function auftragEinordnen(
  { einbetten }: Stellenquellen,
  auftrag: string,
  vektoren: readonly Vektor[] | null,
  hinweisen: (text: string) => void,
): Promise<Vektor | null> {
  // Stands before the test for a brief, since missing vectors matter for thoughts and variety even
  // when there is none.
  if (!vektoren)
    hinweisen(
      'Ohne das Sprachmodell werden Gedanken nur an Pausen getrennt, und die Vielfalt der Vorschläge richtet sich allein nach dem zeitlichen Abstand.',
    );
  if (!auftrag) return null;
  if (!vektoren) {
    hinweisen('Ohne Satz-Einbettungen lässt sich nicht messen, wie gut eine Stelle zum Auftrag passt.');
    return null;
  }
  const antwort = await einbetten?.([auftrag]).catch(() => null);
  // Vectors of different lengths can't be compared, so the brief counts only if its vector is as
  // long as those of the sentences.
  if (antwort?.length === 1 && antwort[0]!.length === vektoren[0]?.length) return antwort[0]!;
  hinweisen(
    'Der Auftrag ließ sich nicht einordnen — der Auftragsbezug der Stellen bleibt deshalb unbestimmt.',
  );
  return null;
}

/** Gives stretches of the recording their meaning, each computed once. */
function vektorsuche(saetze: readonly Satz[], vektoren: readonly Vektor[] | null) {
  // Keyed by the object itself, not by its times: a copy with the same range is computed anew, and
  // a stretch whose times change later would keep its old vector. A null result is remembered as
  // well.
  const bekannt = new Map<object, Vektor | null>();
  return (stelle: { von: number; bis: number }): Vektor | null => {
    if (!vektoren) return null;
    if (!bekannt.has(stelle)) {
      // Only sentences that lie wholly inside count, with 1 ms of tolerance for rounding. For a
      // stretch from 10 to 20 s, a sentence from 19 to 20.5 s is left out.
      const darin = vektoren.filter(
        (_, i) => saetze[i]!.von >= stelle.von - 0.001 && saetze[i]!.bis <= stelle.bis + 0.001,
      );
      bekannt.set(stelle, mittelvektor(darin));
    }
    return bekannt.get(stelle)!;
  };
}

/**
 * What stays the same for all candidates of a search. gedankenvektoren runs parallel to gedanken.
 */
interface Umfeld {
  gedanken: readonly Gedanke[];
  gedankenvektoren: readonly (Vektor | null)[];
  saetze: readonly Satz[];
  thema: Themenbild;
  wiederholungen: Wiederholungsbefund;
  vektorVon: (stelle: { von: number; bis: number }) => Vektor | null;
  auftrag: string;
  auftragsvektor: Vektor | null;
}

/** Looks at an excerpt in its recording; the models are only asked about the best ones. */
async function pruefen(
  stelle: Stelle,
  teuerGefragt: boolean,
  { urteil, bild: bildHolen }: Stellenquellen,
  umfeld: Umfeld,
): Promise<GepruefteStelle> {
  const { gedanken, gedankenvektoren, saetze, thema, vektorVon, auftrag, auftragsvektor } = umfeld;
  // The thoughts just outside the excerpt: [3, 4] gives 2 and 5. At either end of the recording
  // the index points past the list, and the lookup yields undefined.
  const [vorher, nachher] = [stelle.gedanken[0]! - 1, stelle.gedanken.at(-1)! + 1];
  // Not asked, no model, and a failed call all end as null here; modellwort tells them apart again
  // afterwards.
  const antwort =
    (teuerGefragt && urteil && (await urteil(stelle.text, thema.text).catch(() => null))) || null;
  const eigener = vektorVon(stelle);
  const kontext = kontextPruefen(stelle.saetze, thema, gedanken[vorher], {
    danach: gedanken[nachher],
    // Only asked of the excerpt and the passage before it: a topic's single words have no meaning to compare.
    naehe:
      eigener &&
      ((_, text) => (text === gedanken[vorher]?.text ? naehe(eigener, gedankenvektoren[vorher]) : 0)),
    urteil: antwort && (() => antwort),
  });
  const bild: Bildeindruck | null =
    (teuerGefragt && bildHolen && (await bildHolen(stelle.von, stelle.bis).catch(() => null))) || null;
  // The purpose was first read from the words alone. With a description of the picture it is read
  // again, and the new one replaces the old.
  const gesehen = bild?.text ? zweckErkennen(stelle.text, bild.text) : null;
  // Still carries the first score in punkte, which endPunkte and endBegruendung get to see.
  // grundPunkte keeps it, as punkte is overwritten in the result.
  const halb = {
    ...stelle,
    ...(gesehen && { zweck: gesehen.zweck, zweckMarken: gesehen.marken }),
    grundPunkte: stelle.punkte,
    teuerGefragt,
    kontext,
    wiederholung: wiederholungVon(stelle, umfeld.wiederholungen),
    bild,
  };
  // Their neighbours are found with indexOf, which compares identity, so an excerpt has to hold
  // the very sentence objects of saetze. For a copied last sentence, -1 + 1 would give the first
  // sentence of the recording as the one after it.
  const [erster, letzter] = [stelle.saetze[0]!, stelle.saetze.at(-1)!];
  const eigen = vektorVon(stelle);
  return {
    ...halb,
    punkte: endPunkte(halb),
    begruendung: endBegruendung(halb),
    bewertung: stellenUrteil({
      saetze: stelle.saetze,
      davor: saetze[saetze.indexOf(erster) - 1] ?? null,
      danach: saetze[saetze.indexOf(letzter) + 1] ?? null,
      selbstPunkte: Math.min(stelle.selbst.punkte, kontext.punkte),
      maengel: [...stelle.selbst.abzuege, ...kontext.abzuege],
      modell: modellwort(Boolean(urteil), teuerGefragt, antwort),
      bezug: auftragsvektor ? Math.min(1, naehe(auftragsvektor, eigen)) : null,
      auftrag,
    }),
  };
}

/**
 * The order of the tests matters: without a model there is no answer either, but that must read as
 * switched off and not as a missing answer.
 */
function modellwort(an: boolean, gefragt: boolean, antwort: { klar: boolean } | null): Modellantwort {
  if (!an) return 'abgeschaltet';
  if (!gefragt) return 'nicht gefragt';
  if (!antwort) return 'keine Antwort';
  return antwort.klar ? 'ja' : 'nein';
}

/** Whether any thought of an excerpt is said elsewhere, too, and better there. */
function wiederholungVon(
  { gedanken }: Stelle,
  { gruppen, gruppeVon }: Wiederholungsbefund,
): GepruefteStelle['wiederholung'] {
  // A negative number means that the thought belongs to no group. Several thoughts of one group
  // count once.
  const nummern = [...new Set(gedanken.map((i) => gruppeVon[i]!).filter((nr) => nr >= 0))];
  const alle = nummern.map((gruppe) => ({
    gruppe,
    vertreter: gedanken.includes(gruppen[gruppe]!.vertreter),
    grund: gruppen[gruppe]!.grund,
  }));
  // A group whose representative lies outside the excerpt goes first, since then the better
  // version is elsewhere. For thoughts [4, 5], with representative 4 in one group and 9 in
  // another, the second is reported.
  return alle.find(({ vertreter }) => !vertreter) ?? alle[0] ?? null;
}

function mitBildwechseln(
  stelle: GepruefteStelle,
  szenen: readonly number[],
  versatz: number,
): GepruefteStelle {
  // Changes within 0.3 s of a cut are left out. With a range from 100 s, a scene at 12 s lies at
  // 112 s, too close to an excerpt that begins at 111.8 s.
  const darin = szenen
    .map((zeit) => zeit + versatz)
    .filter((zeit) => zeit > stelle.von + 0.3 && zeit < stelle.bis - 0.3);
  if (!darin.length) return stelle;
  const zeiten = darin.map((zeit) => zeit.toFixed(1)).join(', ');
  const satz = `Im Ausschnitt liegt ein Bildwechsel bei ${zeiten} s.`;
  return { ...stelle, begruendung: [stelle.begruendung, satz].filter(Boolean).join(' ') };
}
