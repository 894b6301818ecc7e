import { Pause, Play } from 'lucide-react';
import styles from './Abspielknopf.module.css';
import { IconKnopf } from './Knopf.tsx';

interface AbspielknopfProps {
  laeuft: boolean;
  tipp: string;
  onClick: () => void;
}

/** The round button that plays and stops a film, the brightest one of its panel. */
export function Abspielknopf({ laeuft, ...rest }: AbspielknopfProps) {
  return (
    <IconKnopf icon={laeuft ? Pause : Play} groesse="gross" className={styles.abspielen} gefuellt {...rest} />
  );
}
