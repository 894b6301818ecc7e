import { CircleAlert } from 'lucide-react';
import { Icon } from '../../ui/Icon.tsx';
import { useEditor } from '../store/useEditor.ts';
import { offenerFehler } from '../store/zustand.ts';
import styles from './Fehlerzeile.module.css';

/** Says what went wrong last; in the editor the status line does. */
export function Fehlerzeile() {
  const text = useEditor(offenerFehler);
  return (
    text && (
      <p className={styles.fehler} role="alert">
        <Icon bild={CircleAlert} />
        {text}
      </p>
    )
  );
}
