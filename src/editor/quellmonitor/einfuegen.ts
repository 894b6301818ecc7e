import { ausgewichenText } from '../../lib/clip/ausweichtext.ts';
import { spurartFuer } from '../../lib/clip/bauen.ts';
import { clipMitId } from '../../lib/clip/finden.ts';
import { KLEINSTE_AUSWAHL, type Quellauswahl } from '../../lib/medien/quellauswahl.ts';
import type { Medium, Projekt } from '../../lib/projekt/typen.ts';
import type { Sekunden } from '../../lib/sekunden.ts';
import { clipEnde } from '../../lib/tempo/dauer.ts';
import { belegungVon, obersteBelegte } from '../../lib/zeitachse/platzierung.ts';
import { editorStore } from '../store/store.ts';

/** The track of the uppermost film at a time: what is inserted there goes over it, not under it. */
function filmspurBei({ tracks, clips }: Projekt, von: Sekunden<'film'>, bis: Sekunden<'film'>) {
  const filme = clips.filter(({ type }) => type === 'media');
  return obersteBelegte(belegungVon({ tracks, clips: filme }), 'video', von, bis);
}

/** Puts the marked part of a file at the playhead, and moves that behind it for the next one. */
export function auswahlEinfuegen(medium: Medium, { von, bis }: Quellauswahl): void {
  const { project, playhead, addClip, select, setPlayhead, setStatus } = editorStore.getState();
  const art = spurartFuer(medium);
  const spur = project.tracks.find(({ kind, locked }) => kind === art && !locked);
  if (!spur) {
    setStatus('Keine passende Spur vorhanden.');
    return;
  }
  const teil = { in: von, out: Math.max(von + KLEINSTE_AUSWAHL, bis) };
  const darunter = art === 'video' && filmspurBei(project, playhead, playhead + teil.out - teil.in);
  const wunsch = darunter || spur.id;
  const clipId = addClip(medium.id, wunsch, playhead, teil);
  const danach = editorStore.getState().project;
  const clip = clipMitId(danach.clips, clipId ?? '');
  if (!clip) {
    setStatus('Diese Datei passt nicht auf diese Spur.');
    return;
  }
  select([clip.id]);
  setPlayhead(clipEnde(clip));
  const ausgewichen = ausgewichenText(danach, [clip.id], wunsch);
  setStatus(`${medium.name}: ${(bis - von).toFixed(1)} s eingefügt. ${ausgewichen}`.trim());
}
