/*
 * Puts the folder bar above either the cards of the open folder or one of three empty states. The
 * list of all found files feeds the counts in the bar and also decides, when the folder is empty,
 * whether the user is invited to import or told that just this folder has nothing.
 */
import { FolderOpen, ImagePlus, SearchX } from 'lucide-react';
import { Leerzustand } from '../../ui/Leerzustand.tsx';
import { importDialog } from '../medien/importdialog.ts';
import styles from './MedienReiter.module.css';
import { Medienraster } from './Medienraster.tsx';
import { Ordnerleiste } from './Ordnerleiste.tsx';
import { useMedien } from './useMedien.ts';

/** The project's files, folder by folder. */
export function MedienReiter({ suche }: { suche: string }) {
  const { gefunden, imOrdner } = useMedien(suche);
  // The branches exclude each other. With 12 files found and none in the open folder, an empty
  // search gives "Dieser Ordner ist leer"; as soon as something is typed, the same gap reads
  // "Nichts gefunden". Both invitations sit in one button, so a click opens the import in either
  // case.
  return (
    <>
      <Ordnerleiste gefunden={gefunden} />
      {imOrdner.length > 0 && <Medienraster medien={imOrdner} />}
      {imOrdner.length === 0 && suche && (
        <Leerzustand
          icon={SearchX}
          titel="Nichts gefunden"
          text={`Kein Dateiname hier enthält „${suche}".`}
        />
      )}
      {imOrdner.length === 0 && !suche && (
        <button
          type="button"
          className={styles.einladung}
          data-erste={gefunden.length === 0 || undefined}
          onClick={importDialog}
        >
          {gefunden.length === 0 ? (
            <Leerzustand
              icon={ImagePlus}
              titel="Medien hinzufügen"
              text="Videos, Bilder und Musik hierher ziehen oder klicken"
            />
          ) : (
            <Leerzustand
              icon={FolderOpen}
              titel="Dieser Ordner ist leer"
              text='Zieh Dateien aus „Alle" auf den Ordnernamen'
            />
          )}
        </button>
      )}
    </>
  );
}
