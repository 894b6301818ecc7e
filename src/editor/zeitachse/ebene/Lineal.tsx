/*
 * Draws time labels and markers for the stretch of time that the lanes are drawn for, not for the
 * whole timeline. The view supplies that stretch and tells when it changes; zoom and frame rate
 * set the step between labels.
 */
import { memo, useSyncExternalStore } from 'react';
import type { Marker } from '../../../lib/projekt/typen.ts';
import { linealZeiten, rasterSchritt } from '../../../lib/zeitachse/lineal.ts';
import { zeitcodeText } from '../../../lib/zeitachse/zeitcode.ts';
import { useAchse, useZoom } from '../achse.ts';
import { abspielkopfZiehen } from '../gesten/abspielkopf.ts';
import { Abspielgriff } from './Abspielkopf.tsx';
import styles from './Lineal.module.css';

interface LinealProps {
  fps: number;
  /**
   * The memo compares by reference, so a new array with equal markers still renders the ruler
   * again.
   */
  marker: readonly Marker[];
}

/** The times above the lanes, with the markers. A press takes the playhead there. */
export const Lineal = memo(function Lineal({ fps, marker }: LinealProps) {
  const achse = useAchse();
  const zoom = useZoom();
  // The view hands out the same record until it replaces it, as this hook requires; a fresh object
  // on each read would render without end.
  const { von, bis } = useSyncExternalStore(achse.blick.abonnieren, achse.blick.lesen);
  const schritt = rasterSchritt(zoom, fps);
  return (
    <div
      className={styles.lineal}
      data-lineal
      onPointerDown={(ereignis) => {
        // A press on the grip stops there and does not start a second drag here.
        if (ereignis.button === 0) abspielkopfZiehen(achse, ereignis, ereignis.currentTarget);
      }}
    >
      {linealZeiten(von, bis, schritt).map((zeit) => (
        <span key={zeit} className={styles.strich} style={{ left: zeit * zoom, width: schritt * zoom }}>
          {zeitcodeText(zeit, fps)}
        </span>
      ))}
      {marker
        .filter(({ time }) => time >= von && time <= bis)
        .map(({ id, time, color, label }) => (
          <span
            key={id}
            className={styles.marker}
            data-marker={id}
            data-tipp={`${label} – mit der rechten Maustaste entfernen`}
            style={{ left: time * zoom, background: color }}
          />
        ))}
      <Abspielgriff />
    </div>
  );
});
