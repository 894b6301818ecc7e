import { type ReactNode, type RefObject, useEffect, useRef } from 'react';
import styles from './Chipreihe.module.css';
import { klassen } from './klassen.ts';
import { tastengruppe } from './tabhalt.ts';

interface ChipreiheProps {
  name: string;
  /** The chosen chip; another one moves into sight. */
  aktiv: string | null;
  /** Takes more rows where the window has the room. */
  umbrechend?: boolean;
  children: ReactNode;
}

/** Chips in one row that moves sideways where it is too long. */
export function Chipreihe({ name, aktiv, umbrechend, children }: ChipreiheProps) {
  const reihe = useRef<HTMLDivElement>(null);
  // biome-ignore lint/correctness/useExhaustiveDependencies: the chip itself tells that it is chosen.
  useEffect(() => {
    zeigen(reihe.current?.querySelector('[aria-pressed=true]'));
  }, [aktiv]);
  useQuerrollen(reihe);
  return (
    <div
      ref={reihe}
      className={klassen(styles.reihe, umbrechend && styles.umbrechend)}
      {...tastengruppe(name)}
    >
      {children}
    </div>
  );
}

const zeigen = (chip: Element | null | undefined) =>
  chip?.scrollIntoView({ block: 'nearest', inline: 'nearest' });

/** An ordinary mouse wheel moves a row that only goes sideways, and a chip that gets the keys comes into sight. */
function useQuerrollen(reihe: RefObject<HTMLElement | null>): void {
  useEffect(() => {
    const element = reihe.current;
    const rollen = (rad: WheelEvent) => {
      if (!element || rad.deltaX || element.scrollWidth <= element.clientWidth) return;
      rad.preventDefault();
      element.scrollLeft += rad.deltaY;
    };
    // The browser leaves a chip where it is as soon as a part of it shows.
    const holen = () => zeigen(element?.querySelector(':focus-visible'));
    element?.addEventListener('wheel', rollen, { passive: false });
    element?.addEventListener('focusin', holen);
    return () => {
      element?.removeEventListener('wheel', rollen);
      element?.removeEventListener('focusin', holen);
    };
  }, [reihe]);
}
