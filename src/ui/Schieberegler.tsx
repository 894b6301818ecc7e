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
import { klassen } from './klassen.ts';
import { inSchritten, istGestreckt, type Reglerbereich, reglerstelle, reglerwert } from './reglerweg.ts';
import styles from './Schieberegler.module.css';

/** Told when a slider starts (true) and stops (false) being dragged, so that the preview may draw coarsely. */
export const Reglerzug = createContext<(zieht: boolean) => void>(() => {});

/** What a slider reports: its position as text, as the range control underneath has it. */
export interface Reglerereignis {
  target: { value: string };
  currentTarget: { value: string };
}

export interface SchiebereglerProps
  extends Omit<ComponentProps<'input'>, 'value' | 'onChange' | 'type' | 'ref'> {
  value: number;
  onChange: (ereignis: Reglerereignis) => void;
  /** The value from which the track is lit. Inside the range it lies in the middle, so that changes are seen. */
  nullpunkt?: number | undefined;
}

const SCHIEBER = new WeakMap<Element, (schritte: number) => void>();

/** Moves a slider on the page by so many of its steps, as its arrow keys do. */
export const reglerSchieben = (regler: Element, schritte: number): void => SCHIEBER.get(regler)?.(schritte);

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
  onKeyDown,
  onKeyUp,
  onBlur,
  className,
  title,
  style,
  ...rest
}: SchiebereglerProps) {
  const melden = useContext(Reglerzug);
  const bereich = { min: Number(rest.min ?? 0), max: Number(rest.max ?? 100), neutral: nullpunkt };
  const schritt = Number(rest.step) || 1;
  const gestreckt = istGestreckt(bereich);
  const [gezeigt, setGezeigt] = useState<number | null>(null);
  const zug = useRef<Zug | null>(null);
  const element = useRef<HTMLInputElement>(null);

  function beginnen(ereignis: PointerEvent<HTMLInputElement>) {
    if (zug.current || ereignis.button !== 0) return;
    zug.current = { bild: 0, liefern: null, melden };
    melden(true);
  }

  function aendern(ereignis: ChangeEvent<HTMLInputElement>) {
    const stand = Number(ereignis.target.value);
    const text = String(gestreckt ? reglerwert(stand, bereich, schritt) : stand);
    const liefern = () => onChange(reglerereignis(text));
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

  const schieben = (schritte: number) =>
    onChange(reglerereignis(String(inSchritten(value + schritte * schritt, bereich, schritt))));
  useEffect(() => {
    if (element.current) SCHIEBER.set(element.current, schieben);
  });

  /** On a stretched track the browser's own steps would be of different sizes. */
  function taste(druck: KeyboardEvent<HTMLInputElement>) {
    const schritte = gestreckt && !druck.ctrlKey && !druck.metaKey && TASTENSCHRITTE[druck.key];
    if (!schritte) return;
    druck.preventDefault();
    schieben(schritte);
  }

  const wert = gezeigt ?? value;
  return (
    <input
      type="range"
      aria-label={title}
      data-tipp={title}
      {...(gestreckt && { 'aria-valuetext': String(wert) })}
      {...rest}
      ref={element}
      {...(gestreckt && { min: 0, max: 1, step: 'any' })}
      className={klassen(styles.regler, className)}
      style={{ ...fuellung(wert, bereich), ...style }}
      value={gestreckt ? reglerstelle(wert, bereich) : wert}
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
      onKeyDown={(ereignis: KeyboardEvent<HTMLInputElement>) => {
        taste(ereignis);
        onKeyDown?.(ereignis);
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

const TASTENSCHRITTE: Record<string, number> = {
  ArrowLeft: -1,
  ArrowDown: -1,
  ArrowRight: 1,
  ArrowUp: 1,
  PageDown: -10,
  PageUp: 10,
};

const reglerereignis = (value: string): Reglerereignis => ({ target: { value }, currentTarget: { value } });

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
function fuellung(wert: number, bereich: Reglerbereich): CSSProperties {
  const anfang = reglerstelle(bereich.neutral, bereich);
  const hier = reglerstelle(wert, bereich);
  return { '--von': Math.min(anfang, hier), '--bis': Math.max(anfang, hier) };
}
