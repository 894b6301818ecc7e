import { useState } from 'react';
import { panelHoehe } from '../../lib/zeitachse/masse.ts';
import { Panel } from '../../ui/Panel.tsx';
import { achsenfeld, beideZu } from '../ansicht/spalten.ts';
import { panelWert } from '../store/panelmasse.ts';
import { useEditor } from '../store/useEditor.ts';
import type { DateienAblegen } from './ablage/ziehziel.ts';
import { AchsenKontext, neueAchse } from './achse.ts';
import { Kopfleiste } from './leiste/Kopfleiste.tsx';
import { Rumpf } from './Rumpf.tsx';
import { Spurlisten } from './Spurlisten.tsx';
import styles from './Zeitachse.module.css';

interface ZeitachseProps {
  /** Opens the auto-cut; without it there is no button for it. */
  onAuto?: () => void;
  /** Takes files from the file manager; without it they can't be dropped here. */
  onDateien?: DateienAblegen;
}

/**
 * The timeline: its tools above, its tracks below. An upright picture needs height more than width, and so does the
 * large monitor.
 */
export function Zeitachse({ onAuto, onDateien }: ZeitachseProps) {
  const [achse] = useState(neueAchse);
  const gross = useEditor(beideZu);
  const hochkant = useEditor(({ project: { settings } }) => settings.height > settings.width);
  const gezogen = useEditor(({ panel, bereich }) => panelWert(panel, achsenfeld(gross), bereich));
  const passend = useEditor(({ project }) => panelHoehe(project));
  const hoehe =
    typeof gezogen === 'number'
      ? `${gezogen}px`
      : `min(${passend}px, ${gross ? 22 : hochkant ? 32 : 36}vh, 100vh - 360px)`;
  return (
    <AchsenKontext value={achse}>
      <Panel className={styles.achse} style={{ '--achsenhoehe': hoehe }} aria-label="Zeitachse">
        <Kopfleiste onAuto={onAuto} />
        <Spurlisten />
        <Rumpf onDateien={onDateien} />
      </Panel>
    </AchsenKontext>
  );
}
