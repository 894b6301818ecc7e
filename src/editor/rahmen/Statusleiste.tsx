import { hatBruecke } from '../../bruecke/zugang.ts';
import { Statuszeile } from '../../ui/Statuszeile.tsx';
import { useEditor } from '../store/useEditor.ts';
import styles from './Statusleiste.module.css';

/** The last thing that happened, and what the project holds. */
export function Statusleiste() {
  const text = useEditor((stand) => stand.statusMessage);
  const medien = useEditor((stand) => Object.keys(stand.project.assets).length);
  const clips = useEditor((stand) => stand.project.clips.length);
  const uebergaenge = useEditor((stand) => stand.project.transitions.length);
  return (
    <Statuszeile text={text}>
      {medien} Medien · {clips} Clips · {uebergaenge} Übergänge
      {!hatBruecke && <span className={styles.warnung}> · ohne FFmpeg-Verbindung (Browser-Vorschau)</span>}
    </Statuszeile>
  );
}
