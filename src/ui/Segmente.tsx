/*
 * Draws a controlled radio group as a row of labelled segments: the chosen value comes in from the
 * caller, and a pick only goes out through the setter, so the mark moves once the caller passes
 * the new value back.
 */
import { Radio } from '@base-ui/react/radio';
import { RadioGroup } from '@base-ui/react/radio-group';
import { Icon, type IconBild } from './Icon.tsx';
import { klassen } from './klassen.ts';
import styles from './Segmente.module.css';

interface SegmenteProps<T extends string> {
  /**
   * Each value must occur once, since it is also the React key.
   */
  werte: readonly { wert: T; text: string; icon?: IconBild; tipp?: string }[];
  wert: T;
  setze: (wert: T) => void;
  name: string;
  aus?: boolean;
  /** Takes the whole width. */
  breit?: boolean;
}

/** A switch between a few values that all stay in sight. */
export function Segmente<T extends string>({ werte, wert, setze, name, aus, breit }: SegmenteProps<T>) {
  // Counts from 0, so the second of three gives 1; an unlisted value gives -1, and the mark is
  // left out.
  const stelle = werte.findIndex((w) => w.wert === wert);
  return (
    <RadioGroup
      className={klassen(styles.segmente, breit && styles.breit)}
      style={{ '--stelle': stelle, '--anzahl': werte.length }}
      value={wert}
      onValueChange={(neu) => setze(neu as T)}
      disabled={aus}
      aria-label={name}
    >
      {stelle >= 0 && <span className={styles.marke} />}
      {werte.map(({ wert, text, icon, tipp }) => (
        <Radio.Root key={wert} value={wert} className={styles.segment} data-tipp={tipp}>
          {icon && <Icon bild={icon} />}
          {text}
        </Radio.Root>
      ))}
    </RadioGroup>
  );
}
