import type { ReactNode } from 'react';
import { Icon, type IconBild } from './Icon.tsx';
import styles from './Leerzustand.module.css';

interface LeerzustandProps {
  icon?: IconBild;
  titel: string;
  /** What to do next. */
  text?: string;
  /** The button that does it. */
  children?: ReactNode;
}

/** Stands where there is nothing yet, and says how something comes there. */
export function Leerzustand({ icon, titel, text, children }: LeerzustandProps) {
  return (
    <div className={styles.leer}>
      {icon && (
        <span className={styles.bild}>
          <Icon bild={icon} groesse={20} />
        </span>
      )}
      <p className={styles.titel}>{titel}</p>
      {text && <p className={styles.text}>{text}</p>}
      {children && <div className={styles.knoepfe}>{children}</div>}
    </div>
  );
}
