import { AudioLines, Film } from 'lucide-react';
import { type ReactNode, useState } from 'react';
import { Icon } from '../../ui/Icon.tsx';
import styles from './Filmkarte.module.css';

/** Width of the picture in pixels: sharp also on dense screens. */
const BILDBREITE = 480;

interface FilmkarteProps {
  datei: string;
  /** Width through height of the film; null when it has no picture. */
  form: number | null;
  children: ReactNode;
}

/** The film that is being made: what the monitor shows, in the shape that it gets, and its name. */
export function Filmkarte({ datei, form, children }: FilmkarteProps) {
  const [bild] = useState(() => window.__velmoFrame?.(BILDBREITE) ?? null);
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
      <div className={styles.worte}>
        <strong>{datei}</strong>
        {children}
      </div>
    </section>
  );
}
