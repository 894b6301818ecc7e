/*
 * Holds the board together: it picks one of three screens and takes files dropped anywhere that no
 * inner field has claimed. A running generation comes first, then finished ads unless the settings
 * flag is set, and otherwise the material screen. Dropping files sets that flag, so the new
 * recordings come into view even when ads exist.
 */
import { type DragEvent, useState } from 'react';
import { useStore } from 'zustand';
import { Panel } from '../../ui/Panel.tsx';
import { bringtDateien, dateipfade } from '../medien/dateipfade.ts';
import { abgelegtesProjektOeffnen } from '../projekt/oeffnen.ts';
import { regiePlatz } from '../regie/generieren.ts';
import { ohneRolleImportieren } from '../regie/rollenimport.ts';
import { useEditor } from '../store/useEditor.ts';
import { Arbeitsansicht } from './Arbeitsansicht.tsx';
import { Ergebnisansicht } from './Ergebnisansicht.tsx';
import { Materialansicht } from './Materialansicht.tsx';
import styles from './RegieBoard.module.css';
import { setBrett, useBrett } from './stand.ts';

/** The ad director: recordings go into four roles, and come out as finished ads to choose from. */
export default function RegieBoard() {
  const laeuft = useStore(regiePlatz, ({ phase }) => phase === 'laeuft');
  const einstellungen = useBrett((stand) => stand.einstellungen);
  const ads = useEditor(({ project }) => project.regieAds);
  const [kommen, setKommen] = useState(false);
  // The fields of the roles have had their say by then.
  const frei = (zug: DragEvent) => !zug.defaultPrevented && bringtDateien(zug);

  function ueber(zug: DragEvent) {
    // Must be read before preventDefault: that call sets defaultPrevented, and frei would answer
    // false from then on.
    setKommen(frei(zug));
    if (frei(zug)) zug.preventDefault();
  }

  function ablegen(zug: DragEvent) {
    setKommen(false);
    if (!frei(zug)) return;
    zug.preventDefault();
    // A dropped project ends the drop here, so its file isn't also imported as a recording.
    if (abgelegtesProjektOeffnen(zug.dataTransfer)) return;
    void ohneRolleImportieren(dateipfade(zug.dataTransfer));
    // The import isn't awaited, so the screen changes at once. During a run the flag stays as it
    // was.
    if (!laeuft) setBrett({ einstellungen: true });
  }

  // Moving onto a child also fires dragleave; the contains check keeps the highlight then. Outside
  // the window relatedTarget is null, and the highlight goes.
  return (
    <Panel
      className={styles.brett}
      data-ablage={kommen || undefined}
      onDragOver={ueber}
      onDragLeave={({ currentTarget, relatedTarget }) =>
        currentTarget.contains(relatedTarget as Node | null) || setKommen(false)
      }
      onDrop={ablegen}
    >
      {laeuft ? (
        <Arbeitsansicht />
      ) : ads && !einstellungen ? (
        <Ergebnisansicht ads={ads} />
      ) : (
        <Materialansicht />
      )}
    </Panel>
  );
}
