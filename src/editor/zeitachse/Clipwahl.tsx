import { clipsBei } from '../../lib/bild/spurclips.ts';
import { geltendeUebergaenge } from '../../lib/bild/uebergang.ts';
import { clipOrt } from '../../lib/clip/name.ts';
import type { Spur } from '../../lib/projekt/typen.ts';
import { zeitMinSek } from '../../lib/zeitachse/zeittext.ts';
import { Knopf } from '../../ui/Knopf.tsx';
import { editorStore } from '../store/store.ts';
import { type Achse, useAchse } from './achse.ts';
import styles from './Rumpf.module.css';

/** Seconds by which the playhead may miss the end of a transition. */
const GENAU = 0.001;

/** What can be chosen at the playhead. */
interface Wahl {
  id: string;
  spur: Spur;
  waehlen: () => void;
  /** By which somebody who doesn't see it knows it from the others. */
  name: string;
}

function waehlbares({ bahnen }: Achse): Wahl[] {
  const { project, playhead, select, selectTransition } = editorStore.getState();
  const uebergaenge = geltendeUebergaenge(project).filter(
    ({ von, bis }) => von - GENAU <= playhead && playhead <= bis + GENAU,
  );
  return bahnen.flatMap(({ spur }) => [
    ...clipsBei(project.clips, spur.id, playhead).map((clip) => ({
      id: clip.id,
      spur,
      waehlen: () => select([clip.id]),
      name: `${clipOrt(clip, project.assets[clip.assetId ?? ''])}, auf ${spur.name}`,
    })),
    ...uebergaenge
      .filter(({ spurId }) => spurId === spur.id)
      .map(({ uebergang: { id }, von, bis }) => ({
        id,
        spur,
        waehlen: () => selectTransition(id),
        name: `Übergang, ${zeitMinSek(von)} bis ${zeitMinSek(bis)}, auf ${spur.name}`,
      })),
  ]);
}

/** Chooses the next clip or transition at the playhead, from the top track down. */
function naechstesWaehlen(achse: Achse): void {
  const { selectedClipIds, selectedTransitionId, setStatus } = editorStore.getState();
  const hier = waehlbares(achse);
  const jetzt = hier.findIndex(({ id }) => id === (selectedTransitionId ?? selectedClipIds[0]));
  const wahl = hier[(jetzt + 1) % hier.length];
  wahl?.waehlen();
  if (wahl) document.querySelector(`[data-spurkopf="${wahl.spur.id}"]`)?.scrollIntoView({ block: 'nearest' });
  setStatus(wahl ? `Ausgewählt: ${wahl.name}` : 'Am Abspielkopf liegt kein Clip.');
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
      onClick={() => naechstesWaehlen(achse)}
    >
      Clip auswählen
    </Knopf>
  );
}
