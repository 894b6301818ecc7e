/*
 * Shows a chip for all files and one for each folder, and makes each of these a drop target.
 * Clicks change the open folder in the editor store, and the chips follow from there. A drop goes
 * one of two ways: files from outside are imported into the folder, while a card from the pool
 * only has its folder changed.
 */
import { X } from 'lucide-react';
import { type DragEvent, type ReactNode, useState } from 'react';
import type { Medium } from '../../lib/projekt/typen.ts';
import { Chip } from '../../ui/Chip.tsx';
import { Chipreihe } from '../../ui/Chipreihe.tsx';
import { IconKnopf } from '../../ui/Knopf.tsx';
import { klassen } from '../../ui/klassen.ts';
import { KontextMenue } from '../../ui/Menue.tsx';
import { dateienAblegen } from '../medien/ablegen.ts';
import { bringtDateien, dateipfade } from '../medien/dateipfade.ts';
import { offenerOrdner } from '../medien/offenerordner.ts';
import { editorStore } from '../store/store.ts';
import { useEditor } from '../store/useEditor.ts';
import { dragPayloadLesen } from '../ziehen/halter.ts';
import { ziehdatenLesen } from '../ziehen/ziehdaten.ts';
import styles from './Ordnerleiste.module.css';
import { medienordnerAnlegen, ordnerLoeschen, ordnerUmbenennen } from './ordnerfragen.ts';

/** The media folders with the number of found files in each. Files can be dropped on them. */
export function Ordnerleiste({ gefunden }: { gefunden: readonly Medium[] }) {
  const ordner = useEditor((stand) => stand.project.folders);
  // null stands for all files, which is why the first chip is the active one then.
  const offener = useEditor(offenerOrdner);
  const setActiveFolder = useEditor((stand) => stand.setActiveFolder);

  // "Alle" counts every found file, also those inside folders: with 10 found, 4 in one folder and
  // 3 in another, the chips say 10, 4 and 3. A double click on a folder opens it through its
  // clicks before the question for a new name comes.
  return (
    <div className={styles.leiste}>
      <Chipreihe name="Medienordner" aktiv={offener}>
        <Ablage ordnerId={null} offen={offener === null}>
          <Chip
            aktiv={offener === null}
            anzahl={gefunden.length}
            tipp="Alle Dateien"
            onClick={() => setActiveFolder(null)}
          >
            Alle
          </Chip>
        </Ablage>
        {ordner.map((einer) => (
          <Ablage key={einer.id} ordnerId={einer.id} offen={einer.id === offener}>
            <KontextMenue
              eintraege={[
                { text: 'Umbenennen…', tun: () => ordnerUmbenennen(einer) },
                { text: 'Löschen…', gefahr: true, tun: () => ordnerLoeschen(einer) },
              ]}
            >
              <Chip
                aktiv={einer.id === offener}
                anzahl={gefunden.filter(({ folderId }) => folderId === einer.id).length}
                tipp="Dateien hierher ziehen · Doppelklick zum Umbenennen"
                onClick={() => setActiveFolder(einer.id)}
                onDoubleClick={() => ordnerUmbenennen(einer)}
              >
                {einer.name}
              </Chip>
            </KontextMenue>
            {einer.id === offener && (
              <IconKnopf
                icon={X}
                groesse="klein"
                className={styles.loeschen}
                tipp="Ordner löschen (Dateien bleiben)"
                onClick={() => ordnerLoeschen(einer)}
              />
            )}
          </Ablage>
        ))}
        <Chip
          className={styles.neu}
          tipp="Neuen Ordner anlegen"
          onClick={() => medienordnerAnlegen('Ordner helfen, bei vielen Dateien den Überblick zu behalten.')}
        >
          + Ordner
        </Chip>
      </Chipreihe>
    </div>
  );
}

interface AblageProps {
  /**
   * null is the target of the "Alle" chip: a card dropped there is taken out of its folder.
   */
  ordnerId: string | null;
  offen: boolean;
  children: ReactNode;
}

/** Puts what is dropped on it into a folder: media cards, and files from outside. */
function Ablage({ ordnerId, offen, children }: AblageProps) {
  const [ueber, setUeber] = useState(false);

  function ziehen(zug: DragEvent) {
    // During a drag the browser keeps the transferred data closed and reveals only its types, so a
    // card is recognised by the payload held in the program. Anything else returns before
    // preventDefault, and the browser then refuses the drop.
    if (!bringtDateien(zug) && dragPayloadLesen()?.kind !== 'asset') return;
    zug.preventDefault();
    zug.dataTransfer.dropEffect = 'copy';
    setUeber(true);
  }

  async function aufOrdnerAblegen(zug: DragEvent) {
    // A drop isn't followed by a dragleave, so the highlight has to be cleared here.
    setUeber(false);
    // Without this the browser would handle dropped files itself, for instance by opening them.
    zug.preventDefault();
    // Read before anything is awaited: the data of a drop can be read only while its event is
    // being handled. The paths below are likewise taken before the wait begins.
    const daten = ziehdatenLesen(zug.dataTransfer);
    // Files from outside come first; the payload of a card is looked at only when the drag brings
    // none.
    if (bringtDateien(zug)) await dateienAblegen(dateipfade(zug.dataTransfer), ordnerId);
    else if (daten?.kind === 'asset') editorStore.getState().moveAssetToFolder(daten.assetId, ordnerId);
  }

  // Moving from the span onto the chip inside it also fires a dragleave, but the next dragover
  // bubbles up and sets the highlight again. An undefined value leaves data-ueber off the element
  // altogether, so styles can test for its mere presence.
  return (
    // biome-ignore lint/a11y/noStaticElementInteractions: takes drops only; the button in it does the rest
    <span
      className={klassen(styles.ablage, offen && styles.offen)}
      data-ordner={ordnerId ?? ''}
      data-ueber={ueber || undefined}
      onDragOver={ziehen}
      onDragLeave={() => setUeber(false)}
      onDrop={aufOrdnerAblegen}
    >
      {children}
    </span>
  );
}
