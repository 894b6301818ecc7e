import { TriangleAlert } from 'lucide-react';
import { Suspense } from 'react';
import { Knopf } from '../../ui/Knopf.tsx';
import { Leerzustand } from '../../ui/Leerzustand.tsx';
import type { Fenstersteuerung } from '../../ui/Titelleiste.tsx';
import { dialogZeigen } from '../dialoge.ts';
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
        <Auffang inhalt={bereich} ersatz={bereichsersatz}>
          <Suspense>
            <Flaeche />
          </Suspense>
        </Auffang>
      </main>
      <Statusleiste />
    </>
  );
}

/** What shows in the place of a work area that has failed: the project and the way out stay. */
const bereichsersatz = (nochmal: () => void) => (
  <Leerzustand
    icon={TriangleAlert}
    titel="Dieser Bereich ist hängen geblieben."
    text="Dein Projekt ist noch da und wird weiter gespeichert. Die anderen Bereiche oben funktionieren."
  >
    <Knopf art="haupt" onClick={nochmal}>
      Noch einmal versuchen
    </Knopf>
    <Knopf onClick={() => dialogZeigen('bericht')}>Bericht senden…</Knopf>
  </Leerzustand>
);
