/*
 * Places the mark of a transition by handing its times to the stylesheet as custom properties.
 * From 4 to 5 seconds, the seam is 5 and the length 1.
 */
import { memo } from 'react';
import type { GeltenderUebergang } from '../../../lib/bild/uebergang.ts';
import { klassen } from '../../../ui/klassen.ts';
import { useEditor } from '../../store/useEditor.ts';
import styles from './Uebergangsmarke.module.css';

/** A transition on the seam of its two clips. */
export const Uebergangsmarke = memo(function Uebergangsmarke({
  geltend: { uebergang, von, bis },
}: {
  geltend: GeltenderUebergang;
}) {
  const { id } = uebergang;
  // Selecting a yes or no lets a changed selection redraw only the marks whose answer changes.
  const gewaehlt = useEditor((stand) => stand.selectedTransitionId === id);
  return (
    <div
      className={klassen(styles.marke, gewaehlt && styles.gewaehlt)}
      style={{ '--naht': bis, '--dauer': bis - von }}
      data-tipp="Übergang — anklicken zum Ändern"
      data-uebergang={id}
    >
      <svg viewBox="0 0 12 12" aria-hidden>
        <path d="M1.5 2.5v7l9-7v7z" />
      </svg>
    </div>
  );
});
