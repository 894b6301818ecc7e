import { type RefObject, useLayoutEffect, useRef } from 'react';
import { editorStore } from '../../store/store.ts';
import { useAchse, useZoom } from '../achse.ts';
import { abspielkopfZiehen } from '../gesten/abspielkopf.ts';
import styles from './Abspielkopf.module.css';

/** So near to the beginning the grip would vanish under the track heads. */
const HALBER_KNAUF = 6;

/** Keeps an element at the playhead without drawing anything anew, so that a playing film moves nothing else. */
function useAmAbspielkopf(): RefObject<HTMLDivElement | null> {
  const zoom = useZoom();
  const element = useRef<HTMLDivElement>(null);
  useLayoutEffect(() => {
    let zuletzt = -1;
    const stellen = ({ playhead }: { playhead: number }) => {
      if (playhead === zuletzt || !element.current) return;
      zuletzt = playhead;
      const x = Math.round(playhead * zoom);
      element.current.style.transform = `translateX(${x}px)`;
      element.current.toggleAttribute('data-anfang', x < HALBER_KNAUF);
    };
    stellen(editorStore.getState());
    return editorStore.subscribe(stellen);
  }, [zoom]);
  return element;
}

/** The playhead's line over all lanes. */
export function Abspielkopf() {
  return <div ref={useAmAbspielkopf()} className={styles.linie} />;
}

/** The playhead's grip in the ruler. */
export function Abspielgriff() {
  const achse = useAchse();
  return (
    <div ref={useAmAbspielkopf()} className={styles.griff}>
      <div
        className={styles.knauf}
        data-abspielkopf
        onPointerDown={(ereignis) => {
          if (ereignis.button !== 0) return;
          ereignis.stopPropagation();
          abspielkopfZiehen(achse, ereignis, ereignis.currentTarget);
        }}
      />
    </div>
  );
}
