import { clipverzeichnis } from '../../lib/clip/finden.ts';
import type { Clip, Projekt } from '../../lib/projekt/typen.ts';
import { jetzigeZeitachsen } from '../../lib/zeitachse/sequenzen.ts';
import { editorStore } from '../store/store.ts';

/** Tells of a new clip whether it was made of another one, of which `rest` is left beside it. */
export type Stueckpruefung = (neu: Clip, alter: Clip, rest: Clip | undefined) => boolean;

const listen = (projekt: Projekt) => jetzigeZeitachsen(projekt).map(({ clips }) => clips);

/**
 * Adds to some clips whatever is made of them from now on, wherever it lies: an edit is seen as it happens, since
 * nothing in a piece tells later of what it was cut. Gives the way to end that.
 */
export function stueckeSammeln(ids: Set<string>, istStueck: Stueckpruefung): () => void {
  /** What each was when it was last there: one that is moved by way of the clipboard comes back under another id. */
  const letzte = new Map<string, Clip[]>();
  return editorStore.subscribe(({ project, projektMarke }, { project: bisher, projektMarke: marke }) => {
    if (projektMarke !== marke) return;
    if (project.clips === bisher.clips && project.sequenzen === bisher.sequenzen) return;
    const alte = listen(bisher);
    const bekannte = alte.map(clipverzeichnis);
    for (const id of ids) {
      const hier = bekannte.flatMap((verzeichnis) => verzeichnis.get(id) ?? []);
      if (hier.length) letzte.set(id, hier);
    }
    const eigene = [...letzte.values()].flat();
    for (const clips of listen(project)) {
      if (alte.includes(clips)) continue;
      const reste = clipverzeichnis(clips);
      for (const neu of clips)
        if (
          !bekannte.some((verzeichnis) => verzeichnis.has(neu.id)) &&
          eigene.some((alter) => istStueck(neu, alter, reste.get(alter.id)))
        )
          ids.add(neu.id);
    }
  });
}
