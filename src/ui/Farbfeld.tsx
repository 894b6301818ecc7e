import { hexFarbe } from '../lib/anzeige/werte.ts';
import styles from './Farbfeld.module.css';
import feld from './Feld.module.css';
import { klassen } from './klassen.ts';
import { useEntwurf } from './useEntwurf.ts';

interface FarbfeldProps {
  /** In any notation; new ones come as "#" and six digits. */
  wert: string;
  setze: (farbe: string) => void;
  name: string;
  id?: string;
  className?: string;
}

const HEX = /^#?([\da-f]{3}|[\da-f]{6})$/i;

/** A colour, chosen from a picture of all colours or typed as the code that brands give theirs. */
export function Farbfeld({ wert, setze, name, id, className }: FarbfeldProps) {
  const farbe = hexFarbe(wert);
  const entwurf = useEntwurf(farbe, (text) => {
    const ziffern = HEX.exec(text.trim())?.[1];
    if (ziffern) setze(hexFarbe(`#${ziffern}`).toLowerCase());
  });
  return (
    <span className={klassen(feld.rahmen, styles.farbfeld, className)}>
      <input
        type="color"
        className={styles.farbe}
        aria-label={name}
        value={farbe}
        onChange={({ target }) => setze(target.value)}
      />
      <input
        type="text"
        id={id}
        className={feld.eingabe}
        aria-label={`${name} als Code`}
        spellCheck={false}
        autoComplete="off"
        {...entwurf.feld}
        onFocus={({ currentTarget }) => currentTarget.select()}
      />
    </span>
  );
}
