import type { Arbeit } from '../../lib/arbeit.ts';
import { fehlendeModelle } from '../../lib/modellbestand/bestand.ts';
import type { Modellkennung } from '../../lib/modellbestand/dateien.ts';
import type { Katalogeintrag } from '../../lib/modellbestand/tabelle.ts';
import { gemischteFormen } from '../../lib/regie/anzeigenform.ts';
import type { Regiequelle } from '../../lib/regie/materialtypen.ts';
import { modellBereitstellen } from '../../modelle/bereitstellen.ts';
import { rechenwerk } from '../../modelle/werk.ts';

/** The models that a run asks about these recordings. */
function gebrauchte(quellen: readonly Regiequelle[]): Modellkennung[] {
  const sprechende = quellen.flatMap(({ rolle, bild }) => (rolle !== 'broll' && bild ? bild : []));
  return [
    'onnx-community/whisper-base_timestamped',
    'Xenova/multilingual-e5-small',
    ...(quellen.some(({ rolle }) => rolle === 'broll') ? (['Xenova/clip-vit-base-patch32'] as const) : []),
    ...(gemischteFormen(sprechende) ? (['Xenova/modnet'] as const) : []),
    'onnx-community/Qwen2.5-1.5B-Instruct',
  ];
}

/** Those of them that lie in no model folder yet; `funde` do. */
export const fehlendeFuerLauf = (
  quellen: readonly Regiequelle[],
  funde: Parameters<typeof fehlendeModelle>[0],
): Katalogeintrag[] => {
  const ids = gebrauchte(quellen);
  return fehlendeModelle(funde).filter(({ kennung }) => ids.includes(kennung));
};

/** Fetches models before a run begins. What can't be had is done without: whoever needs it says so. */
export async function modelleLaden(
  modelle: readonly Katalogeintrag[],
  { signal, melden }: Arbeit,
): Promise<void> {
  const werk = await rechenwerk();
  const gesamt = modelle.reduce((summe, { mb }) => summe + mb, 0);
  let geladen = 0;
  for (const { kennung, name, mb } of modelle) {
    if (signal.aborted) return;
    const sagen = (prozent: number) =>
      melden({ text: `${name} wird geladen, ${mb} MB`, prozent: (100 * geladen + mb * prozent) / gesamt });
    sagen(0);
    await modellBereitstellen(kennung, werk, { signal, melden: ({ prozent }) => sagen(prozent) }).catch(
      () => {},
    );
    geladen += mb;
  }
}
