import { AudioLines, Film } from 'lucide-react';
import { type ReactNode, useEffect, useState } from 'react';
import { Icon } from '../../ui/Icon.tsx';
import { useEditor } from '../store/useEditor.ts';
import styles from './Filmkarte.module.css';

/** Width of the picture in pixels: sharp also on dense screens. */
const BILDBREITE = 480;
const ZEICHNEN_MS = 300;

const monitorbild = () => window.__velmoFrame?.(BILDBREITE) ?? null;

interface FilmkarteProps {
  /** Width through height of the film; null when it has no picture. */
  form: number | null;
  children: ReactNode;
}

/** The film that is being made: what the monitor shows, in the shape that it gets, and what there is to say. */
export function Filmkarte({ form, children }: FilmkarteProps) {
  const [bild, setBild] = useState(monitorbild);
  const { width, height } = useEditor(({ project }) => project.settings);
  // The monitor has to draw a frame of another shape first.
  // biome-ignore lint/correctness/useExhaustiveDependencies: they tell that there is a new one
  useEffect(() => {
    const warten = setTimeout(() => setBild(monitorbild()), ZEICHNEN_MS);
    return () => clearTimeout(warten);
  }, [width, height]);
  return (
    <section className={styles.karte}>
      <div className={styles.buehne}>
        <span
          className={styles.film}
          style={{ aspectRatio: form ?? 16 / 9 }}
          data-hoch={(form ?? 2) < 16 / 9}
        >
          {bild && form ? <img src={bild} alt="" /> : <Icon bild={form ? Film : AudioLines} groesse={24} />}
        </span>
      </div>
      <div className={styles.worte}>{children}</div>
    </section>
  );
}
