import { istFuelllaut } from '../sprache/fuellstellen.ts';
import { SATZ_PAUSE, type Satz } from './saetze.ts';
import { beginntMitBindewort, FUNKTIONSWOERTER, wortTeile } from './wortarten.ts';

/** A passage: the shortest stretch of speech that can be cut out as one statement. */
export interface Gedanke {
  saetze: Satz[];
  von: number;
  bis: number;
  text: string;
  /** Why it ended, for the user. */
  grund: string;
}

/** From this likeness on, two sentences stay in one passage. */
export const GEDANKEN_AEHNLICH = 0.62;

/** What sentences say, as one text. */
export const textVon = (saetze: readonly Pick<Satz, 'text'>[]): string =>
  saetze.map(({ text }) => text).join(' ');

/**
 * Groups sentences into passages. `naehe` tells how alike a sentence and the next one are in meaning, from 0 to 1;
 * without it only silences count. None ends before a conjunction.
 */
export function gedankenBilden(
  saetze: readonly Satz[],
  naehe?: ((i: number) => number) | null,
  schwelle = GEDANKEN_AEHNLICH,
): Gedanke[] {
  const endgrund = ({ pauseDanach }: Satz, i: number): string => {
    const danach = saetze[i + 1];
    if (!danach) return 'Ende der Aufnahme';
    if (pauseDanach < SATZ_PAUSE || beginntMitBindewort(danach.text)) return '';
    const pause = `Pause ${pauseDanach.toFixed(2)} s`;
    if (!naehe) return pause;
    const gleich = naehe(i);
    return gleich >= schwelle ? '' : `${pause} · Ähnlichkeit ${gleich.toFixed(2)} unter ${schwelle}`;
  };
  const gedanken: Gedanke[] = [];
  let anfang = 0;
  saetze.forEach((satz, i) => {
    const grund = endgrund(satz, i);
    if (!grund) return;
    const eigene = saetze.slice(anfang, i + 1);
    gedanken.push({ saetze: eigene, von: eigene[0]!.von, bis: satz.bis, text: textVon(eigene), grund });
    anfang = i + 1;
  });
  return gedanken;
}

/** What one says to oneself, or to who holds the camera, between two takes. */
const NEBENBEI = [
  'okay|ok|so|gut|ja|also|nun|tja|naja|sorry|entschuldigung|mist',
  'nochmals?|noch (?:ein)?mal|von vorne?|ich fange? (?:nochmal|noch mal) an',
  'war das (?:gut|okay|ok)|passt das',
];
const AUFTAKT = new RegExp(`^(?:(?:${NEBENBEI.join('|')})(?: |$))*$`);
/** What one says only after a slip. */
const VERSPROCHEN =
  'moment(?: mal)?|ach|oh|ups|puh|warte(?: kurz| mal)?|jetzt aber|sorry|mist|nochmals?|noch (?:ein)?mal|von vorne?';
/** What may also be meant for the viewer: "Stopp! Kauf nichts." */
const NACH_VERSPRECHER = `${VERSPROCHEN}|nein|nee|stopp?|halt|quatsch|falsch`;
const nur = (...worte: string[]) => new RegExp(`^(?:(?:${worte.join('|')})(?: |$))+$`);
const NUR_VERSPROCHEN = nur(...NEBENBEI, VERSPROCHEN);
const NUR_NACH_VERSPRECHER = nur(...NEBENBEI, NACH_VERSPRECHER);
/** "Das Holz trocknet zwei, nein, nochmal.": who says so takes the sentence back. */
const ZURUECK =
  /, (?:nochmals?|noch (?:ein)?mal|(?:noch ?mal )?von vorne?|ich fange? noch ?mal an|(?:ach )?mist|sorry|moment|quatsch)[.!]?$/i;
/** "Das Holz trocknet zwei, nein.": only with what comes next it is clear. */
const ANGEHAENGT = new RegExp(`,(?: (?:${NACH_VERSPRECHER}),?)+[.!]?$`, 'i');

/** Whether a sentence ends in such a word and is then said again, but perhaps for its last word. */
function istZurueckgenommen(text: string, danach: string): boolean {
  if (!ANGEHAENGT.test(text)) return false;
  const nochmals = wortTeile(danach);
  const gesagt = wortTeile(text.replace(ANGEHAENGT, ''));
  return gesagt.slice(0, Math.max(2, gesagt.length - 1)).every((wort) => nochmals.includes(wort));
}

function ohneZurueckgenommene(gedanke: Gedanke, danach: Gedanke | undefined): Gedanke[] {
  const saetze = gedanke.saetze.filter(
    ({ text }, i, alle) =>
      !ZURUECK.test(text) && !istZurueckgenommen(text, (alle[i + 1] ?? danach)?.text ?? ''),
  );
  const [erster, letzter] = [saetze[0], saetze.at(-1)];
  if (!erster || !letzter) return [];
  return [{ ...gedanke, saetze, von: erster.von, bis: letzter.bis, text: textVon(saetze) }];
}
/** Seconds between a short passage and its neighbour, at most; what is further off was said for itself. */
const ANSCHLUSS_PAUSE = 2;

/** Whether a passage is only an "Okay." No such word is lost where it answers a question. */
const nurAuftakt = ({ text }: Gedanke, davor: Gedanke | undefined) => {
  const gesagt = text.split(' ').filter((wort) => !istFuelllaut(wort));
  const worte = wortTeile(gesagt.join(' ')).join(' ');
  if (davor && /[^.!?…]$/.test(davor.text) && NUR_NACH_VERSPRECHER.test(worte)) return true;
  if (!davor && !text.endsWith('!') && NUR_VERSPROCHEN.test(worte)) return true;
  return !davor?.text.endsWith('?') && AUFTAKT.test(worte);
};

/** Three dots are written where somebody looks for a word, too. */
const istOffen = ({ text }: Pick<Satz, 'text'>) => !/(?<!\.\.)[.!?]$/.test(text);

/** Whether a passage goes on with a sentence: in small letters, or with a noun that doesn't begin it anew. */
function setztFort(davor: Gedanke, { text }: Gedanke): boolean {
  if (/^\p{Ll}/u.test(text)) return true;
  const [wort = ''] = wortTeile(text);
  return !FUNKTIONSWOERTER.has(wort) && !wortTeile(davor.saetze.at(-1)!.text).slice(0, 3).includes(wort);
}

/** Two passages as one. A sentence that only a pause had parted is whole again. */
function verbunden(a: Gedanke, b: Gedanke): Gedanke {
  const [letzter, erster] = [a.saetze.at(-1)!, b.saetze[0]!];
  const satz = {
    ...erster,
    text: `${letzter.text} ${erster.text}`,
    von: letzter.von,
    worte: [...letzter.worte, ...erster.worte],
  };
  const saetze = istOffen(letzter)
    ? [...a.saetze.slice(0, -1), satz, ...b.saetze.slice(1)]
    : [...a.saetze, ...b.saetze];
  return { saetze, von: a.von, bis: b.bis, text: textVon(saetze), grund: b.grund };
}

const nah = (a: Gedanke | undefined, b: Gedanke): a is Gedanke =>
  a !== undefined && b.von - a.bis <= ANSCHLUSS_PAUSE;

/** Joins what a pause parted within a sentence. */
function ganzeSaetze(gedanken: readonly Gedanke[]): Gedanke[] {
  // Without any marks nothing tells where a sentence ends.
  if (gedanken.every(istOffen)) return [...gedanken];
  const ganze: Gedanke[] = [];
  for (const gedanke of gedanken) {
    const davor = ganze.at(-1);
    const weiter = nah(davor, gedanke) && istOffen(davor) && setztFort(davor, gedanke);
    ganze.push(weiter ? verbunden(ganze.pop()!, gedanke) : gedanke);
  }
  return ganze;
}

/** Sentences as they were meant: a pause within one doesn't end it. */
export const ohneStocken = (saetze: readonly Satz[]): Satz[] =>
  ganzeSaetze(
    saetze.map((satz) => ({ saetze: [satz], von: satz.von, bis: satz.bis, text: satz.text, grund: '' })),
  ).flatMap((gedanke) => gedanke.saetze);

/**
 * Passages of whole sentences and of at least some length. Who says one word and waits, as in "Stopp! … Kauf nichts",
 * says it with what follows, or else with what was before; an "Okay." before a take goes.
 */
export function ganzeGedanken(gedanken: readonly Gedanke[], mindestens: number): Gedanke[] {
  const kurz = ({ von, bis }: Gedanke) => bis - von < mindestens;
  const ganze: Gedanke[] = [];
  /** Short ones that wait for what they belong to. */
  let offen: Gedanke | undefined;
  const ablegen = () => {
    if (!offen) return;
    if (!kurz(offen)) ganze.push(offen);
    else if (nah(ganze.at(-1), offen)) ganze.push(verbunden(ganze.pop()!, offen));
    offen = undefined;
  };
  const gesagte = gedanken
    .filter((gedanke, i) => !nurAuftakt(gedanke, gedanken[i - 1]))
    .flatMap((gedanke, i, alle) => ohneZurueckgenommene(gedanke, alle[i + 1]));
  for (const gedanke of ganzeSaetze(gesagte)) {
    if (!nah(offen, gedanke) || !(kurz(gedanke) || kurz(offen))) ablegen();
    const ganzer = offen ? verbunden(offen, gedanke) : gedanke;
    offen = kurz(gedanke) ? ganzer : undefined;
    if (!offen) ganze.push(ganzer);
  }
  // All that was said, however short.
  if (offen && !ganze.length) return [offen];
  ablegen();
  return ganze;
}
