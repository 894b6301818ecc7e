import { clipsBei } from '../../lib/bild/spurclips.ts';
import { Knopf } from '../../ui/Knopf.tsx';
import { editorStore } from '../store/store.ts';
import { type Achse, useAchse } from './achse.ts';
import { clipName } from './bahn/ClipKachel.tsx';
import styles from './Rumpf.module.css';

/** Chooses the next clip under the playhead, from the top track down. */
function naechsterClip({ bahnen }: Achse): void {
  const { project, playhead, selectedClipIds, select, setStatus } = editorStore.getState();
  const hier = bahnen.flatMap(({ spur }) => clipsBei(project.clips, spur.id, playhead));
  const clip = hier[(hier.findIndex(({ id }) => id === selectedClipIds[0]) + 1) % hier.length];
  if (clip) {
    select([clip.id]);
    document.querySelector(`[data-spurkopf="${clip.trackId}"]`)?.scrollIntoView({ block: 'nearest' });
  }
  setStatus(
    clip
      ? `Ausgewählt: ${clipName(clip, project.assets[clip.assetId ?? ''])}`
      : 'Am Abspielkopf liegt kein Clip.',
  );
}

/** Where the keyboard reaches the clips. It shows only while it has the focus; its menu key opens the clip's menu. */
export function Clipwahl() {
  const achse = useAchse();
  return (
    <Knopf
      art="still"
      groesse="klein"
      className={styles.wahl}
      tipp="Nächster Clip am Abspielkopf"
      data-clipwahl
      onClick={() => naechsterClip(achse)}
    >
      Clip auswählen
    </Knopf>
  );
}
