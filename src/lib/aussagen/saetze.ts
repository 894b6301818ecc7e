import type { Tonprofilwerte } from '../medien/typen.ts';
import { aufMillisekunden } from '../medien/zeit.ts';
import type { Zeitraum } from '../projekt/plantypen.ts';
import type { Wortzeit } from '../projekt/typen.ts';
import type { Zeitbezug } from '../sekunden.ts';
import { hatVerb } from './verb.ts';
import {
  beginntNochmal,
  beiseiteGesagt,
  istZurueckgenommen,
  neuansatz,
  sagtNochmal,
  unterbrichtSich,
} from './versprecher.ts';
import { FUNKTIONSWOERTER, verlangtMehr, wortTeile } from './wortarten.ts';

/** Reads what somebody says as the sentences that he means. Whoever needs sentences asks here. */

/** A spoken sentence. */
export interface Satz<A extends Zeitbezug = 'datei'> extends Wortzeit<A> {
  worte: readonly Wortzeit<A>[];
  /** Silence until the next word; 0 for the last sentence. */
  pauseDanach: number;
  /** Before the next sentence something is said that isn't meant for the film, or it says this one again. */
  bruchDanach?: true;
}

/** Only after a silence of this length may a passage end; a sentence ends there, too, unless it goes on behind it. */
export const SATZ_PAUSE = 0.7;
/** A shorter one ends it if the voice falls, too. */
const TONFALL_PAUSE = 0.35;
const TONFALL_HZ = 12;

type Tonhoehen = Pick<Tonprofilwerte, 'von' | 'schritt' | 'f0'>;

/** Mean pitch of the voiced windows in a span; 0 where nobody speaks. */
function tonhoehe({ von, schritt, f0 }: Tonhoehen, ab: number, bis: number): number {
  const stimmhaft = f0
    .slice(Math.max(0, Math.floor((ab - von) / schritt)), Math.max(0, Math.ceil((bis - von) / schritt)))
    .filter((hertz) => hertz > 0);
  return stimmhaft.reduce((summe, hertz) => summe + hertz, 0) / (stimmhaft.length || 1);
}

/** Whether the voice falls before a time, as it does at the end of a statement. */
export function tonhoeheFaellt(tonprofil: Tonhoehen | null | undefined, zeit: number): boolean {
  if (!tonprofil) return false;
  const zuletzt = tonhoehe(tonprofil, zeit - 0.5, zeit);
  const davor = tonhoehe(tonprofil, zeit - 1.5, zeit - 0.5);
  return zuletzt > 0 && davor > 0 && davor - zuletzt >= TONFALL_HZ;
}

/** Texts joined to one, without a blank before a mark. */
const textAus = (worte: readonly { text: string }[]) =>
  worte
    .map(({ text }) => text)
    .join(' ')
    .replace(/\s+(?=[.,!?;:])/g, '')
    .trim();

const stille = (davor: Zeitraum<Zeitbezug>, danach: Zeitraum<Zeitbezug> | undefined) =>
  danach ? aufMillisekunden(Math.max(0, danach.von - davor.bis)) : 0;

/** A sentence on its way to what is meant. */
interface Teil<A extends Zeitbezug> extends Satz<A> {
  /** Who said it has taken it back before its end. */
  abgebrochen?: true;
}

/** Parts spoken words at their marks, at silences, and where the voice falls. */
function sprechteile<A extends Zeitbezug>(
  worte: readonly Wortzeit<A>[],
  tonprofil?: Tonhoehen | null,
): Satz<A>[] {
  const teile: Satz<A>[] = [];
  let anfang = 0;
  worte.forEach((wort, i) => {
    const { text, bis } = wort;
    const danach = worte[i + 1];
    const pauseDanach = stille(wort, danach);
    const stimmeEndet = () => pauseDanach >= TONFALL_PAUSE && tonhoeheFaellt(tonprofil, bis);
    if (danach && !/[.!?]$/.test(text.trim()) && pauseDanach < SATZ_PAUSE && !stimmeEndet()) return;
    const eigene = worte.slice(anfang, i + 1);
    teile.push({ text: textAus(eigene), von: eigene[0]!.von, bis, worte: eigene, pauseDanach });
    anfang = i + 1;
  });
  return teile;
}

/** Three dots are written where somebody looks for a word, too. */
export const istSatzende = (text: string): boolean => /(?<!\.\.)[.!?]$/.test(text.trim());

/** Seconds for which somebody looks for a word, at most; small letters tell that he goes on even later. */
const WORTSUCHE = { gross: 2, klein: 4 };
/** In so many breaths somebody says at most what he had begun before. */
const ATEMZUEGE = 4;

/**
 * Whether what comes next goes on with a sentence that has no end yet: in small letters, or with a noun that doesn't begin
 * it anew.
 */
function gehtWeiter<A extends Zeitbezug>(davor: Satz<A>, naechste: readonly Satz<A>[]): boolean {
  const danach = naechste[0]!;
  if (istSatzende(davor.text) || davor.bruchDanach) return false;
  const klein = beginntKlein(danach.text);
  if (danach.von - davor.bis > WORTSUCHE[klein ? 'klein' : 'gross']) return false;
  return !beginntNochmal(davor.text, textAus(naechste)) && (klein || beginntMitInhalt(danach.text));
}

const beginntKlein = (text: string) => /^\p{Ll}/u.test(text);
const beginntMitInhalt = (text: string) => !FUNKTIONSWOERTER.has(wortTeile(text)[0] ?? '');

/** Whether a text is only the end of a sentence that had begun with another one. */
const istRest = (davor: string, danach: string): boolean =>
  istSatzende(danach) &&
  !hatVerb(danach) &&
  (beginntKlein(danach) || ((davor.endsWith(',') || verlangtMehr(davor)) && beginntMitInhalt(danach)));

/** Whether a recogniser writes marks there: without any nothing tells where a sentence ends. */
const mitZeichen = (teile: readonly Satz<Zeitbezug>[]) =>
  teile.some(({ text }) => istSatzende(text) && !beiseiteGesagt(text));

/** Joins what a pause has parted within a sentence. */
function ohneStocken<A extends Zeitbezug>(teile: readonly Teil<A>[]): Teil<A>[] {
  const saetze: Teil<A>[] = [];
  teile.forEach((teil, i) => {
    const davor = saetze.at(-1);
    const naechste = teile.slice(i, i + ATEMZUEGE);
    if (!davor || !mitZeichen(naechste) || !gehtWeiter(davor, naechste)) {
      saetze.push(teil);
      return;
    }
    const worte = [...davor.worte, ...teil.worte];
    saetze[saetze.length - 1] = { ...teil, von: davor.von, worte, text: textAus(worte) };
  });
  return saetze;
}

/** What is said between two silences. */
function sprechbloecke<A extends Zeitbezug>(teile: readonly Satz<A>[]): Satz<A>[][] {
  const bloecke: Satz<A>[][] = [];
  teile.forEach((teil, i) => {
    if (i === 0 || teile[i - 1]!.pauseDanach >= SATZ_PAUSE) bloecke.push([]);
    bloecke.at(-1)!.push(teil);
  });
  return bloecke;
}

/** What has been said of a sentence that has no end yet. */
const begonnenerSatz = (teile: readonly Satz<Zeitbezug>[]) =>
  textAus(teile.slice(teile.findLastIndex(({ text, bruchDanach }) => bruchDanach || istSatzende(text)) + 1));

/** Leaves out what somebody says to himself between two silences, and marks what he takes back by that. */
function ohneBeiseite<A extends Zeitbezug>(teile: readonly Satz<A>[]): Teil<A>[] {
  const saetze: Teil<A>[] = [];
  sprechbloecke(teile).forEach((block, i, bloecke) => {
    const text = textAus(block);
    const davor = saetze.at(-1);
    const danach = bloecke.slice(i + 1, i + 1 + ATEMZUEGE).flat();
    const unterbrochen = unterbrichtSich(text) && beginntNochmal(begonnenerSatz(saetze), textAus(danach));
    const art = unterbrochen ? 'abbruch' : beiseiteGesagt(text);
    if (art === 'gezoegert') return;
    const offen =
      davor !== undefined && !istSatzende(davor.text) && mitZeichen([...saetze.slice(-ATEMZUEGE), ...danach]);
    const nochmal = davor !== undefined && beginntNochmal(davor.text, textAus(danach));
    const beiseite = {
      // "Mit, also, Leinöl" is one sentence.
      nebenbei: !offen || istSatzende(text) || /^\p{Lu}/u.test(text),
      versprochen: offen || nochmal || !text.endsWith('!'),
      abbruch: offen || nochmal,
    };
    // No "Ja." is lost that answers a question.
    if (!art || !beiseite[art] || davor?.text.endsWith('?')) {
      saetze.push(...block);
      return;
    }
    // "Stopp. … Nochmal.": by the second word the first one wasn't meant for the viewer either.
    if (davor && /\.$/.test(davor.text) && beiseiteGesagt(davor.text) && !saetze.at(-2)?.text.endsWith('?'))
      saetze.pop();
    const letzter = saetze.pop();
    if (!letzter) return;
    const zurueck = art !== 'nebenbei' || istZurueckgenommen(`${letzter.text} ${text}`, '');
    saetze.push({ ...letzter, bruchDanach: true, ...(offen && zurueck && { abgebrochen: true }) });
  });
  return saetze;
}

/** Leaves out sentences that somebody takes back, or breaks off and begins anew. */
function ohneFehlversuche<A extends Zeitbezug>(saetze: readonly Teil<A>[]): Satz<A>[] {
  const gemeinte: Satz<A>[] = [];
  let bruch = false;
  for (const { abgebrochen, ...satz } of saetze.toReversed()) {
    const danach = gemeinte[0];
    const nochmals = danach?.text ?? '';
    const offen = !istSatzende(satz.text);
    const neuBegonnen = (offen || satz.bruchDanach) && beginntNochmal(satz.text, nochmals);
    const halb = offen && !neuBegonnen && istSatzende(nochmals) && verlangtMehr(satz.text);
    if (offen && !neuBegonnen && (satz.bruchDanach || halb) && istRest(satz.text, nochmals)) {
      // Neither "Ich öle es mit" nor "Leinöl." is a sentence.
      gemeinte.shift();
      bruch = true;
      continue;
    }
    const verworfen = abgebrochen || neuBegonnen || halb || istZurueckgenommen(satz.text, nochmals);
    bruch ||= sagtNochmal(satz.text, nochmals);
    if (!verworfen) gemeinte.unshift(bruch ? { ...satz, bruchDanach: true } : satz);
    else if (danach && !abgebrochen) {
      // "Nochmal: Das Holz …" is no part of the film either.
      const worte = danach.worte.slice(Math.max(0, neuansatz(satz.text, danach.text)));
      gemeinte[0] = { ...danach, worte, von: worte[0]!.von, text: textAus(worte) };
    }
    bruch = verworfen;
  }
  return gemeinte;
}

/**
 * The sentences in spoken words: whole, also where somebody has looked for a word, and without slips, broken tries and
 * what was said beside the point.
 */
export function saetzeBilden<A extends Zeitbezug = 'datei'>(
  worte: readonly Wortzeit<A>[],
  tonprofil?: Tonhoehen | null,
): Satz<A>[] {
  const saetze = ohneFehlversuche(ohneStocken(ohneBeiseite(sprechteile(worte, tonprofil))));
  return saetze.map((satz, i) => ({ ...satz, pauseDanach: stille(satz, saetze[i + 1]) }));
}
