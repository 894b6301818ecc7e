import type { KeyboardEvent } from 'react';
import { begrenzt } from '../lib/begrenzt.ts';
import styles from './Feld.module.css';
import { klassen } from './klassen.ts';
import { useEntwurf } from './useEntwurf.ts';
import type { Wertform } from './wertform.ts';

export interface WertfeldProps {
  wert: number;
  setze: (wert: number) => void;
  form: Wertform;
  /** Names the field where no label stands beside it. */
  name?: string;
  min?: number;
  max?: number;
  /** What the arrow up and down keys add; ten times as much with Shift. */
  schritt?: number;
  /** Stands behind the text and never needs to be typed. */
  einheit?: string;
  /** What a text without a value counts as; the value stays as it is when missing. */
  sonst?: number;
  /** What a double click does in place of choosing a word. */
  zuruecksetzen?: () => void;
  aus?: boolean;
  tipp?: string;
  id?: string;
  className?: string;
}

/** Digits that a value keeps; what lies behind them comes from reckoning with fractions. */
const STELLEN = 6;

/**
 * A value in its own words. The typed text stands untouched until Enter or leaving, and only then counts and keeps to
 * the limits.
 */
export function Wertfeld({
  wert,
  setze,
  form,
  name,
  min = -Infinity,
  max = Infinity,
  schritt = 1,
  einheit,
  sonst,
  zuruecksetzen,
  aus,
  tipp,
  id,
  className,
}: WertfeldProps) {
  const gezeigt = form.text(wert);
  const setzeGueltig = (zahl: number) => {
    const gueltig = Number(begrenzt(zahl, min, max).toFixed(STELLEN));
    if (gueltig !== wert) setze(gueltig);
  };
  // Where no thousand fits, the point in "1.125" is a decimal one.
  const ohneTausender = (form.lesen('1000') ?? 0) > max;
  const lesen = (text: string) =>
    form.lesen(ohneTausender && !text.includes(',') ? text.replace('.', ',') : text);
  const { entwurf, verwerfen, feld } = useEntwurf(gezeigt, (text) => {
    // The shown text is rounded: typed anew, it leaves the value as it is.
    const neu = text === gezeigt ? undefined : (lesen(text) ?? sonst);
    if (neu !== undefined) setzeGueltig(neu);
  });

  function taste(ereignis: KeyboardEvent<HTMLInputElement>) {
    const richtung = { ArrowUp: 1, ArrowDown: -1 }[ereignis.key];
    if (!richtung) return feld.onKeyDown(ereignis);
    ereignis.preventDefault();
    const jetzt = (entwurf !== null ? lesen(entwurf) : null) ?? wert;
    verwerfen();
    setzeGueltig(jetzt + richtung * schritt * (ereignis.shiftKey ? 10 : 1));
  }

  return (
    <span className={klassen(styles.rahmen, styles.zahl, className)} data-tipp={tipp}>
      <input
        type="text"
        inputMode="decimal"
        autoComplete="off"
        id={id}
        className={styles.eingabe}
        aria-label={name}
        disabled={aus}
        {...feld}
        onFocus={(ereignis) => ereignis.currentTarget.select()}
        onKeyDown={taste}
        onDoubleClick={
          zuruecksetzen &&
          ((ereignis) => {
            verwerfen();
            ereignis.currentTarget.blur();
            zuruecksetzen();
          })
        }
      />
      {einheit && (
        <span className={klassen(styles.einheit, einheit !== '°' && styles.abstand)}>{einheit}</span>
      )}
    </span>
  );
}
