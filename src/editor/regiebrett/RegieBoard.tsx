import { useStore } from 'zustand';
import { Panel } from '../../ui/Panel.tsx';
import { regiePlatz } from '../regie/generieren.ts';
import { useEditor } from '../store/useEditor.ts';
import { Arbeitsansicht } from './Arbeitsansicht.tsx';
import { Ergebnisansicht } from './Ergebnisansicht.tsx';
import { Materialansicht } from './Materialansicht.tsx';
import styles from './RegieBoard.module.css';
import { useBrett } from './stand.ts';

/** The ad director: recordings go into four roles, and come out as finished ads to choose from. */
export default function RegieBoard() {
  const laeuft = useStore(regiePlatz, ({ phase }) => phase === 'laeuft');
  const einstellungen = useBrett((stand) => stand.einstellungen);
  const ads = useEditor(({ project }) => project.regieAds);
  if (laeuft)
    return (
      <Panel className={styles.brett}>
        <Arbeitsansicht />
      </Panel>
    );
  return (
    <Panel className={styles.brett}>
      {ads && !einstellungen ? <Ergebnisansicht ads={ads} /> : <Materialansicht />}
    </Panel>
  );
}
