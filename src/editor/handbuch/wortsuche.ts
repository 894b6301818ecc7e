/** Tells whether a text holds every word of a search, wherever each stands. */
export function wortsuche(suche: unknown): (text: string) => boolean {
  const worte = String(suche ?? '')
    .toLowerCase()
    .split(/\s+/);
  return (text) => {
    const klein = text.toLowerCase();
    return worte.every((wort) => klein.includes(wort));
  };
}
