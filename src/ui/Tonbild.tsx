import { klassen } from './klassen.ts';
import styles from './Tonbild.module.css';

interface TonbildProps {
  /** Heights of the bars in percent. */
  balken: readonly number[];
  className?: string;
}

/** A waveform over the whole place. One shape instead of an element for each bar: a project can have hundreds. */
export function Tonbild({ balken, className }: TonbildProps) {
  const linien = balken.map((hoehe, i) => `M${i + 0.5} ${50 - hoehe / 2}v${hoehe}`);
  return (
    <svg
      className={klassen(styles.balken, className)}
      viewBox={`0 0 ${balken.length} 100`}
      preserveAspectRatio="none"
      aria-hidden
    >
      <path d={linien.join('')} vectorEffect="non-scaling-stroke" />
    </svg>
  );
}
