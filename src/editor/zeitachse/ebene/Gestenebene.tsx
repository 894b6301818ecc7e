/*
 * Shows up to three independent marks, each taken from its own field of the display state and left
 * out while that is empty. The rectangle is already in pixels, while the snap line is in seconds
 * and needs the zoom.
 */
import { createPortal } from 'react-dom';
import { useAnzeige, useZoom } from '../achse.ts';
import styles from './Gestenebene.module.css';

/** What a running gesture draws over the lanes: the snap line, the selection rectangle, its measure. */
export function Gestenebene() {
  const zoom = useZoom();
  // Compared with null below, because 0 is a valid snap at the very start.
  const rastlinie = useAnzeige((anzeige) => anzeige.rastlinie);
  const rahmen = useAnzeige((anzeige) => anzeige.rahmen);
  // Drawn into the body through a portal, outside the lanes' elements.
  const zugmass = useAnzeige((anzeige) => anzeige.zugmass);
  return (
    <>
      {rastlinie !== null && (
        <div className={styles.rastlinie} style={{ left: Math.round(rastlinie * zoom) }} />
      )}
      {rahmen && (
        <div
          className={styles.rahmen}
          style={{
            left: rahmen.links,
            top: rahmen.oben,
            width: rahmen.rechts - rahmen.links,
            height: rahmen.unten - rahmen.oben,
          }}
        />
      )}
      {zugmass &&
        createPortal(
          <output className={styles.zugmass} style={{ left: zugmass.x + 14, top: zugmass.y - 30 }}>
            {zugmass.text}
          </output>,
          document.body,
        )}
    </>
  );
}
