import { ChevronRight } from 'lucide-react';
import { Activity, createContext, type ReactNode, useContext, useId, useState } from 'react';
import { Icon } from './Icon.tsx';
import styles from './Klappe.module.css';

interface KlappeProps {
  titel: string;
  /** What is set inside, shown while closed. */
  kurz?: string;
  /** Open at first. */
  start?: boolean;
  /** Controls at the right end of the head, such as "reset". */
  knoepfe?: ReactNode;
  children: ReactNode;
}

/** Which sections the user has opened and closed, by their titles. A panel gives one, so that they come back as they were. */
export const Klappenstand = createContext<Map<string, boolean> | null>(null);

/** A section that folds away. What is inside stays in place and keeps its state. */
export function Klappe({ titel, kurz, start = false, knoepfe, children }: KlappeProps) {
  const gemerkt = useContext(Klappenstand);
  const [offen, setOffen] = useState(gemerkt?.get(titel) ?? start);
  const id = useId();
  function umschalten() {
    gemerkt?.set(titel, !offen);
    setOffen(!offen);
  }
  return (
    <section className={styles.klappe} data-offen={offen}>
      <div className={styles.kopf}>
        <button
          type="button"
          className={styles.knopf}
          aria-expanded={offen}
          aria-controls={id}
          data-tipp={`${titel} ${offen ? 'zuklappen' : 'aufklappen'}`}
          onClick={umschalten}
        >
          <Icon bild={ChevronRight} groesse={14} className={styles.pfeil} />
          <span className={styles.titel}>{titel}</span>
          {!offen && kurz && <span className={styles.kurz}>{kurz}</span>}
        </button>
        {offen && knoepfe}
      </div>
      {/* Nobody waits for what is folded away: React draws it anew when there is time. */}
      <Activity mode={offen ? 'visible' : 'hidden'}>
        <div id={id} className={styles.inhalt}>
          {children}
        </div>
      </Activity>
    </section>
  );
}
