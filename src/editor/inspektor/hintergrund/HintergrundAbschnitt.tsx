/*
 * Gathers both ways of removing a background in one flap. A short summary names those that are on,
 * and the flap starts open exactly when there is such a summary.
 */
import { VERFAHREN } from '../../../lib/freistellen/verfahren.ts';
import type { Clip } from '../../../lib/projekt/typen.ts';
import { Klappe } from '../../../ui/Klappe.tsx';
import { Freistellen } from './Freistellen.tsx';
import { freistellwerte } from './freistellungslauf.ts';
import { Greenscreen } from './Greenscreen.tsx';
import styles from './Hintergrund.module.css';

function kurztext(clip: Clip): string | undefined {
  const { an, verfahren } = freistellwerte(clip);
  const gesetzt = [
    an && VERFAHREN.find(({ id }) => id === verfahren)?.kurz,
    clip.chroma?.an && 'Greenscreen an',
  ];
  // Ways that are off leave false or undefined and drop out. If none is left, the empty join
  // becomes undefined, which is what the start condition tests for.
  return gesetzt.filter(Boolean).join(' · ') || undefined;
}

/** All that takes a clip's background away. */
export function HintergrundAbschnitt({ clip }: { clip: Clip }) {
  const kurz = kurztext(clip);
  return (
    <Klappe titel="Hintergrund" kurz={kurz} start={kurz !== undefined}>
      <Freistellen clip={clip} />
      <div className={styles.tuch}>
        <Greenscreen clip={clip} />
      </div>
    </Klappe>
  );
}
