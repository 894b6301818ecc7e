import type { Fortschritt, Wunsch } from '../../src/lib/arbeit.ts';
import { NICHT_GEWERBLICH } from '../../src/lib/modellbestand/dateien.ts';
import type { Holergebnis } from '../../src/lib/modellbestand/holergebnis.ts';
import type { Werk } from '../../src/lib/rechnen/tabelle.ts';
import { melden } from '../bruecke.ts';
import { modellBereitstellen } from '../modelle/bereitstellen.ts';
import type { Programm } from '../programm.ts';

/** What the user has said since the start about models that aren't free for every use. */
const zusagen = new Map<string, Promise<boolean>>();

/**
 * Gets a model ready for whoever needs it. The editor window sees how far its download is, and the user is asked
 * before one comes that he may not use for everything. Fails only when the wish was cancelled.
 */
export async function modellWunsch(
  { schale, editor }: Programm,
  modell: string,
  werk: Werk,
  { signal, melden: weitersagen }: Wunsch,
): Promise<Holergebnis> {
  const sagen = (stand: Fortschritt) => {
    melden(editor(), 'onModellFortschritt', { modell, ...stand });
    weitersagen?.(stand);
  };
  const fragen = async () => {
    const antwort = await schale.melden(
      {
        art: 'frage',
        titel: 'Modell holen?',
        text: 'Dieses Modell darf nicht gewerblich benutzt werden.',
        detail: `Die Hersteller von „${modell}" geben es nur für nicht gewerbliche Zwecke frei. Für Videos, mit denen du Geld verdienst, brauchst du eine Lizenz von ihnen.`,
        knoepfe: ['Holen', 'Nicht holen'],
        vorgabe: 1,
        abbruch: 1,
      },
      editor() ?? undefined,
    );
    return antwort === 0;
  };
  const darf = () => {
    if (!NICHT_GEWERBLICH.has(modell)) return Promise.resolve(true);
    const zusage = zusagen.get(modell) ?? fragen().catch(() => false);
    zusagen.set(modell, zusage);
    return zusage;
  };

  let ende = `„${modell}" wurde nicht geholt.`;
  try {
    const ergebnis = await modellBereitstellen(schale.ordner, modell, werk, { signal, melden: sagen }, darf);
    ende = ergebnis.ok ? 'Modell ist da.' : ergebnis.grund;
    return ergebnis;
  } finally {
    sagen({ text: ende, prozent: 100 });
  }
}
