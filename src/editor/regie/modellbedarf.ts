import type { Arbeit } from '../../lib/arbeit.ts';
import { fehlendeModelle } from '../../lib/modellbestand/bestand.ts';
import type { Modellkennung } from '../../lib/modellbestand/dateien.ts';
import type { Katalogeintrag } from '../../lib/modellbestand/tabelle.ts';
import { andereForm } from '../../lib/regie/anzeigenform.ts';
import type { Regiequelle } from '../../lib/regie/materialtypen.ts';
import { modellBereitstellen } from '../../modelle/bereitstellen.ts';
import { modellQuelle, rechenwerk } from '../../modelle/werk.ts';
import type { Laufschritt } from '../lauf/lauf.ts';

/** The models that a run asks about these recordings. */
function gebrauchte(quellen: readonly Regiequelle[]): Modellkennung[] {
  const sprechende = quellen.flatMap(({ rolle, bild }) => (rolle !== 'broll' && bild ? bild : []));
  return [
    'onnx-community/whisper-base_timestamped',
    'Xenova/multilingual-e5-small',
    ...(quellen.some(({ rolle }) => rolle === 'broll') ? (['Xenova/clip-vit-base-patch32'] as const) : []),
    ...(sprechende.some((bild) => andereForm(bild, sprechende[0]!)) ? (['Xenova/modnet'] as const) : []),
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
  { signal, melden }: Arbeit<Laufschritt>,
): Promise<void> {
  if (!modelle.length || !(await modellQuelle()).ausDemNetz) return;
  const werk = await rechenwerk();
  for (const [i, { kennung, name, mb }] of modelle.entries()) {
    if (signal.aborted) return;
    const was = `${name} wird geladen, ${mb} MB (${i + 1} von ${modelle.length})`;
    // How long a download takes says nothing of the run after it.
    melden({ text: was, prozent: null });
    await modellBereitstellen(kennung, werk, {
      signal,
      melden: ({ prozent }) => melden({ text: `${was} · ${Math.round(prozent)} %`, prozent: null }),
    }).catch(() => {});
  }
}
