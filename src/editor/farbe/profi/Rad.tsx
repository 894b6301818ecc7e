import { type KeyboardEvent, type PointerEvent, type ReactNode, useLayoutEffect, useRef } from 'react';
import type { Farbrad } from '../../../lib/farbe/gradewerte.ts';
import { kanaeleZuPuck, puckZuKanaelen } from '../../../lib/farbe/rad.ts';
import { Schieberegler } from '../../../ui/Schieberegler.tsx';
import styles from './Rad.module.css';
import { radBild } from './radbild.ts';
import { FEIN, wertZiehen } from './wertziehen.ts';

/** One press of an arrow key. */
const TASTENSCHRITT = 0.02;

interface RadProps {
  name: string;
  rad: Farbrad;
  /** Amount that a channel gets at the rim. */
  reichweite: number;
  /** Range of the slider below, to both sides. */
  bereich: number;
  schritt: number;
  setze: (rad: Farbrad) => void;
  tipp: string;
  klein?: boolean;
  /** What the wheel gives, in numbers. */
  children: ReactNode;
}

/** A point held inside the wheel. */
function imRad(x: number, y: number): [number, number] {
  const weite = Math.max(1, Math.hypot(x, y));
  return [x / weite, y / weite];
}

/** A colour wheel: the puck gives a colour, the slider below it brightness. */
export function Rad({ name, rad, reichweite, bereich, schritt, setze, tipp, klein, children }: RadProps) {
  const puck = kanaeleZuPuck(rad.r, rad.g, rad.b, reichweite);
  const aktiv = Math.hypot(puck.x, puck.y) > 0.01 || Math.abs(rad.m) > 0.001;
  const setzePuck = (x: number, y: number) =>
    setze({ ...puckZuKanaelen(...imRad(x, y), reichweite), m: rad.m });

  /** The puck moves as far as the hand, from wherever it was taken. */
  function ziehen(druck: PointerEvent<HTMLElement>) {
    const { width, height } = druck.currentTarget.getBoundingClientRect();
    let [x, y] = [puck.x, puck.y];
    let zuletzt: { clientX: number; clientY: number } = druck;
    wertZiehen(druck, (zeiger) => {
      const kraft = zeiger.shiftKey ? FEIN : 1;
      x += ((zeiger.clientX - zuletzt.clientX) / (width / 2)) * kraft;
      y -= ((zeiger.clientY - zuletzt.clientY) / (height / 2)) * kraft;
      zuletzt = zeiger;
      setzePuck(x, y);
    });
  }

  function taste(druck: KeyboardEvent) {
    const weg = { ArrowLeft: [-1, 0], ArrowRight: [1, 0], ArrowUp: [0, 1], ArrowDown: [0, -1] }[druck.key];
    if (!weg) return;
    druck.preventDefault();
    druck.stopPropagation();
    const weite = TASTENSCHRITT * (druck.shiftKey ? FEIN : 1);
    setzePuck(puck.x + weg[0]! * weite, puck.y + weg[1]! * weite);
  }

  return (
    <div className={styles.rad} data-aktiv={aktiv || undefined} data-klein={klein || undefined}>
      <span className={styles.name}>{name}</span>
      {/* biome-ignore lint/a11y/useSemanticElements: no control of the page moves in two directions */}
      <div
        role="group"
        className={styles.flaeche}
        // biome-ignore lint/a11y/noNoninteractiveTabindex: the arrow keys move the puck
        tabIndex={0}
        aria-label={`Farbrad ${name}`}
        data-tipp={tipp}
        onPointerDown={ziehen}
        onKeyDown={taste}
        onDoubleClick={() => setze({ r: 0, g: 0, b: 0, m: rad.m })}
      >
        <Scheibe />
        <span className={styles.puck} style={{ left: `${50 + 46 * puck.x}%`, top: `${50 - 46 * puck.y}%` }} />
      </div>
      <Schieberegler
        aria-label={`${name} Helligkeit`}
        min={-bereich}
        max={bereich}
        step={schritt}
        value={rad.m}
        onChange={({ target }) => setze({ ...rad, m: Number(target.value) })}
        onDoubleClick={() => setze({ ...rad, m: 0 })}
      />
      <span className={styles.werte}>{children}</span>
    </div>
  );
}

/** The wheel itself, sharp at whatever size it has. */
function Scheibe() {
  const leinwand = useRef<HTMLCanvasElement>(null);
  useLayoutEffect(() => {
    const canvas = leinwand.current!;
    const zeichnen = () => {
      const groesse = Math.round(canvas.clientWidth * devicePixelRatio);
      if (!groesse || groesse === canvas.width) return;
      Object.assign(canvas, { width: groesse, height: groesse });
      canvas.getContext('2d')!.drawImage(radBild(groesse), 0, 0);
    };
    const beobachter = new ResizeObserver(zeichnen);
    beobachter.observe(canvas);
    return () => beobachter.disconnect();
  }, []);
  return <canvas ref={leinwand} width={0} height={0} />;
}
