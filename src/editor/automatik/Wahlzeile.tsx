/*
 * Lays out one setting per row, its name and hint beside either a switch or a slider. Neither row
 * stores the value: it comes in through the props and goes out through `setze`, so a control moves
 * only when the owner passes the new value back.
 */
import { type ReactNode, useId } from 'react';
import { klassen } from '../../ui/klassen.ts';
import { Schalter } from '../../ui/Schalter.tsx';
import { Schieberegler } from '../../ui/Schieberegler.tsx';
import styles from './Wahlzeile.module.css';

interface WahlzeileProps {
  name: string;
  /** What it does, in a sentence. */
  hinweis: ReactNode;
}

/** Something that a tool does or leaves. */
export function Schalterzeile({
  name,
  hinweis,
  an,
  setze,
}: WahlzeileProps & { an: boolean; setze: (an: boolean) => void }) {
  // The name is a plain paragraph here and not a label, so the switch gets it as well.
  return (
    <div className={styles.zeile}>
      <div className={styles.worte}>
        <p className={styles.name}>{name}</p>
        <p className={styles.hinweis}>{hinweis}</p>
      </div>
      <Schalter an={an} setze={setze} name={name} />
    </div>
  );
}

interface ReglerProps extends WahlzeileProps {
  wert: number;
  /** Least, greatest, and the step between two. */
  bereich: readonly [min: number, max: number, schritt: number];
  /**
   * The value in words, formatted by the caller. It is shown beside the slider and also given to
   * screen readers in place of the bare number.
   */
  text: string;
  setze: (wert: number) => void;
  aus: boolean;
}

/** How it does that. */
export function Reglerwahl({ name, hinweis, wert, bereich, text, setze, aus }: ReglerProps) {
  // Ties the label, the slider and the output together; being unique for each row, it lets several
  // rows stand on one page.
  const id = useId();
  const [min, max, schritt] = bereich;
  return (
    <div className={klassen(styles.zeile, styles.unter, aus && styles.aus)}>
      <div className={styles.worte}>
        <label htmlFor={id} className={styles.name}>
          {name}
        </label>
        <p className={styles.hinweis}>{hinweis}</p>
      </div>
      <Schieberegler
        id={id}
        className={styles.regler}
        min={min}
        max={max}
        step={schritt}
        value={wert}
        aria-valuetext={text}
        disabled={aus}
        onChange={({ target }) => setze(Number(target.value))}
      />
      <output htmlFor={id} className={styles.wert}>
        {text}
      </output>
    </div>
  );
}
