/*
 * Collects what the project does with the files, turns that into sentences for the question, and
 * removes the files once nothing stands against it. The question may stay open for long, so the
 * removal is bound to the project that was open when it began.
 */
import { mitWort } from '../../lib/anzeige/zahlen.ts';
import { type Verwendung, verwendung } from '../../lib/zeitachse/verwendung.ts';
import { jaFragen } from '../store/fragen.ts';
import { inEinemSchritt } from '../store/schritt.ts';
import { editorStore } from '../store/store.ts';

/** What removing files does to the project; empty when nothing uses them. */
const folgen = ({ clips, uebergaenge, originale, anzeigen }: Verwendung): string =>
  [
    clips &&
      `Wird in ${mitWort(clips, 'Clip', 'Clips')} der Timeline benutzt – ${clips === 1 ? 'der wird' : 'die werden'} mit entfernt.`,
    uebergaenge &&
      `Liegt als Übergang über ${mitWort(uebergaenge, 'Schnitt', 'Schnitten')} – dort bleibt ein harter Schnitt.`,
    originale &&
      `Ist das Original von ${mitWort(originale, 'stabilisierten Clip', 'stabilisierten Clips')} – ${originale === 1 ? 'der lässt' : 'die lassen'} sich dann nicht mehr zurückstellen.`,
    anzeigen &&
      `Kommt in ${mitWort(anzeigen, 'Ad', 'Ads')} der Regie vor – ${anzeigen === 1 ? 'die lässt' : 'die lassen'} sich dann nicht mehr übernehmen.`,
  ]
    .filter(Boolean)
    .join(' ');

/** Takes files out of the project, after a question when anything uses them. The files on the disk stay. */
export async function medienEntfernen(assetIds: readonly string[]): Promise<void> {
  const { project, projektMarke, fuerProjekt, removeAsset, setStatus } = editorStore.getState();
  // Ids that the project doesn't know drop out here; when none is left, nothing is asked or said.
  const medien = assetIds.flatMap((id) => project.assets[id] ?? []);
  const [erstes] = medien;
  if (!erstes) return;

  const was = medien.length === 1 ? `„${erstes.name}"` : `${medien.length} Medien`;
  const folge = folgen(verwendung(project, new Set(medien.map(({ id }) => id))));
  // An empty `folge` means that nothing uses the files, and then they go without a question.
  const weg =
    !folge ||
    (await jaFragen(`${was} entfernen?`, {
      text: `${folge} Die Datei auf deiner Festplatte bleibt. Strg+Z holt alles zurück.`,
      jaWort: 'Entfernen',
      gefahr: true,
    }));
  if (!weg) return;
  fuerProjekt(projektMarke, () => {
    // Without the common step, each file would need an undo of its own.
    inEinemSchritt(() => {
      for (const { id } of medien) removeAsset(id);
    });
    setStatus(medien.length === 1 ? `${was} aus dem Projekt entfernt.` : `${was} entfernt.`);
  });
}
