/*
 * Draws the field of one role and takes recordings into it in three ways: from the file dialog, as
 * files dropped from outside, and as assets dragged within the editor. Files go through the role
 * import, whose progress is read back from a shared store by role; assets already in the project
 * are sorted in directly through the editor store. The ids come from the parent, so the list
 * changes only when the parent passes new ones.
 */
import { Plus, X } from 'lucide-react';
import { type DragEvent, useState } from 'react';
import { useStore } from 'zustand';
import { velmo } from '../../bruecke/zugang.ts';
import type { Bausteinrolle } from '../../lib/projekt/typen.ts';
import { BAUSTEIN_ROLLEN } from '../../lib/regie/bausteine.ts';
import { Fortschrittsbalken } from '../../ui/Fortschrittsbalken.tsx';
import { Icon } from '../../ui/Icon.tsx';
import { IconKnopf } from '../../ui/Knopf.tsx';
import { bringtDateien, dateipfade } from '../medien/dateipfade.ts';
import { importStore, inRolleImportieren, type Rollenimport } from '../regie/rollenimport.ts';
import { editorStore } from '../store/store.ts';
import { useEditor } from '../store/useEditor.ts';
import { ZIEHDATEN_TYP, ziehdatenLesen } from '../ziehen/ziehdaten.ts';
import styles from './RegieBoard.module.css';

/** So many names a field shows. */
const GEZEIGT = 4;

interface RolleProps {
  art: Bausteinrolle;
  name: string;
  ids: readonly string[];
}

/** One role of an ad: recordings are dropped here or chosen. */
export function RolleFeld({ art, name, ids }: RolleProps) {
  const [darueber, setDarueber] = useState(false);
  const assets = useEditor(({ project }) => project.assets);
  // Progress is kept per role outside the component, so it is still there when the field is drawn
  // anew.
  const importiert = useStore(importStore, (alle) => alle[art]);
  // Each role passed in needs an entry in BAUSTEIN_ROLLEN; without one the destructuring throws
  // while rendering.
  const { was } = BAUSTEIN_ROLLEN.find((rolle) => rolle.art === art)!;

  async function waehlen() {
    const pfade = await velmo?.importMedia();
    if (pfade?.length) await inRolleImportieren(art, pfade);
  }

  function fallen(ereignis: DragEvent) {
    // Keeps the browser from opening a dropped file, and marks the event as handled for any
    // element further out that checks defaultPrevented.
    ereignis.preventDefault();
    setDarueber(false);
    if (bringtDateien(ereignis)) {
      void inRolleImportieren(art, dateipfade(ereignis.dataTransfer));
      return;
    }
    const daten = ziehdatenLesen(ereignis.dataTransfer);
    // Drag data that can't be read or is of another kind changes nothing.
    if (daten?.kind === 'asset') editorStore.getState().bausteinEinsortieren(art, daten.assetId);
  }

  // At most four ids are looked at: with 6 the list ends in "+2". An id without an asset draws no
  // line, yet it still counts in the header. The empty hint shows only if there is neither an
  // import state nor an id.
  return (
    <section
      aria-label={name}
      className={styles.rolle}
      data-darueber={darueber || undefined}
      onDragOver={(ereignis) => {
        // While dragging, the browser reveals the types but not the data, so only the type can be
        // tested. Without preventDefault it would refuse the drop, which is what should happen to
        // foreign drags.
        if (!bringtDateien(ereignis) && !ereignis.dataTransfer.types.includes(ZIEHDATEN_TYP)) return;
        ereignis.preventDefault();
        setDarueber(true);
      }}
      onDragLeave={() => setDarueber(false)}
      onDrop={fallen}
    >
      <header>
        <strong>{name}</strong>
        <span className={styles.anzahl}>{ids.length}</span>
        <IconKnopf icon={Plus} groesse="klein" tipp={`${name}: Dateien wählen`} onClick={waehlen} />
      </header>
      <p>{was}</p>
      <ul>
        {ids.slice(0, GEZEIGT).map((id) =>
          assets[id] ? (
            <li key={id}>
              <button
                type="button"
                data-tipp={`${assets[id].name} herausnehmen`}
                onClick={() => editorStore.getState().bausteinHerausnehmen(art, id)}
              >
                <span>{assets[id].name}</span>
                <Icon bild={X} groesse={14} />
              </button>
            </li>
          ) : null,
        )}
        {ids.length > GEZEIGT && <li>+{ids.length - GEZEIGT}</li>}
      </ul>
      {importiert ? (
        <Importstand stand={importiert} inRolle={ids.length} />
      ) : (
        !ids.length && (
          <span className={styles.leer}>{darueber ? 'loslassen' : 'leer — hierher ziehen oder +'}</span>
        )
      )}
    </section>
  );
}

function Importstand({ stand, inRolle }: { stand: Rollenimport; inRolle: number }) {
  const { fertig, von, unlesbar, name, laeuft } = stand;
  // Stays empty when all files could be read, so the texts below end without a separator.
  const dazu = unlesbar ? ` · ${unlesbar} nicht lesbar` : '';
  // While the total is still 0 the bar gets null instead of a division by zero; 3 of 12 gives
  // 0.25. Once the import has ended, a line with the count in the role replaces the bar.
  return laeuft ? (
    <Fortschrittsbalken
      text={`${fertig} von ${von} gelesen${dazu}`}
      anteil={von ? fertig / von : null}
      rest={name}
    />
  ) : (
    <span className={styles.leer}>
      {fertig} von {von || fertig} erfasst · {inRolle} in der Rolle{dazu}
    </span>
  );
}
