import type { KeyboardEvent } from 'react';
import styles from './Feld.module.css';
import { klassen } from './klassen.ts';
import { useEntwurf } from './useEntwurf.ts';
import { zahlLesen, zahlText } from './zahl.ts';

interface ZahlenfeldProps {
  wert: number;
  setze: (wert: number) => void;
  /** Names the field where no label stands beside it. */
  name?: string;
  min?: number;
  max?: number;
  /** What the arrow up and down keys add; ten times as much with Shift. */
  schritt?: number;
  /** Decimals that are shown and kept. */
  stellen?: number;
  /** Stands behind the number and never needs to be typed. */
  einheit?: string;
  /** Shows a plus sign, for values around zero. */
  mitPlus?: boolean;
  aus?: boolean;
  tipp?: string;
  id?: string;
  className?: string;
}

/** A number. The typed text stands untouched until Enter or leaving, and only then counts and keeps to the limits. */
export function Zahlenfeld({
  wert,
  setze,
  name,
  min = -Infinity,
  max = Infinity,
  schritt = 1,
  stellen = 0,
  einheit,
  mitPlus,
  aus,
  tipp,
  id,
  className,
}: ZahlenfeldProps) {
  const setzeGueltig = (zahl: number) => {
    const gueltig = Number(Math.min(max, Math.max(min, zahl)).toFixed(stellen));
    if (gueltig !== wert) setze(gueltig);
  };
  const { entwurf, verwerfen, feld } = useEntwurf(zahlText(wert, stellen, mitPlus), (text) => {
    const zahl = zahlLesen(text);
    if (zahl !== null) setzeGueltig(zahl);
  });

  function taste(ereignis: KeyboardEvent<HTMLInputElement>) {
    const richtung = { ArrowUp: 1, ArrowDown: -1 }[ereignis.key];
    if (!richtung) return feld.onKeyDown(ereignis);
    ereignis.preventDefault();
    const jetzt = (entwurf !== null ? zahlLesen(entwurf) : null) ?? wert;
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
      />
      {einheit && (
        <span className={klassen(styles.einheit, einheit !== '°' && styles.abstand)}>{einheit}</span>
      )}
    </span>
  );
}
