import { LOOKS } from '../farbe/filmlooks.ts';
import { AUSGABEFORMATE } from '../projekt/ausgabeformate.ts';

/** One thing that a typed sentence asks for. */
export type Befehlsschritt = { name: string } & (
  | { art: 'pausen' | 'szenen' | 'beats' | 'untertitel' | 'export' | 'regie' | 'shorts' }
  | { art: 'format'; format: (typeof AUSGABEFORMATE)[number] }
  | { art: 'look'; look: (typeof LOOKS)[number] }
);

/** Sentences that show what can be asked for. */
export const KIBEFEHL_BEISPIELE = [
  'Entferne alle Pausen',
  'Mach das Video 9:16 für TikTok',
  'Leg den Look Teal & Orange drüber',
  'Erstelle Untertitel',
  'Trenne die Szenen',
  'Erkenne die Beats der Musik',
] as const;

const WORTE = {
  pausen: /pause|stille|leerlauf|luft raus/,
  szenen: /szene|schnitte finden|kameraschnitt/,
  beats: /beat|takt|rhythmus/,
  untertitel: /untertitel|caption|transkri/,
  export: /export|rendern|ausgeben/,
  // Only who wants one made: whoever speaks of "die Werbung" or "meine Werbung" has it already.
  regie:
    /(?:mach|erstell|bau)\p{L}*(?: (?!(?:die|das|der|den|dem|(?:m|d|s)eine?|unsere?|aus|untertitel) )[\p{L}\d]+){0,4} (?:werb|anzeige|ads?(?!\p{L}))|(?<!\p{L})(?:werb\p{L}*|anzeigen?|ads?) (?:daraus |draus |damit )?(?:mach|erstell|bau)/u,
  // "Für Shorts" is a format; several of them, or some out of a film, are made in their studio.
  shorts:
    /shorts? (aus|von|mach|erstell)|(mach|erstell|\d|zwei|drei|vier|fünf|paar|einige|mehrere)\p{L}* shorts?/u,
};

/** The first one that is named counts. */
const FORMATWORTE: Record<(typeof AUSGABEFORMATE)[number]['name'], RegExp> = {
  '9:16': /9:16|tiktok|reels|shorts|hochkant|hochformat|vertikal/,
  '16:9': /16:9|youtube|querformat|breitbild|horizontal/,
  '1:1': /1:1|quadrat/,
  '4:5': /4:5|instagram|feed/,
};

/** What looks are called besides their names. */
const LOOKWORTE: Record<string, RegExp> = {
  teal_orange: /teal|orange/,
  noir: /schwarz.?wei|noir/,
  golden: /golden|warm/,
  nordisch: /kalt|kühl/,
  kino2383: /kino|cinematic|film.?look/,
};
/** Asks for a look without naming any. */
const IRGENDEIN_LOOK = /look|lut|farbe|grading|cinematic/;
const STANDARDLOOK = 'kino2383';

function lookAus(satz: string): (typeof LOOKS)[number] | undefined {
  const genannt = LOOKS.find(({ id, name }) => {
    const klein = name.toLowerCase();
    return satz.includes(klein) || satz.includes(klein.replace(' & ', ' und ')) || LOOKWORTE[id]?.test(satz);
  });
  return genannt ?? (IRGENDEIN_LOOK.test(satz) ? LOOKS.find(({ id }) => id === STANDARDLOOK) : undefined);
}

/** What a sentence asks for, in the order in which it is done. Words count inside longer ones, too. */
export function kiBefehlPlanen(eingabe: string): Befehlsschritt[] {
  const satz = eingabe.toLowerCase();
  const wenn = (art: keyof typeof WORTE, name: string): Befehlsschritt[] =>
    WORTE[art].test(satz) ? [{ art, name }] : [];
  // "Exportiere in 9:16" is about the film, not about the project.
  const format =
    satz.includes('export') || WORTE.shorts.test(satz)
      ? undefined
      : AUSGABEFORMATE.find(({ name }) => FORMATWORTE[name].test(satz));
  const look = lookAus(satz);
  return [
    ...wenn('pausen', 'Pausen entfernen'),
    ...wenn('szenen', 'Szenen trennen'),
    ...(format ? [{ art: 'format' as const, name: `Format ${format.name}`, format }] : []),
    ...(look ? [{ art: 'look' as const, name: `Look ${look.name}`, look }] : []),
    ...wenn('beats', 'Beats erkennen'),
    ...wenn('untertitel', 'Untertitel'),
    ...wenn('export', 'Export'),
    ...wenn('shorts', 'Shorts Studio'),
    ...wenn('regie', 'Regie'),
  ];
}
