import { clipMitId } from '../../lib/clip/finden.ts';
import type { Clip } from '../../lib/projekt/typen.ts';
import { sperrgrund } from '../../lib/zeitachse/sperre.ts';
import { laufBeginnen, laufplatz } from '../lauf/lauf.ts';
import { editorStore } from '../store/store.ts';
import { type Schnittfund, type Schnittwahl, schneidet, schnittSuchen } from './schnittsuche.ts';

/** What the auto-cut is at. */
export const schnittlauf = laufplatz<Schnittfund>();

const VERALTET =
  'Der Clip hat sich seit der Analyse geändert - eine andere Datei, ein anderer Schnitt oder eine andere Zeitachse. Bitte noch einmal analysieren.';

/** Why a clip's result can't be used: its track may have been locked, else it is another clip by now. */
function grundFuer(clipId: string): string {
  const { clips, tracks } = editorStore.getState().project;
  return sperrgrund(tracks, clipMitId(clips, clipId)) || VERALTET;
}

/** A run over a clip, for its analysis and the cut that comes of it. */
export const schnittBeginnen = (clipId: string) =>
  laufBeginnen<Schnittfund>({
    was: 'Der Auto-Schnitt',
    clipIds: [clipId],
    verworfen: () => grundFuer(clipId),
    still: true,
    platz: schnittlauf,
  });

/** Looks for what can go from a clip. Nothing changes yet. */
export async function autoSchnittAnalysieren(clip: Clip, wahl: Schnittwahl): Promise<void> {
  const datei = editorStore.getState().project.assets[clip.assetId ?? '']?.path;
  if (!datei) return;
  await schnittBeginnen(clip.id).tun((arbeit) => schnittSuchen(clip, datei, wahl, arbeit));
}

/** Cuts a clip, and its pieces at the changes of scene. */
function schneiden(clipId: string, fund: Schnittfund): void {
  const { autoStueckeAnwenden, autoSzenenTrennen, select, setStatus } = editorStore.getState();
  const { stuecke, szenen } = fund;
  if (!schneidet(fund)) {
    if (szenen.length) autoSzenenTrennen(clipId, szenen);
    else setStatus('Auto-Schnitt: Hier gibt es nichts wegzunehmen.');
    return;
  }
  if (!stuecke.length) {
    setStatus('Auto-Schnitt: Von diesem Clip bliebe nichts übrig, deshalb bleibt er, wie er ist.');
    return;
  }
  if (!autoStueckeAnwenden(clipId, stuecke) || !szenen.length) return;

  // Each split selects its own pieces and tells of them only.
  const { selectedClipIds, statusMessage, project } = editorStore.getState();
  const alle = [...selectedClipIds];
  let schnitte = 0;
  for (const id of selectedClipIds) {
    const stueck = clipMitId(project.clips, id);
    const innen = szenen.filter((zeit) => stueck && zeit > stueck.in && zeit < stueck.out);
    const neue = innen.length ? autoSzenenTrennen(id, innen) : 0;
    if (!neue) continue;
    schnitte += neue;
    alle.push(...editorStore.getState().selectedClipIds);
  }
  select(alle);
  setStatus(schnitte ? `${statusMessage} ${schnitte} Szenenwechsel getrennt.` : statusMessage);
}

/** Applies what was found, in one step; false when it didn't fit any more, which the run tells. */
export function autoSchnittUebernehmen(): boolean {
  const { lauf, ergebnis } = schnittlauf.getState();
  const [clipId] = lauf?.clipIds ?? [];
  if (!lauf || !ergebnis || !clipId) return false;
  const geschnitten = lauf.schreiben(() => schneiden(clipId, ergebnis));
  // Another clip that would have moved up may lie on a locked track.
  if (!geschnitten && schnittlauf.getState().phase === 'ergebnis')
    schnittlauf.setState({ phase: 'fehler', fehler: editorStore.getState().statusMessage });
  return geschnitten;
}
