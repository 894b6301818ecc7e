import { ArrowRightToLine, FolderInput, FolderSearch, Trash2 } from 'lucide-react';
import { velmo } from '../../bruecke/zugang.ts';
import type { Medium } from '../../lib/projekt/typen.ts';
import { KontextMenue, type MenueEintrag } from '../../ui/Menue.tsx';
import { useListenfenster } from '../../ui/useListenfenster.ts';
import { medienEntfernen } from '../medien/entfernen.ts';
import { rollenmenue } from '../rollen/menue.ts';
import { editorStore } from '../store/store.ts';
import { hintenAnhaengen } from './anhaengen.ts';
import { MediaCard } from './MediaCard.tsx';
import styles from './Medienraster.module.css';

/** Cards of some files, with one menu for all of them. */
export function Medienraster({ medien }: { medien: readonly Medium[] }) {
  const { von, bis, ...fenster } = useListenfenster(medien.length);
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

function kartenmenue(ziel: Element): MenueEintrag[] {
  const { project, alsUebergangMerken, moveAssetToFolder } = editorStore.getState();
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
