import type { Fenster, Schale } from '../schale/schale.ts';

/** Ways to leave the editor page; each would drop what isn't saved. */
const WEGE = {
  schliessen: { titel: 'Velmo beenden', knopf: 'Ohne Speichern schließen' },
  neuStarten: { titel: 'Velmo neu starten', knopf: 'Ohne Speichern neu starten' },
  neuLaden: { titel: 'Fenster neu laden', knopf: 'Ohne Speichern neu laden' },
} as const;

export type Schliessfrage = ReturnType<typeof schliessfrage>;

/**
 * Asks before unsaved changes would be lost. It lives in the host: a page can't hold its own end up.
 * A second wish while the question stands is answered by the same question.
 */
export function schliessfrage(schale: Schale) {
  let ungespeichert = false;
  let offen: Promise<boolean> | null = null;

  const fragen = async (weg: keyof typeof WEGE, fenster: Fenster): Promise<boolean> => {
    const { titel, knopf } = WEGE[weg];
    const antwort = await schale.melden(
      {
        art: 'warnung',
        titel,
        text: 'Es gibt ungespeicherte Änderungen.',
        detail: `Speichere zuerst mit Strg+S, oder ${weg === 'schliessen' ? 'schließe' : 'mach weiter'} ohne zu speichern.`,
        knoepfe: ['Abbrechen', knopf],
        vorgabe: 0,
        abbruch: 0,
      },
      fenster,
    );
    return antwort === 1;
  };

  return {
    merken: (geaendert: boolean) => {
      ungespeichert = geaendert;
    },
    /** True when the page may go. */
    darf: (weg: keyof typeof WEGE, fenster: Fenster | null): Promise<boolean> => {
      if (!ungespeichert || !fenster?.steht) return Promise.resolve(true);
      offen ??= fragen(weg, fenster).finally(() => {
        offen = null;
      });
      return offen;
    },
  };
}
