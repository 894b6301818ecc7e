/*
 * Chooses between start page and editor by the store's `view`, and gives both the same window
 * state. The page sits inside `Auffang`, so a failure while drawing it shows a substitute instead
 * of an empty window.
 */
import { Oberflaeche } from '../../ui/Oberflaeche.tsx';
import { dialogZeigen } from '../dialoge.ts';
import { projektOeffnen } from '../projekt/oeffnen.ts';
import { Startleiste } from '../start/Startleiste.tsx';
import { Startseite } from '../start/Startseite.tsx';
import { useEditor } from '../store/useEditor.ts';
import { UpdateHinweis } from '../updates/UpdateHinweis.tsx';
import { wertzugMelden } from '../ziehen/wertzug.ts';
import styles from './App.module.css';
import { Auffang } from './Auffang.tsx';
import { Editor } from './Editor.tsx';
import { Fensterersatz } from './Ersatz.tsx';
import { Offenes } from './Offenes.tsx';
import { useFenster } from './useFenster.ts';
import { useSeitenwechsel } from './useSeitenwechsel.ts';

/** Root of the editor window: the start page or the editor, and what lies over both. */
export function App() {
  const view = useEditor((stand) => stand.view);
  const fenster = useFenster();
  useSeitenwechsel(view);

  // `inhalt={view}` is the way out of a failure: the substitute is given no retry, so the page is
  // tried again when the view changes. `Offenes` stands outside `Auffang` and stays when the page
  // fails. Any view but 'start' shows the editor.
  return (
    <Oberflaeche onReglerzug={wertzugMelden}>
      <div className={styles.fenster} data-maximiert={fenster?.maximiert || undefined}>
        <Auffang inhalt={view} ersatz={() => <Fensterersatz fenster={fenster} />}>
          {view === 'start' ? (
            <>
              <Startleiste fenster={fenster} />
              <Startseite
                onOpenDialog={projektOeffnen}
                unten={<UpdateHinweis onOeffnen={() => dialogZeigen('cloud')} />}
              />
            </>
          ) : (
            <Editor fenster={fenster} />
          )}
        </Auffang>
      </div>
      <Offenes />
    </Oberflaeche>
  );
}
