import type { MouseEvent, PointerEvent, ReactNode } from 'react';
import { begrenzt } from '../../../lib/begrenzt.ts';
import type { Kurvenpunkt } from '../../../lib/farbe/gradewerte.ts';
import { punktEinfuegen, punktEntfernen, punktZiehen } from '../../../lib/farbe/kurvenzug.ts';
import { klassen } from '../../../ui/klassen.ts';
import styles from './Kurvenfeld.module.css';
import { FEIN, wertZiehen } from './wertziehen.ts';

/** Screen points within which a point is hit. */
const TREFFER = 12;
const PROBEN = 200;

interface KurvenfeldProps {
  name: string;
  punkte: readonly Kurvenpunkt[];
  kurve: (x: number) => number;
  setze: (punkte: Kurvenpunkt[]) => void;
  /** Both ends are the same place. */
  periodisch?: boolean;
  farbe: string;
  tipp?: string;
  className?: string | undefined;
  /** Shapes behind the curve, in shares of the field from its upper left corner. */
  children?: ReactNode;
}

const pfad = (kurve: (x: number) => number) =>
  `M${Array.from({ length: PROBEN + 1 }, (_, i) => `${i / PROBEN} ${(1 - kurve(i / PROBEN)).toFixed(4)}`).join('L')}`;

/** A curve whose points can be set, moved and taken away. */
export function Kurvenfeld({
  name,
  punkte,
  kurve,
  setze,
  periodisch,
  farbe,
  tipp,
  className,
  children,
}: KurvenfeldProps) {
  function getroffen({ clientX, clientY, currentTarget }: MouseEvent<HTMLElement>): number {
    const { left, top, width, height } = currentTarget.getBoundingClientRect();
    return punkte.findIndex(
      ([x, y]) =>
        Math.abs(left + x * width - clientX) <= TREFFER &&
        Math.abs(top + (1 - y) * height - clientY) <= TREFFER,
    );
  }

  /** A point moves as far as the hand, from wherever it was taken. */
  function ziehen(druck: PointerEvent<HTMLElement>) {
    const { left, width, height } = druck.currentTarget.getBoundingClientRect();
    let stelle = getroffen(druck);
    let liste = [...punkte];
    const neu = stelle < 0;
    if (neu) {
      const x = begrenzt((druck.clientX - left) / width, 0, 1);
      ({ punkte: liste, stelle } = punktEinfuegen(punkte, x, kurve));
    }
    let [x, y] = liste[stelle]!;
    let zuletzt: { clientX: number; clientY: number } = druck;
    wertZiehen(
      druck,
      (zeiger) => {
        const kraft = zeiger.shiftKey ? FEIN : 1;
        x += ((zeiger.clientX - zuletzt.clientX) / width) * kraft;
        y -= ((zeiger.clientY - zuletzt.clientY) / height) * kraft;
        zuletzt = zeiger;
        liste = punktZiehen(liste, stelle, [x, y], periodisch);
        setze(liste);
      },
      neu,
    );
  }

  return (
    // biome-ignore lint/a11y/useSemanticElements: no control of the page holds a curve
    <div
      role="group"
      aria-label={name}
      className={klassen(styles.feld, className)}
      style={{ color: farbe }}
      data-tipp={tipp}
      onPointerDown={ziehen}
      onDoubleClick={(klick) => {
        const stelle = getroffen(klick);
        if (stelle > 0 && stelle < punkte.length - 1) setze(punktEntfernen(punkte, stelle));
      }}
    >
      <svg viewBox="0 0 1 1" preserveAspectRatio="none">
        {children}
        <path className={styles.kurve} d={pfad(kurve)} />
      </svg>
      {punkte.map(([x, y], i) => (
        <span
          // biome-ignore lint/suspicious/noArrayIndexKey: points keep their order
          key={i}
          className={styles.punkt}
          style={{ left: `${100 * x}%`, top: `${100 * (1 - y)}%` }}
        />
      ))}
    </div>
  );
}
