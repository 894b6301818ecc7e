import { menge } from '../aussagen/muster.ts';
import { normalform } from '../aussagen/wortmenge.ts';
import type { Bildbegriff } from '../projekt/plantypen.ts';

/** Things that can be seen in a b-roll, the words that call for them, and how they look in a photo. */

const begriff = (id: string, woerter: string, prompt: string): Bildbegriff => ({
  id,
  woerter: woerter.split(' '),
  prompt,
});

/** Marks sentences about persons: the speaker himself is their picture. */
export const PERSONEN = 'gesicht';

export const BEGRIFFE: readonly Bildbegriff[] = [
  begriff(
    'stift',
    'stift stifte stiften stiftes murovin kugelschreiber holzstift stiftspitze stifthaltung',
    'a close-up of a pen being held',
  ),
  begriff(
    'schreiben',
    'schreiben schreibt geschrieben malen malt gemalt zeichnen zeichnet',
    'a hand writing or drawing on paper',
  ),
  begriff('papier', 'papier blatt seite seiten zettel', 'a sheet of white paper on a table'),
  begriff(
    'heft',
    'heft hefte buch bücher lernheft lernhefte arbeitsheft',
    'a workbook or notebook for children',
  ),
  begriff('kind', 'kind kinder kindern tochter sohn schüler', 'a child sitting at a table'),
  begriff('hand', 'hand hände händen finger', 'a close-up of a human hand'),
  begriff('tisch', 'tisch schreibtisch arbeitsplatz', 'a wooden desk or table top'),
  begriff('farbe', 'farbe farben bunt farbig rot blau grün gelb', 'colorful objects in many bright colors'),
  begriff(
    'verpackung',
    'verpackung schachtel karton box paket lieferung',
    'a product box or cardboard package',
  ),
  begriff(
    'zahlen',
    'zahl zahlen rechnen mathe rechenaufgabe zahlensteine',
    'wooden number blocks and math exercises',
  ),
  begriff('spielen', 'spielen spielt spiel basteln bastelt', 'children playing with toys'),
  begriff('gesicht', 'ich wir mich uns', 'a person talking to the camera'),
  begriff('tinte', 'tinte verschwindet verschwunden radieren', 'handwriting on paper fading away'),
  begriff(
    'vertiefung',
    'vertiefung vertiefungen rille rillen führungslinie führungslinien prägung struktur',
    'a close-up of grooves embossed in paper',
  ),
  begriff(
    'buchstaben',
    'buchstabe buchstaben alphabet schreibschrift schulschrift handschrift',
    'handwritten letters of the alphabet on a page',
  ),
  begriff(
    'modul',
    'modul module übungsheft übungshefte durchgeblättert blättern',
    'several workbooks fanned out side by side',
  ),
];

/** What the picture model is asked. */
export const PROMPTS: readonly string[] = BEGRIFFE.map(({ prompt }) => prompt);

/** Tells whether stored scores belong to these terms. */
export const begriffeSignatur = (begriffe: readonly Bildbegriff[]): string =>
  begriffe.map(({ id }) => id).join('|');

/** Trigger words of this length are also found inside longer ones, as "Kugelschreiber" in "Kugelschreibern". */
export const IM_WORT_AB = 5;

/** Words that hold a trigger word by chance: what is "praktisch" shows no table. */
const ZUFALL =
  /beispiel|(?:aus|be|ein|nach|rück)zahl|brille|grill|trill|stiftung|(?:bei|internet|web)seite|infrastruktur|(?:be|ver|vor|zu)schreib|(?:aus|be|kenn)zeichn|(?:i|or)male?[nrs]?$/;
const ADJEKTIV_AUF_TISCH = /tisch(?:e[mnrs]?)?$/;
/** At the start of a sentence the capital doesn't tell a noun. */
const FREMDWORT_AUF_TISCH = /[aeioukp]tisch(?:e[mnrs]?)?$/;

/** The terms that a text names. */
export function begriffeImSatz(
  text: string,
  begriffe: readonly Bildbegriff[] = BEGRIFFE,
): readonly Bildbegriff[] {
  const worte = text
    .split(/\s+/)
    .filter(Boolean)
    .map((wort, i) => {
      const form = normalform(wort);
      const klein = /^\P{Lu}*$/u.test(wort);
      const adjektiv = (klein ? ADJEKTIV_AUF_TISCH : FREMDWORT_AUF_TISCH).test(form) && (klein || i === 0);
      // Nobody "schreibt" in a "Schreibtisch".
      return { form, darin: adjektiv || ZUFALL.test(form) ? '' : form.replace('schreibtisch', 'tisch') };
    });
  return begriffe.filter(({ woerter }) =>
    woerter.some((gesucht) =>
      worte.some(
        ({ form, darin }) => form === gesucht || (gesucht.length >= IM_WORT_AB && darin.includes(gesucht)),
      ),
    ),
  );
}

/** Words that look like things and show nothing. */
const STOPPWOERTER = menge(`
  ich du er sie es wir ihr man mein dein der die das den dem des ein eine einen und oder aber denn
  weil dass wenn also hier dort jetzt heute morgen gestern immer nie alle alles nichts etwas jeder
  viele mehr weniger gut besser beste neu alt gross klein danke hallo tschüss bitte super toll link
  video kanal kommentar abo rabatt prozent euro preis kosten geld tag tage woche monat jahr jahre
  minute minuten sekunde stunde stunden leute mensch menschen mama papa eltern familie problem
  lösung grund sache ding dinge art weise vertrauen qualität erfahrung gefühl liebe freude musik
  applaus geräusch
`);

const BEGRIFF_MIN_LAENGE = 4;
const BEGRIFFE_HOECHSTENS = 8;

/** A text from which terms are learned. */
export interface Lerntext {
  text: string;
  /** The brief and the script: their words count twice. */
  ausSkript?: boolean;
  /** File names have no sentences. */
  ohneSatzlogik?: boolean;
}

/** The things that a text names, as they are written. German capitals tell them, but for the first word of a sentence. */
export function dingwoerter({ text, ohneSatzlogik }: Lerntext): string[] {
  const worte = text.split(ohneSatzlogik ? /[^\p{L}\p{N}]+/u : /\s+/).filter(Boolean);
  return worte.filter((wort, i) => {
    const form = normalform(wort);
    const satzanfang = !ohneSatzlogik && (i === 0 || /[.!?]$/.test(worte[i - 1]!));
    return (
      form.length >= BEGRIFF_MIN_LAENGE &&
      !STOPPWOERTER.has(form) &&
      !/\d/.test(form) &&
      /^[A-ZÄÖÜ]/.test(wort) &&
      !satzanfang
    );
  });
}

/** Nouns that no term covers yet, the weightiest first. */
export function begriffKandidaten(
  texte: readonly Lerntext[],
  vorhanden: readonly Bildbegriff[] = BEGRIFFE,
): { wort: string; gewicht: number }[] {
  const bekannt = new Set(vorhanden.flatMap(({ woerter }) => woerter));
  const gewichte = new Map<string, number>();
  for (const text of texte)
    for (const form of dingwoerter(text).map(normalform))
      if (!bekannt.has(form)) gewichte.set(form, (gewichte.get(form) ?? 0) + (text.ausSkript ? 2 : 1));
  return [...gewichte]
    .map(([wort, gewicht]) => ({ wort, gewicht }))
    .sort((a, b) => b.gewicht - a.gewicht || a.wort.localeCompare(b.wort, 'de'));
}

const begriffPrompt = (wort: string) =>
  `Translate the German noun "${wort}" into a short English phrase that describes how it looks in a photo. Answer with 2 to 6 lowercase English words only, no punctuation, no explanation. Example: for "Kaffeemühle" answer "a coffee grinder on a table".`;

/** The photo phrase in a model's answer; null if there is none. */
export function bildfrageLesen(antwort: string): string | null {
  const satz = antwort
    .trim()
    .toLowerCase()
    .replace(/^[^a-z]*(?:answer|prompt|english)\s*[:-]\s*/, '')
    .replace(/^["'`“„]+|["'`”“.]+$/g, '')
    .trim();
  const worte = satz.split(/\s+/).length;
  const ausrede = /^(?:(?:i|no) |sorry|as an|cannot|unable|none|unknown)/.test(satz);
  return /^[a-z][a-z -]*[a-z]$/.test(satz) && worte >= 2 && worte <= 8 && !ausrede ? satz : null;
}

export interface Lernwunsch {
  texte: readonly Lerntext[];
  /** Asks the language model; null where there is none. */
  frage: ((frage: string) => Promise<string>) | null;
  melde?: (text: string) => void;
  vorhanden?: readonly Bildbegriff[];
  hoechstens?: number;
  signal?: AbortSignal;
}

export interface Lernbefund {
  begriffe: Bildbegriff[];
  gelernt: Bildbegriff[];
  verworfen: { wort: string; grund: string }[];
  satz: string;
}

/** Learns what the user's own texts speak of, so that his b-rolls are looked at for it. */
export async function bildbegriffeLernen({
  texte,
  frage,
  melde,
  vorhanden = BEGRIFFE,
  hoechstens = BEGRIFFE_HOECHSTENS,
  signal,
}: Lernwunsch): Promise<Lernbefund> {
  const kandidaten = begriffKandidaten(texte, vorhanden);
  const gelernt: Bildbegriff[] = [];
  const verworfen: Lernbefund['verworfen'] = [];
  const fertig = (satz: string) => ({ begriffe: [...vorhanden, ...gelernt], gelernt, verworfen, satz });
  if (!frage) {
    const woerter = kandidaten.slice(0, 3).map(({ wort }) => wort);
    return fertig(
      kandidaten.length
        ? `Ohne Sprachmodell bleibt es bei den ${vorhanden.length} festen Bildbegriffen. ${kandidaten.length} weitere(s) Wort aus deinem Text (${woerter.join(', ')}) ließen sich damit nicht in eine Bildfrage übersetzen.`
        : `Es bleibt bei den ${vorhanden.length} festen Bildbegriffen.`,
    );
  }
  for (const { wort } of kandidaten) {
    if (gelernt.length >= hoechstens) break;
    melde?.(`Bildbegriff lernen: ${wort}`);
    const antwort = await frage(begriffPrompt(wort)).catch(() => null);
    signal?.throwIfAborted();
    if (antwort === null) {
      verworfen.push({ wort, grund: 'Das Sprachmodell hat nicht geantwortet.' });
      break;
    }
    const prompt = bildfrageLesen(antwort);
    if (prompt) gelernt.push({ id: wort, woerter: [wort], prompt });
    else {
      const grund = `Die Antwort sah nicht aus wie eine englische Bildbeschreibung: „${antwort.slice(0, 40)}"`;
      verworfen.push({ wort, grund });
    }
  }
  if (!gelernt.length)
    return fertig(`Kein zusätzlicher Bildbegriff gelernt. Es gelten die ${vorhanden.length} festen.`);
  const rest = verworfen.length
    ? ` ${verworfen.length} weitere(s) Wort nicht — die Übersetzung taugte nicht als Bildfrage.`
    : '';
  const ids = gelernt.map(({ id }) => id).join(', ');
  return fertig(`${gelernt.length} Bildbegriff(e) aus deinem Text gelernt: ${ids}.${rest}`);
}
