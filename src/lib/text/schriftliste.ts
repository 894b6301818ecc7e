import type { TextstilVoll } from './stil.ts';

/** Names that mean a kind of font; in quotes they would mean a family of that name. */
const GATTUNGEN = new Set([
  'serif',
  'sans-serif',
  'monospace',
  'cursive',
  'fantasy',
  'system-ui',
  'ui-serif',
  'ui-sans-serif',
  'ui-monospace',
  'ui-rounded',
  'emoji',
  'math',
  '-apple-system',
  'blinkmacsystemfont',
]);

/** The font that the program brings along, as a title names it, and as the pages declare it. */
const MITGEBRACHT = { name: 'Inter', familie: 'Inter Variable' };

/** In quotes, without which "04b 03" or "A&B" would void the whole font setting. */
const inAnfuehrung = (name: string) => `"${name.replace(/["\\\n]/g, '')}"`;

/** The names of a list: each in quotes as a whole, or up to the next comma. "Rock 'n' Roll" has quotes of its own. */
const NAMEN = /(?:"[^"]*"|'[^']*')(?=\s*(?:,|$))|[^,\s][^,]*/g;
const IN_ZEICHEN = /^(["']).*\1$/;

/** The families of a font setting, in the form that canvas and CSS read: one name, or a list as in CSS. */
export function schriftfamilien(angabe: string): string {
  const teile = (angabe.match(NAMEN) ?? []).map((teil) => teil.trim());
  const inZeichen = (teil: string) => IN_ZEICHEN.test(teil);
  const liste = teile.map((teil) => (inZeichen(teil) ? teil.slice(1, -1).trim() : teil)).filter(Boolean);
  // Downloaded fonts have names such as "Inter opsz,wght": a comma that belongs to the name.
  const namen = liste.length > 1 && !teile.some(inZeichen) ? [angabe.trim(), ...liste] : liste;
  return namen
    .flatMap((name) => (name === MITGEBRACHT.name ? [name, MITGEBRACHT.familie] : [name]))
    .map((name) => (GATTUNGEN.has(name.toLowerCase()) ? name : inAnfuehrung(name)))
    .join(', ');
}

/** The font of a title at a size, as canvas and CSS read it; what it lacks comes from a plain one. */
export function schriftangabe(
  { italic, weight, font }: Pick<TextstilVoll, 'italic' | 'weight' | 'font'>,
  groesse: number,
): string {
  return `${italic ? 'italic ' : ''}${weight} ${groesse}px ${schriftfamilien(font)}, sans-serif`;
}
