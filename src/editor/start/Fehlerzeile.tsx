import { CircleAlert } from 'lucide-react';
import { Icon } from '../../ui/Icon.tsx';
import styles from './Fehlerzeile.module.css';

/** Says what went wrong with a project. */
export function Fehlerzeile({ text }: { text: string }) {
  return (
    text && (
      <p className={styles.fehler} role="alert">
        <Icon bild={CircleAlert} />
        {text}
      </p>
    )
  );
}
