import { SATZ_PAUSE, type Satz } from './saetze.ts';
import { beginntMitBindewort } from './wortarten.ts';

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

const gedankeAus = (saetze: Satz[], grund: string): Gedanke => ({
  saetze,
  von: saetze[0]!.von,
  bis: saetze.at(-1)!.bis,
  text: textVon(saetze),
  grund,
});

/**
 * Groups sentences into passages. `naehe` tells how alike a sentence and the next one are in meaning, from 0 to 1;
 * without it only silences count. None ends before a conjunction, or goes on over a slip.
 */
export function gedankenBilden(
  saetze: readonly Satz[],
  naehe?: ((i: number) => number) | null,
  schwelle = GEDANKEN_AEHNLICH,
): Gedanke[] {
  const endgrund = ({ pauseDanach, bruchDanach }: Satz, i: number): string => {
    const danach = saetze[i + 1];
    if (!danach) return 'Ende der Aufnahme';
    const pause = `Pause ${pauseDanach.toFixed(2)} s`;
    if (bruchDanach) return pause;
    if (pauseDanach < SATZ_PAUSE || beginntMitBindewort(danach.text)) return '';
    if (!naehe) return pause;
    const gleich = naehe(i);
    return gleich >= schwelle ? '' : `${pause} · Ähnlichkeit ${gleich.toFixed(2)} unter ${schwelle}`;
  };
  const gedanken: Gedanke[] = [];
  let anfang = 0;
  saetze.forEach((satz, i) => {
    const grund = endgrund(satz, i);
    if (!grund) return;
    gedanken.push(gedankeAus(saetze.slice(anfang, i + 1), grund));
    anfang = i + 1;
  });
  return gedanken;
}

/** Seconds between a short passage and its neighbour, at most; what is further off was said for itself. */
const ANSCHLUSS_PAUSE = 2;

const schliessenAn = (a: Gedanke | undefined, b: Gedanke): a is Gedanke =>
  a !== undefined && b.von - a.bis <= ANSCHLUSS_PAUSE && !a.saetze.at(-1)!.bruchDanach;

const verbunden = (a: Gedanke, b: Gedanke): Gedanke => gedankeAus([...a.saetze, ...b.saetze], b.grund);

/**
 * Passages of at least some length. Who says one word and waits, as in "Stopp! … Kauf nichts", says it with what follows,
 * or else with what was before.
 */
export function mindestensLang(gedanken: readonly Gedanke[], mindestens: number): Gedanke[] {
  const kurz = ({ von, bis }: Gedanke) => bis - von < mindestens;
  const lange: Gedanke[] = [];
  /** Short ones that wait for what they belong to. */
  let offen: Gedanke | undefined;
  const ablegen = () => {
    if (!offen) return;
    if (!kurz(offen)) lange.push(offen);
    else if (schliessenAn(lange.at(-1), offen)) lange.push(verbunden(lange.pop()!, offen));
    offen = undefined;
  };
  for (const gedanke of gedanken) {
    if (!schliessenAn(offen, gedanke) || !(kurz(gedanke) || kurz(offen))) ablegen();
    const ganzer = offen ? verbunden(offen, gedanke) : gedanke;
    offen = kurz(gedanke) ? ganzer : undefined;
    if (!offen) lange.push(ganzer);
  }
  // All that was said, however short.
  if (offen && !lange.length) return [offen];
  ablegen();
  return lange;
}
