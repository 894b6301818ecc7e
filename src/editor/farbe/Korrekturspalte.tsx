/*
 * Shows the colour controls in one of two forms, chosen by `farbAnsicht` in the editor store: the
 * full inspector for 'profi', otherwise a short panel fed by `useFarbziel`, with an empty state
 * when there is no target.
 */
import { Leerzustand } from '../../ui/Leerzustand.tsx';
import { PanelKopfzeile } from '../../ui/Panel.tsx';
import { useEditor } from '../store/useEditor.ts';
import { FarbeEinfach } from './einfach/FarbeEinfach.tsx';
import styles from './Farbe.module.css';
import { FarbInspektor } from './profi/FarbInspektor.tsx';
import { useFarbziel } from './useFarbziel.ts';

/** The controls of the graded clip: a few for everybody, or all of them. */
export function Korrekturspalte() {
  // Read even for 'profi', because hooks must run in the same order on each render.
  const blick = useFarbziel();
  const profi = useEditor((stand) => stand.farbAnsicht === 'profi');
  if (profi) return <FarbInspektor />;
  return (
    <>
      <PanelKopfzeile titel="Farbe" />
      <div className={styles.inhalt}>
        {blick ? (
          <FarbeEinfach {...blick} />
        ) : (
          <Leerzustand titel="Nichts ausgewählt" text="Die Regler gelten für genau einen Clip." />
        )}
      </div>
    </>
  );
}
