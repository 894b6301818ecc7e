import { type Mengenangabe, mengenAngaben, zeitspannen } from './mengen.ts';
import { menge, ZAHL } from './muster.ts';

/** What the check can't see, for the user. */
export const WIDERSPRUCH_GRENZEN =
  'Gegensätze ohne Zahl und ohne Verneinung („leicht" gegen „schwer") werden nicht erkannt. Dafür bräuchte es ein Modell, das Behauptungen vergleicht; eingebaut ist keins.';

const VERNEINUNGEN = menge(`
  nicht nie niemals kein keine keinen keiner keinem keines nichts ohne weder kaum statt anstatt
  stattdessen gegenteil falsch irrtum
`);

/** "30 statt 50 Euro" names the old price; it denies nothing. */
const STATT_ZAHL = new RegExp(`(?<=\\d\\s*(?:€|%|\\p{L}+)?\\s+)(?:an)?statt(?=\\s+${ZAHL})`, 'giu');

const verneint = (text: string) =>
  text
    .replace(STATT_ZAHL, '')
    .toLowerCase()
    .split(/[^a-zäöüß]+/)
    .some((wort) => VERNEINUNGEN.has(wort));

export const verneinungWiderspricht = (a: string, b: string): boolean => verneint(a) !== verneint(b);

/** Gives the first number of "30 statt 50 Euro" its unit, too. */
const ausgeschrieben = (text: string) =>
  text.replace(
    new RegExp(`(${ZAHL})(\\s+(?:an)?statt\\s+${ZAHL}\\s*)(€|%|\\p{L}+)`, 'giu'),
    (_, zahl: string, mitte: string, einheit: string) => `${zahl} ${einheit}${mitte}${einheit}`,
  );

/** The first thing on each side that the other lacks; null if one side says nothing of its own. */
export function eigenes<T>(a: readonly T[], b: readonly T[], gleich: (x: T, y: T) => boolean): [T, T] | null {
  const links = a.find((x) => !b.some((y) => gleich(x, y)));
  const rechts = b.find((y) => !a.some((x) => gleich(x, y)));
  return links !== undefined && rechts !== undefined ? [links, rechts] : null;
}

/** Two amounts of one kind in which texts differ, such as two prices. */
export function mengenWiderspruch(
  a: string,
  b: string,
  arten?: readonly Mengenangabe['einheit'][],
): [Mengenangabe, Mengenangabe] | null {
  const [links, rechts] = [a, b].map((text) => mengenAngaben(ausgeschrieben(text), { zahlwoerter: true }));
  for (const art of arten ?? new Set(links!.map(({ einheit }) => einheit))) {
    const von = (angaben: Mengenangabe[]) => angaben.filter(({ einheit }) => einheit === art);
    const paar = eigenes(von(links!), von(rechts!), (x, y) => Math.abs(x.zahl - y.zahl) < 0.001);
    if (paar) return paar;
  }
  return null;
}

/** Tells of two amounts that can't both be true. */
export const angabenSatz = ([a, b]: readonly { text: string }[]): string =>
  `Zwei verschiedene Angaben derselben Art: „${a!.text}" und „${b!.text}".`;

/** Why two statements that sound alike say something different; null if they don't. */
export function widersprechenSich(a: string, b: string): string | null {
  if (!a || !b) return null;
  if (verneinungWiderspricht(a, b)) return 'Einer der beiden verneint, der andere nicht.';
  const mengen = mengenWiderspruch(a, b);
  if (mengen) return angabenSatz(mengen);
  const zeiten = eigenes(zeitspannen(a), zeitspannen(b), (x, y) => Math.abs(x.sek - y.sek) <= 0.001);
  return zeiten && `Zwei verschiedene Zeitangaben: „${zeiten[0].text}" und „${zeiten[1].text}".`;
}
