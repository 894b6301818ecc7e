/** One step on the clip's way there and back. */
export interface AeSchritt {
  nr: number;
  text: string;
}

/** The way of a clip to After Effects and back, as the dialog explains it. */
export function aeSchritte(mitAlpha: boolean): AeSchritt[] {
  const form = mitAlpha
    ? 'QuickTime / Apple ProRes 4444 mit „RGB + Alpha“'
    : 'QuickTime / Apple ProRes 422 HQ';
  return [
    'Velmo legt den Clip als ProRes ab und schreibt ein Übergabeskript.',
    'After Effects öffnet sich mit einer Komposition in genau derselben Größe, Bildrate, Länge und Startzeit.',
    'Dort arbeiten wie gewohnt. Velmo mischt sich nicht ein.',
    `In After Effects rendern: Komposition > Zur Renderliste hinzufügen, als ${form} in genau diesen Ordner.`,
    'Zurück in Velmo auf „Nach Ergebnis sehen“ und beim Ergebnis auf „zurückholen“ – es landet genau an der Stelle, von der es kam.',
  ].map((text, i) => ({ nr: i + 1, text }));
}

/** What After Effects says when the composition is there. */
export const aeHinweis = (name: string, mitAlpha: boolean): string =>
  `Velmo: Die Komposition „${name}“ steht.

Nach der Arbeit rendern als ${mitAlpha ? 'ProRes 4444 mit RGB + Alpha' : 'ProRes 422 HQ'} – und zwar in denselben Ordner, in dem dieses Projekt liegt.
Danach in Velmo auf „Nach Ergebnis sehen“.`;
