import {
  type ChangeEvent,
  type ComponentProps,
  type CSSProperties,
  createContext,
  type FocusEvent,
  type KeyboardEvent,
  type PointerEvent,
  useContext,
  useEffect,
  useRef,
  useState,
} from 'react';
import { begrenzt } from '../lib/begrenzt.ts';
import { klassen } from './klassen.ts';
import styles from './Schieberegler.module.css';

/** Told when a slider starts (true) and stops (false) being dragged, so that the preview may draw coarsely. */
export const Reglerzug = createContext<(zieht: boolean) => void>(() => {});

/** What a slider reports: its position as text, as the range control underneath has it. */
export interface Reglerereignis {
  target: { value: string };
  currentTarget: { value: string };
}

export interface SchiebereglerProps extends Omit<ComponentProps<'input'>, 'value' | 'onChange' | 'type'> {
  value: number;
  onChange: (ereignis: Reglerereignis) => void;
  /** The value from which the track is lit, where the range holds it. */
  nullpunkt?: number | undefined;
}

/**
 * The slider of every panel. While the pointer holds it, it shows its own position and reports at most once per
 * frame, always the latest value; letting go reports what is still waiting at once.
 */
export function Schieberegler({
  value,
  onChange,
  nullpunkt = 0,
  onPointerDown,
  onPointerUp,
  onPointerCancel,
  onKeyUp,
  onBlur,
  className,
  title,
  style,
  ...rest
}: SchiebereglerProps) {
  const melden = useContext(Reglerzug);
  const [gezeigt, setGezeigt] = useState<number | null>(null);
  const zug = useRef<Zug | null>(null);

  function beginnen(ereignis: PointerEvent<HTMLInputElement>) {
    if (zug.current || ereignis.button !== 0) return;
    zug.current = { bild: 0, liefern: null, melden };
    melden(true);
  }

  function aendern(ereignis: ChangeEvent<HTMLInputElement>) {
    const text = String(Number(ereignis.target.value));
    const liefern = () => onChange({ target: { value: text }, currentTarget: { value: text } });
    const jetzt = zug.current;
    if (!jetzt) return liefern();
    setGezeigt(Number(text));
    jetzt.liefern = liefern;
    jetzt.bild ||= requestAnimationFrame(() => {
      jetzt.bild = 0;
      ausliefern(jetzt);
    });
  }

  function beenden() {
    const letzter = zug.current;
    if (!letzter) return;
    zug.current = null;
    cancelAnimationFrame(letzter.bild);
    ausliefern(letzter);
    setGezeigt(null);
    letzter.melden(false);
  }

  // A slider that vanishes or is switched off in mid-drag hears no pointer any more.
  useEffect(() => {
    if (rest.disabled) beenden();
  });
  useEffect(
    () => () => {
      const letzter = zug.current;
      if (!letzter) return;
      zug.current = null;
      cancelAnimationFrame(letzter.bild);
      letzter.melden(false);
    },
    [],
  );

  const wert = gezeigt ?? value;
  return (
    <input
      type="range"
      aria-label={title}
      data-tipp={title}
      {...rest}
      className={klassen(styles.regler, className)}
      style={{ ...fuellung(wert, nullpunkt, Number(rest.min ?? 0), Number(rest.max ?? 100)), ...style }}
      value={wert}
      onChange={aendern}
      onPointerDown={(ereignis) => {
        beginnen(ereignis);
        onPointerDown?.(ereignis);
      }}
      onPointerUp={(ereignis) => {
        beenden();
        onPointerUp?.(ereignis);
      }}
      onPointerCancel={(ereignis) => {
        beenden();
        onPointerCancel?.(ereignis);
      }}
      onKeyUp={(ereignis: KeyboardEvent<HTMLInputElement>) => {
        beenden();
        onKeyUp?.(ereignis);
      }}
      onBlur={(ereignis: FocusEvent<HTMLInputElement>) => {
        beenden();
        onBlur?.(ereignis);
      }}
    />
  );
}

interface Zug {
  /** The scheduled frame, 0 for none. */
  bild: number;
  /** The report that waits for it. */
  liefern: (() => void) | null;
  melden: (zieht: boolean) => void;
}

function ausliefern(zug: Zug) {
  const liefern = zug.liefern;
  zug.liefern = null;
  liefern?.();
}

/** The lit part of the track: from its neutral value where the range holds that, else from its start. */
function fuellung(wert: number, nullpunkt: number, min: number, max: number): CSSProperties {
  const anteil = (x: number) => (max > min ? begrenzt((x - min) / (max - min), 0, 1) : 0);
  const anfang = anteil(nullpunkt);
  return {
    '--von': Math.min(anfang, anteil(wert)),
    '--bis': Math.max(anfang, anteil(wert)),
  };
}
