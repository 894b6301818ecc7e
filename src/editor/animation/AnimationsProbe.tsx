import { Ban } from 'lucide-react';
import { useEffect, useRef } from 'react';
import { KEINE_ANIMATION } from '../../lib/animation/standard.ts';
import type { Animationszeile } from '../../lib/animation/tabelle.ts';
import { Icon } from '../../ui/Icon.tsx';
import { useEditor } from '../store/useEditor.ts';
import styles from './AnimationsProbe.module.css';
import { probenlauf } from './probe.ts';

/** The little picture of a tile, which moves as the animation would move a clip. */
export function AnimationsProbe({ zeile }: { zeile: Animationszeile }) {
  const bild = useRef<HTMLSpanElement>(null);
  // While the film plays, the tiles leave the graphics card to it.
  const filmLaeuft = useEditor((stand) => stand.playing);

  useEffect(() => {
    const lauf = probenlauf(zeile);
    const ruhig = matchMedia('(prefers-reduced-motion: reduce)').matches;
    if (!lauf || ruhig || filmLaeuft) return;
    const animation = bild.current?.animate(lauf.bilder, lauf.takt);
    return () => animation?.cancel();
  }, [zeile, filmLaeuft]);

  return (
    <span className={styles.buehne}>
      {zeile.id === KEINE_ANIMATION ? <Icon bild={Ban} /> : <span ref={bild} className={styles.bild} />}
    </span>
  );
}
