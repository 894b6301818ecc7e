import { Check } from 'lucide-react';
import type { ComponentProps, ReactNode } from 'react';
import styles from './Bildkachel.module.css';
import { Icon, type IconBild } from './Icon.tsx';
import { klassen } from './klassen.ts';
import { tastengruppe } from './tabhalt.ts';

export interface BildkachelProps extends Omit<ComponentProps<'button'>, 'title' | 'name'> {
  name: string;
  tipp: string;
  /** Marks the tile as chosen. */
  aktiv?: boolean;
  /** A small button on the picture that does something with the tile at once. */
  knopf?: { icon: IconBild; tipp: string; tun: () => void } | undefined;
  /** Stands beside the name. */
  marke?: ReactNode;
  /** The picture. */
  children: ReactNode;
}

/** Something ready-made with its picture, to click or to drag. */
export function Bildkachel({
  name,
  tipp,
  aktiv,
  knopf,
  marke,
  className,
  children,
  ...rest
}: BildkachelProps) {
  return (
    <div className={klassen(styles.kachel, className)}>
      <button type="button" className={styles.flaeche} aria-pressed={aktiv} data-tipp={tipp} {...rest}>
        <span className={styles.bild} aria-hidden>
          {children}
        </span>
        <span className={styles.fuss}>
          {/* File names break at their underscores. */}
          <span className={styles.name}>{name.replaceAll('_', '_\u200b')}</span>
          {marke}
        </span>
      </button>
      {aktiv && (
        <span className={styles.haken}>
          <Icon bild={Check} groesse={14} />
        </span>
      )}
      {knopf && (
        <button
          type="button"
          className={styles.knopf}
          data-tipp={knopf.tipp}
          aria-label={`${name}: ${knopf.tipp}`}
          onClick={knopf.tun}
        >
          <Icon bild={knopf.icon} groesse={14} />
        </button>
      )}
    </div>
  );
}

interface KachelrasterProps {
  /** What there is to choose from. */
  name: string;
  /** Least width of a tile in pixels. */
  ab?: number;
  children: ReactNode;
}

/** As many tiles side by side as fit. */
export function Kachelraster({ name, ab = 88, children }: KachelrasterProps) {
  return (
    <div
      className={styles.raster}
      {...tastengruppe(name)}
      style={{ gridTemplateColumns: `repeat(auto-fill, minmax(${ab}px, 1fr))` }}
    >
      {children}
    </div>
  );
}
