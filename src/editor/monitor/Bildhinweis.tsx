import { useStore } from 'zustand';
import type { Medium } from '../../lib/projekt/typen.ts';
import { kopielosStore } from '../medien/aufbereiten.ts';
import { fehlendeStore } from '../medien/fehlende.ts';
import styles from './Monitor.module.css';

/** Says why files under the playhead show as a still. */
export function Bildhinweis({ unlesbar }: { unlesbar: readonly Medium[] }) {
  const fehlende = useStore(fehlendeStore, ({ ids }) => ids);
  const kopielose = useStore(kopielosStore, ({ ids }) => ids);
  if (unlesbar.length === 0) return null;
  const grund = ({ id, name, proxy }: Medium) => {
    if (fehlende.has(id)) return `„${name}" fehlt. Leg die Datei wieder an ihren Platz.`;
    if (proxy || kopielose.has(id)) return `„${name}" lässt sich nicht lesen.`;
    return `„${name}" bewegt sich hier, sobald die Arbeitskopie fertig ist.`;
  };
  return (
    <ul className={styles.hinweise}>
      {unlesbar.map((medium) => (
        <li key={medium.id}>{grund(medium)}</li>
      ))}
    </ul>
  );
}
