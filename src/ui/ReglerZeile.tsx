import { type ReactNode, useId } from 'react';
import { Feldzeile } from './Feldzeile.tsx';
import styles from './ReglerZeile.module.css';
import { Schieberegler } from './Schieberegler.tsx';
import { Wertfeld } from './Wertfeld.tsx';
import type { Wertform } from './wertform.ts';

export interface ReglerZeileProps {
  name: string;
  wert: number;
  min: number;
  max: number;
  schritt: number;
  form: Wertform;
  setze: (wert: number) => void;
  /** What a double click on the slider or on its value does. */
  zuruecksetzen?: () => void;
  aus?: boolean;
  /** Stands behind the value, such as the button for keyframes. */
  hinten?: ReactNode;
}

/** A value on one line: its name, its slider, and itself, which can also be typed. All such lines stand in one grid. */
export function ReglerZeile({
  name,
  wert,
  min,
  max,
  schritt,
  form,
  setze,
  zuruecksetzen,
  aus,
  hinten,
}: ReglerZeileProps) {
  const id = useId();
  const ganz = form.ganz?.(wert);
  return (
    <Feldzeile name={name} fuer={id}>
      <Schieberegler
        className={styles.regler}
        aria-label={name}
        aria-valuetext={ganz ?? form.text(wert)}
        min={min}
        max={max}
        step={schritt}
        value={wert}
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
      <span className={styles.hinten}>{hinten}</span>
    </Feldzeile>
  );
}
