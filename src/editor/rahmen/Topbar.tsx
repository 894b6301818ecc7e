/*
 * Draws the editor's title bar and turns its buttons into commands. The state comes in through
 * small selectors, and changes go out through befehlen by name, so no button changes the store
 * itself. The menu at the left builds its rows from the same store when it renders.
 */
import { Menu, Monitor, Redo2, Undo2, Upload } from 'lucide-react';
import { IconKnopf, Knopf } from '../../ui/Knopf.tsx';
import { klassen } from '../../ui/klassen.ts';
import { Logo } from '../../ui/Logo.tsx';
import { Menue } from '../../ui/Menue.tsx';
import { type Fenstersteuerung, Titelleiste } from '../../ui/Titelleiste.tsx';
import { befehlen } from '../befehle/befehle.ts';
import { hauptmenue } from '../befehle/menue.ts';
import { editorStore } from '../store/store.ts';
import { useEditor } from '../store/useEditor.ts';
import { Projektname } from './Projektname.tsx';
import { Speicherstand } from './Speicherstand.tsx';
import styles from './Topbar.module.css';

/** The title bar of the editor: the menu, the way back, the project and its export. */
export function Topbar({ fenster }: { fenster: Fenstersteuerung | null }) {
  // An empty past disables the button for undo, as an empty future does the one for redo.
  const kannZurueck = useEditor((stand) => stand.past.length > 0);
  const kannVor = useEditor((stand) => stand.future.length > 0);
  // With nothing to export the eye is to land on what comes first: adding media.
  const leer = useEditor(({ project }) => project.clips.length === 0);
  // The studios have a main button of their own, which makes something else.
  const studio = useEditor(({ bereich }) => bereich === 'regie' || bereich === 'shorts');
  // Whatever mode is not 'profi' shows as the simple view. The one button names the present mode,
  // while its tip names the one that a press leads to.
  const profi = useEditor((stand) => stand.mode === 'profi');
  // Joined to a string such as "1920 × 1080" within the selector: equal strings compare as equal,
  // whereas a fresh object would differ at each call.
  const format = useEditor(({ project }) => `${project.settings.width} × ${project.settings.height}`);

  // The export button is the main one only with clips on the timeline and outside the studios:
  // three clips in 'shorts' still give 'normal', and so does an empty project in any area. It
  // stays enabled in either case.
  return (
    <Titelleiste
      fenster={fenster}
      links={
        <>
          <button
            type="button"
            className={styles.heim}
            aria-label="VELMO"
            data-tipp="Zur Projektübersicht"
            onClick={() => befehlen('uebersicht')}
          >
            <Logo groesse={20} />
            <span>VELMO</span>
          </button>
          <Hauptmenue />
        </>
      }
      rechts={
        <>
          <Knopf
            art="still"
            icon={Undo2}
            className={styles.knapp}
            aria-label="Zurück"
            tipp="Rückgängig (Strg+Z)"
            disabled={!kannZurueck}
            onClick={() => befehlen('undo')}
          >
            Zurück
          </Knopf>
          <Knopf
            art="still"
            icon={Redo2}
            className={styles.knapp}
            aria-label="Vor"
            tipp="Wiederherstellen (Strg+Umschalt+Z)"
            disabled={!kannVor}
            onClick={() => befehlen('redo')}
          >
            Vor
          </Knopf>
          <Knopf
            art="still"
            icon={Monitor}
            className={klassen(styles.knapp, styles.modus)}
            aria-label={profi ? 'Profi' : 'Einfach'}
            data-profi={profi || undefined}
            tipp={profi ? 'Auf einfache Ansicht umschalten' : 'Auf Profi-Ansicht umschalten'}
            onClick={() => befehlen('mode')}
          >
            {profi ? 'Profi' : 'Einfach'}
          </Knopf>
          <Speicherstand />
          <Projektname />
          <span className={styles.format} data-tipp="Projektformat">
            {format}
          </span>
          <Knopf
            art={leer || studio ? 'normal' : 'haupt'}
            icon={Upload}
            className={styles.knapp}
            aria-label="Exportieren"
            tipp="Exportieren (Strg+E)"
            onClick={() => befehlen('export')}
          >
            Exportieren
          </Knopf>
        </>
      }
    />
  );
}

/** The rows follow what is possible now; only these parts of the state decide it. */
function Hauptmenue() {
  // The result is dropped on purpose: the call is here to render anew when one of the three parts
  // changes. They make one string, such as "true false profi", so that a change elsewhere in the
  // state leaves it equal.
  useEditor((stand) => `${stand.past.length > 0} ${stand.future.length > 0} ${stand.mode}`);
  // Reads the whole state at this moment without subscribing to it. If a row comes to depend on
  // another part of the state, that part must join the string above, or the row may show an old
  // state.
  return (
    <Menue
      knopf={<IconKnopf icon={Menu} tipp="Menü: Datei, Bearbeiten, Ansicht" />}
      eintraege={hauptmenue(editorStore.getState())}
    />
  );
}
