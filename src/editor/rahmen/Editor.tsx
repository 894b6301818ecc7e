import { Suspense } from 'react';
import type { Fenstersteuerung } from '../../ui/Titelleiste.tsx';
import { FLAECHEN } from '../flaechen.ts';
import { useEditor } from '../store/useEditor.ts';
import styles from './App.module.css';
import { Bereichsleiste } from './Bereichsleiste.tsx';
import { Statusleiste } from './Statusleiste.tsx';
import { Topbar } from './Topbar.tsx';

/** The editor: title bar, work areas, the open one, and the status line. */
export function Editor({ fenster }: { fenster: Fenstersteuerung | null }) {
  const Flaeche = useEditor((stand) => FLAECHEN[stand.bereich] ?? FLAECHEN.schnitt);
  return (
    <>
      <Topbar fenster={fenster} />
      <Bereichsleiste />
      <main className={styles.editor}>
        <Suspense>{Flaeche && <Flaeche />}</Suspense>
      </main>
      <Statusleiste />
    </>
  );
}
