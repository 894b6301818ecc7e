import { memo, useLayoutEffect, useRef } from 'react';
import styles from './Bahn.module.css';
import { bilderAbonnieren } from './bilder.ts';
import { type Bahninhalt, bahnMalen } from './malen.ts';
import { streifenAbonnieren } from './streifenspeicher.ts';

/** Pictures arrive in bursts; a lane waits this many milliseconds for more of them. */
const SAMMELN = 60;

/** The pictures and waveforms of a lane on one canvas, so that a thousand clips cost no more than a few. */
export const Bahnbild = memo(function Bahnbild({ clips, spur, hoehe, assets, ansicht }: Bahninhalt) {
  const leinwand = useRef<HTMLCanvasElement>(null);

  useLayoutEffect(() => {
    let uhr = 0;
    const malen = () => {
      uhr = 0;
      if (leinwand.current) bahnMalen(leinwand.current, { clips, spur, hoehe, assets, ansicht });
    };
    const baldMalen = () => {
      uhr ||= window.setTimeout(malen, SAMMELN);
    };
    malen();
    const abos = [bilderAbonnieren(baldMalen), streifenAbonnieren(baldMalen)];
    return () => {
      clearTimeout(uhr);
      for (const kuendigen of abos) kuendigen();
    };
  }, [clips, spur, hoehe, assets, ansicht]);

  return <canvas ref={leinwand} className={styles.bild} />;
});
