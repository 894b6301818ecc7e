import { ArrowDown, ArrowUp, Eye, EyeOff, X } from 'lucide-react';
import { IconKnopf } from '../../ui/Knopf.tsx';
import styles from './Stapelzeile.module.css';

interface StapelzeileProps {
  name: string;
  tipp: string;
  an: boolean;
  /** Its settings stand below. */
  offen: boolean;
  schalten: () => void;
  oeffnen: () => void;
  /** Missing at the ends of the stack. */
  hinauf?: (() => void) | undefined;
  hinunter?: (() => void) | undefined;
  entfernen: () => void;
  worte: { hinauf: string; hinunter: string; entfernen: string };
}

/** One of several things whose order counts, such as the effects or masks of a clip. */
export function Stapelzeile({
  name,
  tipp,
  an,
  offen,
  schalten,
  oeffnen,
  hinauf,
  hinunter,
  entfernen,
  worte,
}: StapelzeileProps) {
  return (
    <div className={styles.zeile} data-offen={offen || undefined} data-aus={!an || undefined}>
      <IconKnopf
        icon={an ? Eye : EyeOff}
        groesse="klein"
        tipp={an ? 'Ausschalten (bleibt liegen)' : 'Einschalten'}
        onClick={schalten}
      />
      <button type="button" className={styles.name} aria-expanded={offen} data-tipp={tipp} onClick={oeffnen}>
        {name}
      </button>
      <IconKnopf icon={ArrowUp} groesse="klein" tipp={worte.hinauf} disabled={!hinauf} onClick={hinauf} />
      <IconKnopf
        icon={ArrowDown}
        groesse="klein"
        tipp={worte.hinunter}
        disabled={!hinunter}
        onClick={hinunter}
      />
      <IconKnopf icon={X} groesse="klein" tipp={worte.entfernen} onClick={entfernen} />
    </div>
  );
}

/** The ways of an entry up and down its stack; at an end there is none. */
export function stapelwege<T>(stapel: readonly T[], i: number, setze: (neu: T[]) => void) {
  const tauschen = (j: number) =>
    j < 0 || j >= stapel.length ? undefined : () => setze(stapel.with(i, stapel[j]!).with(j, stapel[i]!));
  return { hinauf: tauschen(i - 1), hinunter: tauschen(i + 1) };
}
