import { spurartFuer } from '../../lib/clip/bauen.ts';
import { KLEINSTE_AUSWAHL, type Quellauswahl } from '../../lib/medien/quellauswahl.ts';
import type { Medium } from '../../lib/projekt/typen.ts';
import { editorStore } from '../store/store.ts';

/** Puts the marked part of a file at the playhead. */
export function auswahlEinfuegen(medium: Medium, { von, bis }: Quellauswahl): void {
  const { project, playhead, addClip, select, setStatus } = editorStore.getState();
  const spur = project.tracks.find(({ kind, locked }) => kind === spurartFuer(medium) && !locked);
  if (!spur) {
    setStatus('Keine passende Spur vorhanden.');
    return;
  }
  const teil = { in: von, out: Math.max(von + KLEINSTE_AUSWAHL, bis) };
  const clipId = addClip(medium.id, spur.id, playhead, teil);
  if (!clipId) {
    setStatus('Diese Datei passt nicht auf diese Spur.');
    return;
  }
  select([clipId]);
  setStatus(`${medium.name}: ${(bis - von).toFixed(1)} s eingefügt.`);
}
