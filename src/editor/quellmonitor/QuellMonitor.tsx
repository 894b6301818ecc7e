import { MonitorPlay } from 'lucide-react';
import { Leerzustand } from '../../ui/Leerzustand.tsx';
import { Panel } from '../../ui/Panel.tsx';
import { useEditor } from '../store/useEditor.ts';
import { Quelle } from './Quelle.tsx';
import styles from './QuellMonitor.module.css';

/** Plays one file by itself, so that the user can mark a part of it and insert just that. */
export function QuellMonitor() {
  const medium = useEditor(({ sourceAssetId, project }) =>
    sourceAssetId ? project.assets[sourceAssetId] : undefined,
  );
  return (
    <Panel className={styles.quelle} aria-label="Quellmonitor">
      {medium ? (
        // Marks and position belong to one file of one length.
        <Quelle key={`${medium.id}|${medium.duration}`} medium={medium} />
      ) : (
        <Leerzustand
          icon={MonitorPlay}
          titel="Noch keine Datei gewählt"
          text="Klick im Medien-Pool auf eine Datei, um sie hier anzusehen und einen Teil davon einzufügen."
        />
      )}
    </Panel>
  );
}
