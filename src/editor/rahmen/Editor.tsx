/*
 * Puts the editor's window together: the title bar, the bar of areas, the open area in the main
 * element and the status line. Each sits in an Auffang of its own with its own replacement, so
 * that one can be replaced while the others stand. The open area follows the store's bereich,
 * which picks the component from FLAECHEN.
 */
import { Suspense } from 'react';
import { type Fenstersteuerung, Titelleiste } from '../../ui/Titelleiste.tsx';
import { FLAECHEN } from '../flaechen.ts';
import { useEditor } from '../store/useEditor.ts';
import styles from './App.module.css';
import { Auffang } from './Auffang.tsx';
import { Bereichsleiste } from './Bereichsleiste.tsx';
import { Bereichsersatz, Leistenersatz } from './Ersatz.tsx';
import { Statusleiste } from './Statusleiste.tsx';
import { Topbar } from './Topbar.tsx';

/** The editor: title bar, work areas, the open one, and the status line. */
export function Editor({ fenster }: { fenster: Fenstersteuerung | null }) {
  const bereich = useEditor((stand) => stand.bereich);
  const name = useEditor(({ project }) => project.name);
  // Capitalised since JSX takes a lower-case tag for an HTML element.
  const Flaeche = useEditor((stand) => FLAECHEN[stand.bereich]);
  // All three bars share this. For the top one it goes inside a Titelleiste, which keeps the
  // window's buttons.
  const leistenersatz = (nochmal: () => void) => <Leistenersatz nochmal={nochmal} />;
  return (
    <>
      <Auffang ersatz={(nochmal) => <Titelleiste links={leistenersatz(nochmal)} fenster={fenster} />}>
        <Topbar fenster={fenster} />
      </Auffang>
      <Auffang ersatz={leistenersatz}>
        <Bereichsleiste />
      </Auffang>
      <main className={styles.editor} aria-label={`Projekt ${name}`}>
        <Auffang inhalt={bereich} ersatz={(nochmal) => <Bereichsersatz nochmal={nochmal} />}>
          <Suspense>
            <Flaeche />
          </Suspense>
        </Auffang>
      </main>
      <Auffang ersatz={leistenersatz}>
        <Statusleiste />
      </Auffang>
    </>
  );
}
