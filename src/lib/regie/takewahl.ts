/*
 * Ranks recordings of the same statement and explains the choice in German sentences for the user.
 * Takes are first grouped by shared words, then each group is judged against an optional target
 * length and its front take becomes the choice. A judgement collects findings on speech, sound,
 * picture and length, and divides the points won by the weight that could be judged, so a missing
 * measurement doesn't lower a score. Hard flaws stay outside the points and act on the order
 * instead. wahlBegruendung reads its reasons from that order, so it needs the list as
 * takesBewerten returns it.
 */
import { prozentText } from '../anzeige/werte.ts';
import { eineStelle, mitWort } from '../anzeige/zahlen.ts';
import { FUNKTIONSWOERTER } from '../aussagen/wortarten.ts';
import { normalform, ueberschneidung, wortMenge } from '../aussagen/wortmenge.ts';
import type { Takemessung } from '../projekt/plantypen.ts';
import { istFuelllaut } from '../sprache/fuellstellen.ts';
import { BELICHTUNG_ANTEIL, UNSCHARF_UNTER } from './bildguete.ts';
import type { Takegruppe, TakeUrteil } from './materialtypen.ts';

/** Chooses among several tries at one statement, by what can be measured. How well one works, the user decides. */

/** Fillers a minute at which their score is 0. */
export const FUELL_MAX_PRO_MINUTE = 6;
/** A take so few points behind the chosen one is as good. */
export const GLEICHAUF_UNTER = 6;
/** Takes that share so many of their words say the same. */
export const GLEICHER_INHALT_AB = 0.5;
/** True peak from which sound is clipped. */
export const UEBERSTEUERT_AB = -0.1;

export interface Takewort {
  text: string;
  von: number;
  bis: number;
}

export interface Take extends Takemessung {
  assetId: string;
  takeId?: string;
  name: string;
  /**
   * In seconds: the rates per minute divide it by 60.
   */
  dauer: number;
  /**
   * Without words the speech stays unjudged, and gruppenBilden puts the take in a group of its
   * own.
   */
  woerter?: readonly Takewort[];
}

/** A spot where somebody stumbles. */
export interface Stolperstelle {
  ab: number;
  text: string;
}

const alsText = (woerter: readonly Takewort[]) => woerter.map(({ text }) => text).join(' ');

/** Words that are said twice in a row, the way one starts again. */
export function neuansaetze(woerter: readonly Takewort[]): (Stolperstelle & { laenge: number })[] {
  const formen = woerter.map(({ text }) => normalform(text));
  // Compares the run at i with the one right behind it. An empty form never counts, else two words
  // without a usable form would pass as a repetition.
  const wiederholt = (i: number, laenge: number) =>
    formen.slice(i, i + laenge).every((form, n) => form && form === formen[i + laenge + n]);
  const stellen: (Stolperstelle & { laenge: number })[] = [];
  for (let i = 0; i < formen.length; i++) {
    // The longest repetition is tried first, up to five words, and never more than half of what is
    // left, so both copies fit. For "ich will ich will das" the limit at the first word is 2, and
    // those two match at once. A single repeated word needs three letters in its form.
    let laenge = Math.min(5, Math.floor((formen.length - i) / 2));
    while (laenge > 0 && !(wiederholt(i, laenge) && (laenge > 1 || formen[i]!.length >= 3))) laenge--;
    if (!laenge) continue;
    stellen.push({ ab: woerter[i]!.von, laenge, text: alsText(woerter.slice(i, i + laenge)) });
    // Together with the loop's own step this jumps behind both copies, so that the second isn't
    // examined again as a new start. With a length of 2 at index 0, the search goes on at 4.
    i += 2 * laenge - 1;
  }
  return stellen;
}

/** Words that break off: written with a dash, or begun again and then said whole. */
export function abbrueche(woerter: readonly Takewort[]): Stolperstelle[] {
  return woerter.flatMap(({ text: roh, von: ab }, i) => {
    // The dash is looked for in the written text, because it is a mark of the spelling and the
    // form is only used for its length.
    const text = roh.trim();
    const form = normalform(text);
    if (/[-–—]$/.test(text) && form.length >= 2) return { ab, text };
    const danach = woerter[i + 1];
    const ganz = normalform(danach?.text ?? '');
    // "ein einfacher" only sounds like it.
    const begonnen = form.length >= 3 && !FUNKTIONSWOERTER.has(form);
    return begonnen && ganz.length >= form.length + 2 && ganz.startsWith(form)
      ? { ab, text: `${text} ${danach!.text}` }
      : [];
  });
}

export const fuellZahl = (woerter: readonly Takewort[]): number =>
  woerter.filter(({ text }) => istFuelllaut(text)).length;

/** Whether a take begins and ends with a whole sentence; null when its text has no marks to tell. */
export function satzRand(woerter: readonly Takewort[]): { anfang: boolean; ende: boolean } | null {
  // Also covers an empty list, whose joined text has no mark, so the first and last word below
  // exist.
  if (!/[.!?…]/.test(alsText(woerter))) return null;
  return {
    anfang: !/^\p{Ll}/u.test(woerter[0]!.text.trim()),
    ende: /[.!?…]$/.test(woerter.at(-1)!.text.trim()),
  };
}

/** The words that say what a take is about. */
export const inhaltsWoerter = (woerter: readonly Pick<Takewort, 'text'>[]): Set<string> =>
  wortMenge(
    woerter
      .filter(({ text }) => !istFuelllaut(text))
      .map(({ text }) => text)
      .join(' '),
  );

/** Groups takes that say the same. */
export function gruppenBilden<T extends Pick<Take, 'woerter'>>(takes: readonly T[]): T[][] {
  // Each group holds the union of its takes' words. A take joins the first group that overlaps
  // enough, not the best one, so the order of the takes can change the result.
  const gruppen: { worte: Set<string>; takes: T[] }[] = [];
  for (const take of takes) {
    // A take without content words overlaps with nothing and opens a group of its own, which later
    // takes can't join either.
    const worte = inhaltsWoerter(take.woerter ?? []);
    const gruppe =
      worte.size > 0 &&
      gruppen.find((eine) => eine.worte.size && ueberschneidung(eine.worte, worte) >= GLEICHER_INHALT_AB);
    if (!gruppe) gruppen.push({ worte, takes: [take] });
    else {
      gruppe.takes.push(take);
      // The group's words grow with each take, so the next one is compared with everything said so
      // far and not only with the first take.
      for (const wort of worte) gruppe.worte.add(wort);
    }
  }
  return gruppen.map((gruppe) => gruppe.takes);
}

/** What one criterion gives: a share of its weight and a sentence, a flaw, or what can't be judged. */
interface Befund {
  /**
   * From 0 to 1; takeBewerten multiplies it by the weight.
   */
  punkte?: number;
  /**
   * A finding without a weight adds nothing to the points or to the total they are divided by.
   */
  gewicht?: number;
  satz?: string;
  /**
   * Doesn't lower the points, but puts the take behind all that have no flaw.
   */
  mangel?: string;
  unbekannt?: string;
}

/**
 * Keeps a criterion from going below 0 and eating into the others: five stumbles in one minute
 * would give 1 - 5/3, about -0.67.
 */
const anteil = (punkte: number) => Math.min(1, Math.max(0, punkte));

function sprachbefunde({ woerter = [], dauer }: Take): Befund[] {
  if (!woerter.length)
    return [
      {
        unbekannt:
          'Sprache nicht beurteilt: Für diese Aufnahme liegt kein Transkript vor. Verhaspler, Füllwörter und Satzgrenzen bleiben damit offen.',
      },
    ];
  // Counted as at least one second, so that a length of 0 doesn't divide by zero.
  const minuten = Math.max(1 / 60, dauer / 60);
  const [ansaetze, brueche] = [neuansaetze(woerter), abbrueche(woerter)];
  const gestolpert = ansaetze.length + brueche.length;
  const beispiel = (ansaetze[0] ?? brueche[0])?.text;
  const fuell = fuellZahl(woerter);
  const rand = satzRand(woerter);
  const randsatz =
    rand &&
    (rand.anfang
      ? rand.ende
        ? 'Fängt und endet auf einem ganzen Satz.'
        : 'Fängt sauber an, endet aber mitten im Satz.'
      : rand.ende
        ? 'Endet auf einem ganzen Satz, fängt aber mittendrin an.'
        : 'Fängt und endet mitten im Satz.');
  // Three stumbles a minute bring the first score to 0. One stumble in 30 seconds gives 1 - 1 /
  // 1.5, a third of the 30 points. The sentence edges give half their weight for each end. A break
  // carries the start time of its word, so comparing it with the start of the last word tells
  // whether the take ends broken off.
  return [
    {
      gewicht: 30,
      punkte: anteil(1 - gestolpert / (3 * minuten)),
      satz: gestolpert
        ? `${mitWort(gestolpert, 'Stelle', 'Stellen')} mit Neuansatz oder Abbruch (z. B. „${beispiel}").`
        : 'Kein Verhaspler, kein Neuansatz.',
    },
    brueche.some(({ ab }) => ab >= woerter.at(-1)!.von - 0.01)
      ? { mangel: 'Der Take bricht im letzten Wort ab.' }
      : {},
    {
      gewicht: 20,
      punkte: anteil(1 - fuell / minuten / FUELL_MAX_PRO_MINUTE),
      satz: fuell
        ? `${mitWort(fuell, 'Füllwort', 'Füllwörter')} (${eineStelle(fuell / minuten)} je Minute).`
        : 'Keine Füllwörter.',
    },
    rand && randsatz
      ? { gewicht: 20, punkte: (Number(rand.anfang) + Number(rand.ende)) / 2, satz: randsatz }
      : {
          unbekannt:
            'Ob der Take auf einem ganzen Satz endet, steht nicht fest — im Transkript sind keine Satzzeichen.',
        },
  ];
}

function tonbefunde({ lufs, spitze, bereich }: Take): Befund[] {
  // null means that there is no sound track, undefined that nobody has measured yet. Both leave
  // the sound out of the score, but the user is told different things.
  if (lufs === null) return [{ unbekannt: 'Diese Aufnahme hat keine Tonspur.' }];
  if (lufs === undefined) return [{ unbekannt: 'Der Ton ist noch nicht gemessen.' }];
  // Deductions add up: -35 LUFS with a range of 18 LU leaves 1 - 0.25 - 0.3 = 0.45, which is 9 of
  // 20 points. The two levels of quietness exclude each other.
  const maengel: { text: string; abzug: number }[] = [];
  if (lufs < -40) maengel.push({ text: 'sehr leise aufgenommen', abzug: 0.6 });
  else if (lufs < -32) maengel.push({ text: 'leise aufgenommen', abzug: 0.25 });
  if (typeof bereich === 'number' && bereich > 15)
    maengel.push({ text: `ungleichmäßig im Pegel (${Math.round(bereich)} LU)`, abzug: 0.3 });
  const uebersteuert = typeof spitze === 'number' && spitze >= UEBERSTEUERT_AB;
  return [
    uebersteuert
      ? {
          mangel: `Der Ton übersteuert (Spitze ${eineStelle(spitze)} dBFS). Das lässt sich im Schnitt nicht beheben.`,
        }
      : {},
    {
      gewicht: 20,
      punkte: anteil(maengel.reduce((rest, { abzug }) => rest - abzug, 1)),
      satz: maengel.length
        ? `Ton ${maengel.map(({ text }) => text).join(' und ')}.`
        : `Ton sauber (${eineStelle(lufs)} LUFS).`,
    },
  ];
}

function bildbefund({ schaerfe, ausgebrannt = 0, abgesoffen = 0 }: Take): Befund {
  if (schaerfe === undefined) return { unbekannt: 'Das Bild ist noch nicht beurteilt.' };
  const [hell, dunkel] = [ausgebrannt > BELICHTUNG_ANTEIL, abgesoffen > BELICHTUNG_ANTEIL];
  const maengel = [
    schaerfe < UNSCHARF_UNTER && 'unscharf',
    hell && `${prozentText(ausgebrannt)} ausgebrannt`,
    dunkel && `${prozentText(abgesoffen)} abgesoffen`,
  ].filter(Boolean);
  // Full sharpness is reached at 0.6 and capped before the deductions, so that a very sharp
  // picture can't make up for bad exposure. A sharpness of 0.9 with burnt-out areas gives 1 - 0.4
  // = 0.6, not 1.5 - 0.4.
  return {
    gewicht: 20,
    punkte: anteil(Math.min(1, schaerfe / 0.6) - (hell ? 0.4 : 0) - (dunkel ? 0.2 : 0)),
    satz: maengel.length ? `Bild ${maengel.join(', ')}.` : 'Bild scharf und sauber belichtet.',
  };
}

function laengenbefund({ dauer }: Take, ziel: number): Befund {
  // A target of 0, the default, means that there is none, and length then has no weight.
  if (ziel <= 0) return {};
  // Relative to the target, in both directions. At half the target off, the score is 0; 24 seconds
  // instead of 20 are 0.2 off and give 0.6, or 6 of 10 points.
  const abstand = Math.abs(dauer - ziel) / ziel;
  return {
    gewicht: 10,
    punkte: anteil(1 - abstand / 0.5),
    satz:
      abstand < 0.1
        ? 'Länge passt zur Zielzeit.'
        : `${dauer > ziel ? 'Länger' : 'Kürzer'} als die Zielzeit: ${eineStelle(dauer)} s statt ${eineStelle(ziel)} s.`,
  };
}

/** Judges one take; `ziel` is the length that it should have. What was not measured counts neither way. */
export function takeBewerten(take: Take, ziel = 0): TakeUrteil {
  const befunde = [...sprachbefunde(take), ...tonbefunde(take), bildbefund(take), laengenbefund(take, ziel)];
  // The weights sum to 120 when everything is judged and to less otherwise, hence the division
  // below. If only the picture is known and wins 11 of its 20 points, the take gets 55. With no
  // weight at all it gets 0.
  const gewicht = befunde.reduce((summe, befund) => summe + (befund.gewicht ?? 0), 0);
  const punkte = befunde.reduce((summe, befund) => summe + (befund.gewicht ?? 0) * (befund.punkte ?? 0), 0);
  return {
    assetId: take.assetId,
    takeId: take.takeId ?? take.assetId,
    name: take.name,
    punkte: gewicht ? Math.round((100 * punkte) / gewicht) : 0,
    maengel: befunde.flatMap(({ mangel }) => mangel ?? []),
    befunde: befunde.flatMap(({ satz }) => satz ?? []),
    unbekannt: befunde.flatMap(({ unbekannt }) => unbekannt ?? []),
    gewaehlt: false,
    gleichauf: false,
  };
}

/** Judges takes of one statement, the best first. */
export function takesBewerten(takes: readonly Take[], ziel = 0): TakeUrteil[] {
  // Flawless takes come first whatever their points, then the higher score. The sort is stable, so
  // equal takes keep the order they came in.
  const urteile = takes
    .map((take) => takeBewerten(take, ziel))
    .sort((a, b) => Number(a.maengel.length > 0) - Number(b.maengel.length > 0) || b.punkte - a.punkte);
  // Compared by identity below, which works because the copies are made only while mapping. A lead
  // of 5 points is as good as none, one of 6 isn't. For an empty list this is undefined, but then
  // the mapping never runs.
  const erstes = urteile[0];
  return urteile.map((urteil) => ({
    ...urteil,
    gewaehlt: urteil === erstes,
    gleichauf:
      urteil !== erstes &&
      !urteil.maengel.length &&
      !erstes!.maengel.length &&
      erstes!.punkte - urteil.punkte < GLEICHAUF_UNTER,
  }));
}

/** Why the first of ranked takes was chosen. */
export function wahlBegruendung(urteile: readonly TakeUrteil[]): string {
  const [erstes, zweites] = urteile;
  if (!erstes) return 'Keine Takes zum Vergleichen.';
  if (!zweites) return 'Nur ein Take — da gibt es nichts zu wählen.';
  const gleichauf = urteile.filter((urteil) => urteil.gleichauf);
  if (gleichauf.length) {
    const wer =
      gleichauf.length === 1 ? `„${gleichauf[0]!.name}" liegt` : `${gleichauf.length} weitere liegen`;
    return `Vorgeschlagen ist „${erstes.name}", aber ${wer} praktisch gleichauf. Welcher davon besser WIRKT, misst VELMO nicht — das entscheidest du.`;
  }
  // Flawless takes are sorted to the front, so a flaw in the first one means that all have one.
  if (erstes.maengel.length)
    return `Alle Takes haben einen harten Mangel. Vorgeschlagen ist „${erstes.name}" als der am wenigsten beschädigte — ansehen lohnt sich hier.`;
  return `Vorgeschlagen ist „${erstes.name}" mit ${erstes.punkte} von 100, vor „${zweites.name}" mit ${zweites.punkte}.`;
}

/** Groups takes by what they say, and chooses in each group. */
export const abschnitteBilden = (takes: readonly Take[], ziel = 0): Takegruppe[] =>
  gruppenBilden(takes).map((gruppe) => {
    // A group is created with its first take, so it is never empty and has a first judgement.
    const urteile = takesBewerten(gruppe, ziel);
    return { urteile, wahl: urteile[0]!, satz: wahlBegruendung(urteile) };
  });
