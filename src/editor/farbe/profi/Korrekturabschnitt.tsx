import { RotateCcw } from 'lucide-react';
import type { ReactNode } from 'react';
import { IconKnopf } from '../../../ui/Knopf.tsx';
import styles from './Korrekturabschnitt.module.css';

interface AbschnittProps {
  titel: string;
  /** Brings back everything inside; null while nothing has changed. */
  zurueck?: (() => void) | null | undefined;
  /** What that button is called. */
  zurueckWort?: string;
  /** Controls at the right end of the head. */
  knoepfe?: ReactNode;
  children: ReactNode;
}

/** A titled part of a tab. */
export function Korrekturabschnitt({
  titel,
  zurueck,
  zurueckWort = 'Zurück',
  knoepfe,
  children,
}: AbschnittProps) {
  return (
    <section className={styles.abschnitt}>
      <header>
        <h3>{titel}</h3>
        {knoepfe}
        {zurueck !== undefined && (
          <IconKnopf
            icon={RotateCcw}
            groesse="klein"
            tipp={zurueckWort}
            disabled={!zurueck}
            onClick={() => zurueck?.()}
          />
        )}
      </header>
      {children}
    </section>
  );
}
