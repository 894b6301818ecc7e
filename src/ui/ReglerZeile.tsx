import { RotateCcw } from 'lucide-react';
import { type ReactNode, useId } from 'react';
import { Feldzeile } from './Feldzeile.tsx';
import { IconKnopf } from './Knopf.tsx';
import styles from './ReglerZeile.module.css';
import { Schieberegler } from './Schieberegler.tsx';
import { Wertfeld } from './Wertfeld.tsx';
import type { Wertform } from './wertform.ts';

export interface ReglerZeileProps {
  /** May hold soft hyphens. */
  name: string;
  wert: number;
  min: number;
  max: number;
  schritt: number;
  form: Wertform;
  setze: (wert: number) => void;
  /** What a double click on the slider or on its value brings back. */
  standard?: number | undefined;
  /** Does that, where it takes more than writing the value. */
  zuruecksetzen?: (() => void) | undefined;
  /** The neutral value, for those around something else than zero. */
  nullpunkt?: number | undefined;
  aus?: boolean;
  /** Stands behind the value, such as the button for keyframes. */
  rand?: ReactNode;
}

const SICHTBAR = 1e-6;

/** A value on one line: its name, its slider, and itself, which can also be typed. All such lines stand in one grid. */
export function ReglerZeile({
  name,
  wert,
  min,
  max,
  schritt,
  form,
  setze,
  standard,
  zuruecksetzen = standard === undefined ? undefined : () => setze(standard),
  nullpunkt,
  aus,
  rand,
}: ReglerZeileProps) {
  const id = useId();
  const ganz = form.ganz?.(wert);
  const geaendert = standard !== undefined && Math.abs(wert - standard) > SICHTBAR;
  return (
    <Feldzeile
      name={name}
      fuer={id}
      rand={
        rand ??
        (geaendert && (
          <IconKnopf
            icon={RotateCcw}
            groesse="klein"
            className={styles.zurueck}
            tipp="Zurücksetzen"
            disabled={aus}
            onClick={zuruecksetzen}
          />
        ))
      }
    >
      <Schieberegler
        className={styles.regler}
        aria-label={name.replaceAll('\u00ad', '')}
        aria-valuetext={ganz ?? form.text(wert)}
        min={min}
        max={max}
        step={schritt}
        value={wert}
        nullpunkt={nullpunkt}
        disabled={aus}
        onChange={({ target }) => setze(Number(target.value))}
        onDoubleClick={zuruecksetzen}
      />
      <Wertfeld
        id={id}
        className={styles.wert}
        wert={wert}
        min={min}
        max={max}
        schritt={schritt}
        form={form}
        setze={setze}
        zuruecksetzen={zuruecksetzen}
        aus={aus}
        tipp={[ganz, zuruecksetzen && 'Doppelklick setzt zurück'].filter(Boolean).join(' · ') || undefined}
      />
    </Feldzeile>
  );
}
