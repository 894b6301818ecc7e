import { Diamond } from 'lucide-react';
import { IconKnopf } from '../../ui/Knopf.tsx';
import { klassen } from '../../ui/klassen.ts';
import styles from './Raute.module.css';

interface RauteProps {
  /** The value moves, and a keyframe lies at the playhead. */
  bewegt: boolean;
  hier: boolean;
  tipp: string;
  onClick: () => void;
}

/** The button behind a slider that sets and removes its keyframes. */
export function Raute({ bewegt, hier, tipp, onClick }: RauteProps) {
  return (
    <IconKnopf
      icon={Diamond}
      groesse="klein"
      className={klassen(styles.raute, bewegt && styles.bewegt)}
      data-raute={hier ? 'hier' : bewegt}
      gefuellt={hier}
      tipp={tipp}
      onClick={onClick}
    />
  );
}
