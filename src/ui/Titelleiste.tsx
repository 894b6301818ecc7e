import { Copy, Minus, Square, X } from 'lucide-react';
import type { ReactNode } from 'react';
import { Icon, type IconBild } from './Icon.tsx';
import { klassen } from './klassen.ts';
import styles from './Titelleiste.module.css';
import { tastengruppe } from './tabhalt.ts';

/** What the three window buttons do. */
export interface Fenstersteuerung {
  maximiert: boolean;
  minimieren: () => void;
  /** Fills the screen, or takes the size from before. */
  maximieren: () => void;
  schliessen: () => void;
}

interface TitelleisteProps {
  links?: ReactNode;
  /** Keeps the middle of the window as long as both sides leave the room. */
  mitte?: ReactNode;
  rechts?: ReactNode;
  /** Null where the system draws the frame and its buttons. */
  fenster: Fenstersteuerung | null;
}

/** Top edge of a window. By its free places the user moves the window. */
export function Titelleiste({ links, mitte, rechts, fenster }: TitelleisteProps) {
  return (
    <header className={styles.leiste} data-fensterzug>
      <div className={styles.links} {...tastengruppe('Menü')}>
        {links}
      </div>
      <div className={styles.mitte}>{mitte}</div>
      <div className={styles.rechts} {...tastengruppe('Projekt und Fenster')}>
        {rechts}
        {fenster && <Fensterknoepfe {...fenster} />}
      </div>
    </header>
  );
}

function Fensterknoepfe({ maximiert, minimieren, maximieren, schliessen }: Fenstersteuerung) {
  return (
    <div className={styles.knoepfe}>
      <Fensterknopf bild={Minus} name="Minimieren" onClick={minimieren} />
      <Fensterknopf
        bild={maximiert ? Copy : Square}
        name={maximiert ? 'Verkleinern' : 'Maximieren'}
        onClick={maximieren}
      />
      <Fensterknopf bild={X} name="Schließen" onClick={schliessen} className={styles.schliessen} />
    </div>
  );
}

interface FensterknopfProps {
  bild: IconBild;
  name: string;
  onClick: () => void;
  className?: string;
}

function Fensterknopf({ bild, name, onClick, className }: FensterknopfProps) {
  return (
    <button
      type="button"
      className={klassen(styles.fensterknopf, className)}
      aria-label={name}
      data-tipp={name}
      data-fensterknopf
      onClick={onClick}
    >
      <Icon bild={bild} groesse={bild === Square || bild === Copy ? 14 : 16} />
    </button>
  );
}
