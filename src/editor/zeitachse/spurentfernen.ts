import type { Spurart } from '../../lib/projekt/typen.ts';
import { spurKuerzel } from '../../lib/zeitachse/masse.ts';
import { jaFragen } from '../store/fragen.ts';
import { gesperrtMelden } from '../store/gesperrt.ts';
import { editorStore } from '../store/store.ts';

/** Removes a track. When clips lie on it the user is asked first, since they go with it; the last of a kind stays. */
export async function spurEntfernen(spurId: string): Promise<void> {
  const { project, setStatus, removeTrack } = editorStore.getState();
  const spur = project.tracks.find(({ id }) => id === spurId);
  if (!spur) return;
  if (project.tracks.filter(({ kind }) => kind === spur.kind).length < 2) {
    const art = spur.kind === 'video' ? 'Video' : 'Audio';
    setStatus(`Die letzte ${art}spur bleibt – ein Projekt ohne Spur lässt sich nicht bearbeiten.`);
    return;
  }

  const anzahl = project.clips.filter(({ trackId }) => trackId === spurId).length;
  if (anzahl) {
    if (gesperrtMelden({ trackId: spurId })) return;
    const was =
      anzahl === 1
        ? 'Darauf liegt 1 Clip – er wird mitgelöscht.'
        : `Darauf liegen ${anzahl} Clips – sie werden mitgelöscht.`;
    const ja = await jaFragen(`Spur ${spurKuerzel(spur)} entfernen?`, {
      text: `${was}\nStrg+Z macht es rückgängig.`,
      jaWort: 'Entfernen',
      gefahr: true,
    });
    if (!ja) return;
  }
  removeTrack(spurId);
  setStatus(anzahl ? `Spur entfernt. ${anzahl} Clip(s) mit. Strg+Z macht es rückgängig.` : 'Spur entfernt.');
}

/** Removes the outermost track of a kind, if possible one without clips. */
export function aeussersteEntfernen(art: Spurart) {
  const { tracks, clips } = editorStore.getState().project;
  const belegt = new Set(clips.map((clip) => clip.trackId));
  const spuren = tracks.filter(({ kind }) => kind === art).sort((a, b) => b.index - a.index);
  const spur = spuren.find(({ id }) => !belegt.has(id)) ?? spuren[0];
  if (spur) void spurEntfernen(spur.id);
}
