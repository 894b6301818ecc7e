/** Joins class names and drops what isn't set. */
export function klassen(...namen: (string | false | null | undefined)[]): string {
  return namen.filter(Boolean).join(' ');
}
