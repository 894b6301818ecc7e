/** What users also call something, and the word that the program's texts have for it. */
const AUCH: Readonly<Record<string, string>> = {
  hochkant: 'hochformat',
  '9:16': 'hochformat',
  tiktok: 'hochformat',
  reels: 'shorts',
  captions: 'untertitel',
  zensieren: 'stumm',
  piepen: 'stumm',
  verfolgen: 'nachführ',
  verpixeln: 'weichzeichn',
  ähms: 'ähm',
  ruckelt: 'verwackelt',
  rauscht: 'rausch',
  weg: 'entfern',
};

/** Tells whether a text holds every word of a search, wherever each stands. */
export function wortsuche(suche: unknown): (text: string) => boolean {
  const worte = String(suche ?? '')
    .toLowerCase()
    .split(/\s+/)
    .map((wort) => [wort, AUCH[wort] ?? wort]);
  return (text) => {
    const klein = text.toLowerCase();
    return worte.every((formen) => formen.some((form) => klein.includes(form)));
  };
}
