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

/** The family names of a font setting: one name, or a list as in CSS. */
export function schriftnamen(angabe: string): string[] {
  const namen = angabe.match(/"[^"]*"|'[^']*'|[^,"']+/g) ?? [];
  return namen.map((name) => name.replace(/^["']|["']$/g, '').trim()).filter(Boolean);
}

/** A family name in quotes, without which "04b 03" or "A&B" would void the whole font setting. */
export const inAnfuehrung = (name: string): string => `"${name.replace(/["\\\n]/g, '')}"`;

/** A font setting in the form that canvas and CSS read; a missing family gives way to a plain one. */
export function schriftliste(angabe: string): string {
  const namen = schriftnamen(angabe);
  const liste = namen.map((name) => (GATTUNGEN.has(name.toLowerCase()) ? name : inAnfuehrung(name)));
  return [...liste, 'sans-serif'].join(', ');
}
