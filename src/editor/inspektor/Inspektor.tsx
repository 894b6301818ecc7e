import { eingefasst } from '../../lib/clip/eingefasst.ts';
import { clipMitId } from '../../lib/clip/finden.ts';
import { Klappenstand } from '../../ui/Klappe.tsx';
import { PanelKopfzeile } from '../../ui/Panel.tsx';
import { useEditor } from '../store/useEditor.ts';
import { Clipansicht } from './Clipansicht.tsx';
import styles from './Inspektor.module.css';
import { Projektansicht } from './Projektansicht.tsx';
import type { Reitervorgabe } from './reiter.ts';
import { Uebergangsansicht } from './Uebergangsansicht.tsx';

/** Lasts as long as the window: sections stay as they were left, whatever was selected in between. */
const KLAPPEN = new Map<string, boolean>();

/** Shows and changes whatever is selected: a transition, one clip, or else the project. */
export function Inspektor({ vorgabe }: { vorgabe?: Reitervorgabe }) {
  const uebergang = useEditor(({ project, selectedTransitionId }) =>
    selectedTransitionId ? project.transitions.find(({ id }) => id === selectedTransitionId) : undefined,
  );
  const gewaehlter = useEditor(({ project, selectedClipIds: [id, ...weitere] }) =>
    id && !weitere.length ? clipMitId(project.clips, id) : undefined,
  );
  const clip = gewaehlter && eingefasst(gewaehlter);
  return (
    <Klappenstand value={KLAPPEN}>
      <div className={styles.inspektor}>
        <PanelKopfzeile titel="Smarter Inspektor" />
        {uebergang ? (
          <Uebergangsansicht uebergang={uebergang} />
        ) : clip ? (
          <Clipansicht clip={clip} vorgabe={vorgabe} />
        ) : (
          <Projektansicht />
        )}
      </div>
    </Klappenstand>
  );
}
