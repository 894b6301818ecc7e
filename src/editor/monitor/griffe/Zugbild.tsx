import type { Pixelmass } from '../../../lib/bild/zelle.ts';
import type { Rechteck } from '../../../lib/projekt/typen.ts';
import type { Sichtfeld } from './sichtfeld.ts';
import styles from './Zugbild.module.css';
import type { Zuganzeige } from './zuege.ts';

interface ZugbildProps {
  /** Null while no hand drags anything. */
  anzeige: Zuganzeige | null;
  /** The clip's own cell, if it has one. */
  zelle: Rechteck | undefined;
  rahmen: Pixelmass;
  feld: Sichtfeld;
}

/** What helps the eye while the hand moves a picture: its measure, the guides that hold it, and its cell. */
export function Zugbild({ anzeige, zelle, rahmen, feld: { k, sicht } }: ZugbildProps) {
  const { x = null, y = null } = anzeige?.linien ?? {};
  const [b, h] = [rahmen.b * k, rahmen.h * k];
  return (
    <>
      <svg className={styles.linien} aria-hidden>
        {zelle && (
          <rect
            className={styles.zelle}
            x={zelle.x * k}
            y={zelle.y * k}
            width={zelle.b * k}
            height={zelle.h * k}
          />
        )}
        {x !== null && <line x1={x * b} x2={x * b} y1={0} y2={h} />}
        {y !== null && <line x1={0} x2={b} y1={y * h} y2={y * h} />}
      </svg>
      {anzeige?.text && (
        <p className={styles.mass} style={{ left: sicht.x + sicht.b / 2, top: sicht.y, maxWidth: sicht.b }}>
          {anzeige.text}
        </p>
      )}
    </>
  );
}
