import { clipMitId } from '../../lib/clip/finden.ts';
import type { Clip } from '../../lib/projekt/typen.ts';
import { sperrgrund } from '../../lib/zeitachse/sperre.ts';
import { laufBeginnen, laufplatz } from '../lauf/lauf.ts';
import { editorStore } from '../store/store.ts';
import {
  behaltenesVon,
  clipsDurchsuchen,
  type Schnittfunde,
  type Schnittsuche,
  type Schnittwahl,
  schneidet,
} from './schnittsuche.ts';

/** What the auto-cut is at. */
export const schnittlauf = laufplatz<Schnittsuche>();

const VERALTET =
  'Der Clip hat sich seit der Analyse geändert - eine andere Datei, ein anderer Schnitt oder eine andere Zeitachse. Bitte noch einmal analysieren.';

/** Why a clip's result can't be used: its track may have been locked, else it is another clip by now. */
function grundFuer(clipId: string): string {
  const { clips, tracks } = editorStore.getState().project;
  return sperrgrund(tracks, clipMitId(clips, clipId)) || VERALTET;
}

/** A run over some clips, for their analysis and the cut that comes of it. */
export const schnittBeginnen = (clipIds: readonly string[]) =>
  laufBeginnen<Schnittsuche>({
    was: 'Der Auto-Schnitt',
    clipIds,
    verworfen: () => grundFuer(clipIds[0]!),
    still: true,
    platz: schnittlauf,
  });

/** Looks for what can go from some clips. Nothing changes yet. */
export async function autoSchnittAnalysieren(clips: readonly Clip[], wahl: Schnittwahl): Promise<void> {
  const { assets } = editorStore.getState().project;
  const ziele = clips.flatMap((clip) => {
    const medium = assets[clip.assetId ?? ''];
    return medium ? [{ clip, medium }] : [];
  });
  const worte = (name: string, nummer: number) => `Sucht in ${name} (${nummer}/${ziele.length})…`;
  await schnittBeginnen(ziele.map(({ clip }) => clip.id)).tun((arbeit) =>
    clipsDurchsuchen(ziele, wahl, arbeit, ziele.length > 1 ? worte : undefined),
  );
}

/** Cuts clips, and their pieces at the changes of scene. */
function schneiden(funde: Schnittfunde): void {
  const { autoStueckeFuerAlle, autoSzenenTrennen, select, setStatus, project } = editorStore.getState();
  const behaltenes = behaltenesVon(funde);
  const szenen = [...funde].flatMap(([id, fund]) => {
    const clip = clipMitId(project.clips, id);
    return clip && fund.stuecke.length && fund.szenen.length ? [{ assetId: clip.assetId, ...fund }] : [];
  });
  if (!behaltenes.size && !szenen.length) {
    setStatus(
      [...funde.values()].some(schneidet)
        ? 'Auto-Schnitt: Von diesem Clip bliebe nichts übrig, deshalb bleibt er, wie er ist.'
        : 'Auto-Schnitt: Hier gibt es nichts wegzunehmen.',
    );
    return;
  }
  if ((behaltenes.size && !autoStueckeFuerAlle(behaltenes)) || !szenen.length) return;

  // Each split selects its own pieces and tells of them only.
  const danach = editorStore.getState();
  const stuecke = behaltenes.size ? danach.selectedClipIds : [];
  const alle = [...stuecke, ...[...funde.keys()].filter((id) => !behaltenes.has(id))];
  let schnitte = 0;
  for (const id of [...alle]) {
    const stueck = clipMitId(danach.project.clips, id);
    const innen = szenen
      .filter(({ assetId }) => assetId === stueck?.assetId)
      .flatMap((fund) => fund.szenen)
      .filter((zeit) => stueck && zeit > stueck.in && zeit < stueck.out);
    const neue = innen.length ? autoSzenenTrennen(id, [...new Set(innen)]) : 0;
    if (!neue) continue;
    schnitte += neue;
    alle.push(...editorStore.getState().selectedClipIds);
  }
  select(alle);
  const satz = `${schnitte} Szenenwechsel getrennt.`;
  if (!behaltenes.size) setStatus(schnitte ? satz : 'Keine Szenenwechsel im Clip gefunden.');
  else setStatus(schnitte ? `${danach.statusMessage} ${satz}` : danach.statusMessage);
}

/** Applies what was found, in one step; false when that was refused, which the run tells. */
export function autoSchnittUebernehmen(): boolean {
  const { lauf, ergebnis } = schnittlauf.getState();
  if (!lauf || !ergebnis) return false;
  return lauf.schreiben((clipIds) =>
    schneiden(new Map([...ergebnis.funde].filter(([id]) => clipIds.includes(id)))),
  ).ok;
}
