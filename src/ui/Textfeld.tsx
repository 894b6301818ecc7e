import type { ComponentProps } from 'react';
import styles from './Feld.module.css';
import { Icon, type IconBild } from './Icon.tsx';
import { klassen } from './klassen.ts';
import { useEntwurf } from './useEntwurf.ts';

interface Textwert {
  wert: string;
  setze: (text: string) => void;
  /** Writes only on Enter or on leaving the field, for names and other things that others already use. */
  amEnde?: boolean;
  /** Names the field where no label stands beside it. */
  name?: string;
}

type Eingabe<E extends 'input' | 'textarea'> = Omit<
  ComponentProps<E>,
  'value' | 'onChange' | 'name' | 'onBlur'
>;

interface TextfeldProps extends Eingabe<'input'>, Textwert {
  icon?: IconBild;
  /** "suche" is the round field of a search, "still" looks like plain text until one comes near. */
  art?: 'normal' | 'suche' | 'still';
}

/** A line of text. */
export function Textfeld({
  wert,
  setze,
  amEnde,
  name,
  icon,
  art = 'normal',
  className,
  ...rest
}: TextfeldProps) {
  const entwurf = useEntwurf(wert, setze);
  return (
    <span className={klassen(styles.rahmen, art !== 'normal' && styles[art], className)}>
      {icon && <Icon bild={icon} className={styles.icon} />}
      <input
        type="text"
        dir="auto"
        className={styles.eingabe}
        aria-label={name}
        spellCheck={false}
        autoComplete="off"
        {...rest}
        {...(amEnde ? entwurf.feld : { value: wert, onChange: (e) => setze(e.target.value) })}
      />
    </span>
  );
}

/** Several lines of text. */
export function Textbereich({
  wert,
  setze,
  amEnde,
  name,
  className,
  ...rest
}: Eingabe<'textarea'> & Textwert) {
  const entwurf = useEntwurf(wert, setze);
  return (
    <textarea
      dir="auto"
      className={klassen(styles.rahmen, styles.bereich, className)}
      aria-label={name}
      rows={3}
      {...rest}
      {...(amEnde ? entwurf.feld : { value: wert, onChange: (e) => setze(e.target.value) })}
    />
  );
}
