import { clipverzeichnis } from '../../lib/clip/finden.ts';
import type { Clip, Projekt } from '../../lib/projekt/typen.ts';
import { jetzigeZeitachsen } from '../../lib/zeitachse/sequenzen.ts';
import { editorStore } from '../store/store.ts';

/** Tells of a new clip whether it was made of another one. */
export type Stueckpruefung = (neu: Clip, alter: Clip) => boolean;

const listen = (projekt: Projekt) => jetzigeZeitachsen(projekt).map(({ clips }) => clips);

/**
 * Adds to some clips whatever is made of them from now on, wherever it lies: an edit is seen as it happens, since
 * nothing in a piece tells later of what it was cut. Gives the way to end that.
 */
export function stueckeSammeln(ids: Set<string>, istStueck: Stueckpruefung): () => void {
  return editorStore.subscribe(({ project }, { project: bisher }) => {
    if (project.clips === bisher.clips && project.sequenzen === bisher.sequenzen) return;
    const alte = listen(bisher);
    const bekannte = alte.map(clipverzeichnis);
    const neue = listen(project)
      .filter((clips) => !alte.includes(clips))
      .flatMap((clips) => clips.filter(({ id }) => !bekannte.some((verzeichnis) => verzeichnis.has(id))));
    if (!neue.length) return;
    const eigene = [...ids].flatMap((id) => bekannte.flatMap((verzeichnis) => verzeichnis.get(id) ?? []));
    for (const clip of neue) if (eigene.some((alter) => istStueck(clip, alter))) ids.add(clip.id);
  });
}
