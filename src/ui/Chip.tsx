import type { ComponentProps } from 'react';
import styles from './Chip.module.css';
import { Chipreihe } from './Chipreihe.tsx';
import { klassen } from './klassen.ts';

interface ChipProps extends Omit<ComponentProps<'button'>, 'title'> {
  aktiv?: boolean;
  /** How many things stand behind it. */
  anzahl?: number;
  tipp?: string;
}

/** A small round button that narrows a list down, such as a folder or a category. */
export function Chip({ aktiv = false, anzahl, tipp, className, children, ...rest }: ChipProps) {
  return (
    <button
      type="button"
      className={klassen(styles.chip, className)}
      aria-pressed={aktiv}
      data-tipp={tipp}
      {...rest}
    >
      <span className={styles.wort}>{children}</span>
      {anzahl !== undefined && <span className={styles.anzahl}>{anzahl}</span>}
    </button>
  );
}

interface KategorieLeisteProps<T extends string> {
  werte: readonly T[];
  aktiv: T | null;
  setze: (wert: T) => void;
  /** What a chip says, where that is not its value. */
  text?: ((wert: T) => string) | undefined;
}

/** One chip for each category, the chosen one marked. */
export function KategorieLeiste<T extends string>({
  werte,
  aktiv,
  setze,
  text = (wert) => wert,
}: KategorieLeisteProps<T>) {
  return (
    <Chipreihe name="Kategorien" aktiv={aktiv} umbrechend>
      {werte.map((wert) => (
        <Chip key={wert} aktiv={wert === aktiv} onClick={() => setze(wert)}>
          {text(wert)}
        </Chip>
      ))}
    </Chipreihe>
  );
}
