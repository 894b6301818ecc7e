/*
 * Renders the part of a card list that the list window asks for, and scrolls to new files when an
 * import is over. One context menu wraps the whole list; it finds its file through the data-medium
 * attribute that each card carries.
 */
import { ArrowRightToLine, FolderInput, FolderSearch, Trash2 } from 'lucide-react';
import { useEffect, useRef, useState } from 'react';
import { useStore } from 'zustand';
import { velmo } from '../../bruecke/zugang.ts';
import type { Medium } from '../../lib/projekt/typen.ts';
import { KontextMenue, type MenueEintrag } from '../../ui/Menue.tsx';
import { useListenfenster } from '../../ui/useListenfenster.ts';
import { arbeitStore } from '../medien/arbeit.ts';
import { medienEntfernen } from '../medien/entfernen.ts';
import { rollenmenue } from '../rollen/menue.ts';
import { editorStore } from '../store/store.ts';
import { hintenAnhaengen } from './anhaengen.ts';
import { MediaCard } from './MediaCard.tsx';
import styles from './Medienraster.module.css';

/** Place of the last file once an import has ended: new ones stand at the end of the list, out of sight. */
function useNeuestes(anzahl: number): number {
  const liest = useStore(arbeitStore, ({ lesen }) => lesen.von > 0);
  const las = useRef(liest);
  const vorher = useRef(anzahl);
  const [neuestes, setNeuestes] = useState(-1);
  useEffect(() => {
    // Fires just on the change from reading to not reading, and then only if the list grew. With
    // 12 files before and 15 after, the result is 14, the index of the last card; until then it is
    // -1, for none.
    if (las.current && !liest && anzahl > vorher.current) setNeuestes(anzahl - 1);
    las.current = liest;
    // Stays frozen while files are being read, so those that trickle in are measured against the
    // count from before the import. Outside an import it follows along, so a change of folder or
    // search isn't taken for new files. Both refs must be written after the comparison above.
    if (!liest) vorher.current = anzahl;
  }, [liest, anzahl]);
  return neuestes;
}

/** Cards of some files, with one menu for all of them. */
export function Medienraster({ medien }: { medien: readonly Medium[] }) {
  const gezeigt = useNeuestes(medien.length);
  // von and bis bound the cards that are rendered; whatever else the hook returns goes onto the
  // list element as its props.
  const { von, bis, ...fenster } = useListenfenster(medien.length, { gezeigt });
  return (
    <KontextMenue eintraege={kartenmenue}>
      <ul className={styles.raster} aria-label="Dateien" {...fenster} data-tabhalt>
        {medien.slice(von, bis).map((medium) => (
          <MediaCard key={medium.id} medium={medium} />
        ))}
      </ul>
    </KontextMenue>
  );
}

/**
 * Builds the entries from the store's state at the moment of the call, so folders and marks are
 * current without a subscription here.
 */
function kartenmenue(ziel: Element): MenueEintrag[] {
  const { project, alsUebergangMerken, moveAssetToFolder } = editorStore.getState();
  // A click between the cards finds no data-medium; the empty key then matches no file and the
  // menu has no entries.
  const medium = project.assets[ziel.closest<HTMLElement>('[data-medium]')?.dataset.medium ?? ''];
  if (!medium) return [];
  const { id, path, kind, folderId, isTransition = false } = medium;
  return [
    { text: 'Hinten an die Timeline', icon: ArrowRightToLine, tun: () => hintenAnhaengen(medium) },
    { text: 'Im Ordner zeigen', icon: FolderSearch, tun: () => void velmo?.reveal(path) },
    {
      art: 'untermenue',
      text: 'In Ordner verschieben',
      icon: FolderInput,
      aus: project.folders.length === 0,
      eintraege: [
        {
          art: 'wahl',
          wert: folderId ?? '',
          werte: [
            { wert: '', text: 'Kein Ordner' },
            ...project.folders.map((ordner) => ({ wert: ordner.id, text: ordner.name })),
          ],
          // The menu writes "no folder" as an empty string, the store as null: the choice is
          // translated here, and the other way round for the value above.
          setze: (ordnerId) => moveAssetToFolder(id, ordnerId || null),
          schliesst: true,
        },
      ],
    },
    ...(kind === 'audio' ? [] : [rollenmenue(id)]),
    ...(kind === 'video'
      ? [
          {
            art: 'haken' as const,
            text: 'Eigener Übergang',
            an: isTransition,
            setze: (an: boolean) => alsUebergangMerken(id, an),
          },
        ]
      : []),
    { art: 'trenner' },
    {
      text: 'Aus dem Projekt entfernen',
      icon: Trash2,
      gefahr: true,
      kuerzel: 'Entf',
      tun: () => void medienEntfernen([id]),
    },
  ];
}
