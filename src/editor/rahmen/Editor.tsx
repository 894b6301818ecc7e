import { Suspense } from 'react';
import type { Fenstersteuerung } from '../../ui/Titelleiste.tsx';
import { FLAECHEN } from '../flaechen.ts';
import { useEditor } from '../store/useEditor.ts';
import styles from './App.module.css';
import { Auffang } from './Auffang.tsx';
import { Bereichsleiste } from './Bereichsleiste.tsx';
import { Statusleiste } from './Statusleiste.tsx';
import { Topbar } from './Topbar.tsx';

/** The editor: title bar, work areas, the open one, and the status line. */
export function Editor({ fenster }: { fenster: Fenstersteuerung | null }) {
  const bereich = useEditor((stand) => stand.bereich);
  const name = useEditor(({ project }) => project.name);
  const Flaeche = useEditor((stand) => FLAECHEN[stand.bereich]);
  return (
    <>
      <Topbar fenster={fenster} />
      <Bereichsleiste />
      <main className={styles.editor} aria-label={`Projekt ${name}`}>
        <Auffang bereich={bereich}>
          <Suspense>
            <Flaeche />
          </Suspense>
        </Auffang>
      </main>
      <Statusleiste />
    </>
  );
}
