import { useLayoutEffect, useRef } from 'react';
import { editorStore } from '../store/store.ts';
import { zaehlGraphKopf } from '../wiedergabe/messung.ts';
import styles from './Abspielstrich.module.css';
import { KURVEN_RAND, type Kurvenflaeche, plotMass, xBei } from './geometrie/flaeche.ts';

/** Seconds by which the playhead may stand beside the clip and still show. */
const RANDTOLERANZ = 0.001;
/** A shorter way in pixels can't be seen. */
const KLEINSTER_WEG = 0.5;

/** The playhead over the curves. It follows the store by itself, so that a playing film draws no curve anew. */
export function Abspielstrich({ clipStart, flaeche }: { clipStart: number; flaeche: Kurvenflaeche }) {
  const strich = useRef<HTMLDivElement>(null);

  useLayoutEffect(() => {
    let zuletzt = Number.NaN;
    const stellen = ({ playhead }: { playhead: number }) => {
      const element = strich.current;
      const zeit = playhead - clipStart;
      const x = xBei(flaeche, zeit);
      if (!element || Math.abs(x - zuletzt) < KLEINSTER_WEG) return;
      zuletzt = x;
      zaehlGraphKopf();
      element.hidden = zeit < -RANDTOLERANZ || zeit > flaeche.dauer + RANDTOLERANZ;
      element.style.transform = `translateX(${x}px)`;
    };
    stellen(editorStore.getState());
    return editorStore.subscribe(stellen);
  }, [clipStart, flaeche]);

  return (
    <div
      ref={strich}
      className={styles.strich}
      style={{ top: KURVEN_RAND.oben, height: plotMass(flaeche).hoehe }}
    />
  );
}
