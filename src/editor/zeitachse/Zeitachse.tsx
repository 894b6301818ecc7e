import { useState } from 'react';
import { panelHoehe } from '../../lib/zeitachse/masse.ts';
import { Panel } from '../../ui/Panel.tsx';
import { panelWert } from '../store/panelmasse.ts';
import { useEditor } from '../store/useEditor.ts';
import type { DateienAblegen } from './ablage/ziehziel.ts';
import { AchsenKontext, neueAchse } from './achse.ts';
import { Kopfleiste } from './leiste/Kopfleiste.tsx';
import { Rumpf } from './Rumpf.tsx';
import styles from './Zeitachse.module.css';

interface ZeitachseProps {
  /** Opens the auto-cut; without it there is no button for it. */
  onAuto?: () => void;
  /** Takes files from the file manager; without it they can't be dropped here. */
  onDateien?: DateienAblegen;
}

/** The timeline: its tools above, its tracks below. */
export function Zeitachse({ onAuto, onDateien }: ZeitachseProps) {
  const [achse] = useState(neueAchse);
  const gezogen = useEditor(({ panel, bereich }) => panelWert(panel, 'tl', bereich));
  const passend = useEditor(({ project }) => panelHoehe(project));
  const hoehe = typeof gezogen === 'number' ? gezogen : `min(${passend}px, 40vh)`;
  return (
    <AchsenKontext value={achse}>
      <Panel className={styles.achse} style={{ height: hoehe }} aria-label="Zeitachse">
        <Kopfleiste onAuto={onAuto} />
        <Rumpf onDateien={onDateien} />
      </Panel>
    </AchsenKontext>
  );
}
