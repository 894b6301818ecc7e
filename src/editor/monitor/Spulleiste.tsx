import { type PointerEvent, useRef } from 'react';
import { begrenzt } from '../../lib/begrenzt.ts';
import { useMitlauf } from '../ansicht/useMitlauf.ts';
import { editorStore } from '../store/store.ts';
import { ziehenMelden } from '../wiedergabe/spulen.ts';
import { zeigerVerfolgen } from '../ziehen/zeiger.ts';
import styles from './Monitor.module.css';

/** An empty timeline still has a place to point at. */
const KUERZESTE = 0.01;

/** Shows how far the film is, and takes the playhead anywhere in it. */
export function Spulleiste() {
  const leiste = useRef<HTMLDivElement>(null);
  useMitlauf(({ playhead, duration }) => {
    const laenge = duration();
    leiste.current?.style.setProperty('--anteil', String(laenge > 0 ? Math.min(1, playhead / laenge) : 0));
  });
  return (
    <div className={styles.spulen} data-tipp="Ziehen zum Spulen" onPointerDown={spulen}>
      <div ref={leiste} className={styles.strecke} />
    </div>
  );
}

function spulen(druck: PointerEvent<HTMLElement>): void {
  if (druck.button !== 0) return;
  const strecke = druck.currentTarget.firstElementChild!.getBoundingClientRect();
  let zeit = 0;
  const stellen = ({ clientX }: { clientX: number }) => {
    const { duration, setPlayhead } = editorStore.getState();
    zeit = begrenzt((clientX - strecke.left) / strecke.width, 0, 1) * Math.max(KUERZESTE, duration());
    setPlayhead(zeit);
  };
  ziehenMelden(true);
  stellen(druck);
  zeigerVerfolgen(druck, stellen, () => {
    ziehenMelden(false);
    // The preview seeks exactly now that the hand has let go.
    editorStore.getState().setPlayhead(zeit);
  });
}
