import type { ComponentProps, ReactNode } from 'react';
import { Icon, type IconBild } from './Icon.tsx';
import styles from './Knopf.module.css';
import { klassen } from './klassen.ts';

/** "haupt" is the one main action of a view, "still" stands without a border in bars, "gefahr" destroys something. */
export type Knopfart = 'haupt' | 'normal' | 'still' | 'gefahr';

type ButtonProps = Omit<ComponentProps<'button'>, 'title'>;

export interface KnopfProps extends ButtonProps {
  art?: Knopfart;
  groesse?: 'klein' | 'mittel' | 'gross';
  icon?: IconBild;
  /** Icon behind the words, such as the arrow of a menu. */
  endIcon?: IconBild;
  tipp?: string;
  /** Shows the button as switched on. */
  aktiv?: boolean;
  children: ReactNode;
}

/** A button with words, and an icon where it helps to find it. */
export function Knopf({
  art = 'normal',
  groesse = 'mittel',
  icon,
  endIcon,
  tipp,
  aktiv,
  className,
  children,
  ...rest
}: KnopfProps) {
  return (
    <button
      type="button"
      className={klassen(styles.knopf, styles[art], styles[groesse], className)}
      data-tipp={tipp}
      aria-pressed={aktiv}
      {...rest}
    >
      {icon && <Icon bild={icon} />}
      <span className={styles.wort}>{children}</span>
      {endIcon && <Icon bild={endIcon} groesse={14} className={styles.endIcon} />}
    </button>
  );
}

export interface IconKnopfProps extends Omit<ButtonProps, 'children'> {
  icon: IconBild;
  /** Says what the button does, as its name and as its tooltip. */
  tipp: string;
  art?: 'normal' | 'still';
  groesse?: 'klein' | 'mittel' | 'gross';
  aktiv?: boolean;
  /** Fills the icon, for a thing that is set. */
  gefuellt?: boolean;
}

/** A square button that only shows an icon. */
export function IconKnopf({
  icon,
  tipp,
  art = 'still',
  groesse = 'mittel',
  aktiv,
  gefuellt,
  className,
  ...rest
}: IconKnopfProps) {
  return (
    <button
      type="button"
      className={klassen(
        styles.knopf,
        styles[art],
        styles[groesse],
        styles.quadrat,
        gefuellt && styles.gesetzt,
        className,
      )}
      data-tipp={tipp}
      aria-label={tipp}
      aria-pressed={aktiv}
      {...rest}
    >
      <Icon bild={icon} groesse={groesse === 'klein' ? 14 : 16} gefuellt={gefuellt} />
    </button>
  );
}
