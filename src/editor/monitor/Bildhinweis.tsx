import { useStore } from 'zustand';
import { clipsUnterKopf } from '../../lib/bild/unterkopf.ts';
import { vfxAktiv } from '../../lib/effekte/vfxkette.ts';
import type { Medium } from '../../lib/projekt/typen.ts';
import { vfxStand } from '../../zeichnen/gl/vfxwerk.ts';
import { kopielosStore } from '../medien/aufbereiten.ts';
import { fehlendeStore } from '../medien/fehlende.ts';
import type { EditorStore } from '../store/store.ts';
import { useEditor } from '../store/useEditor.ts';
import styles from './Monitor.module.css';

/** Whether effects of clips under the playhead are missing. The inspector tells why. */
function effekteFehlen({ project, playhead }: EditorStore): boolean {
  const mitEffekt = project.tracks.some(
    ({ id, kind, hidden }) =>
      kind === 'video' && !hidden && clipsUnterKopf(project, id, playhead).some(vfxAktiv),
  );
  return mitEffekt && !vfxStand().da;
}

/** Says why files under the playhead show as a still, and what else is missing in the picture. */
export function Bildhinweis({ unlesbar }: { unlesbar: readonly Medium[] }) {
  const fehlende = useStore(fehlendeStore, ({ ids }) => ids);
  const kopielose = useStore(kopielosStore, ({ ids }) => ids);
  const ohneEffekte = useEditor(effekteFehlen);
  if (unlesbar.length === 0 && !ohneEffekte) return null;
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
      {ohneEffekte && <li>Hier fehlen Effekte. Sie brauchen die Grafikkarte.</li>}
    </ul>
  );
}
