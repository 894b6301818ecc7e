import type { CSSProperties } from 'react';
import { KACHELBILD } from '../../../lib/effekte/filterschritte.ts';
import { effektSpiegel, schnellFarbFilter } from '../../../lib/effekte/looks.ts';
import { schichtwerte } from '../../../lib/effekte/schichtwerte.ts';
import type { Clip } from '../../../lib/projekt/typen.ts';
import styles from './Lookprobe.module.css';

interface LookprobeProps {
  /** What the tile gives a clip. */
  aussehen: Pick<Clip, 'farbe' | 'effekte'>;
  /** The monitor's picture; without one a small landscape stands in for it. */
  bild: string | null;
}

/** A picture as a clip looks with an effect or a filter, by the same rules as in the monitor. */
export function Lookprobe({ aussehen, bild }: LookprobeProps) {
  const { h, v } = effektSpiegel(aussehen.effekte);
  const schichten = Object.entries(schichtwerte(aussehen)).filter(([, deckkraft]) => deckkraft > 0);
  const foto: CSSProperties = {
    filter: schnellFarbFilter(aussehen, KACHELBILD),
    scale: `${h ? -1 : 1} ${v ? -1 : 1}`,
    ...(bild && { backgroundImage: `url(${bild})` }),
  };
  return (
    <span className={styles.probe}>
      <span className={styles.foto} style={foto} />
      {schichten.map(([art, deckkraft]) => (
        <span key={art} className={styles[art]} style={{ opacity: deckkraft }} />
      ))}
    </span>
  );
}
