/*
 * Lists in short sentences what the picture at the playhead lacks, or renders nothing while there
 * is nothing to tell. The caller hands in the unreadable and awaited media, and the stores add
 * which files are missing, which have no working copy and which cut-outs failed. Effects and
 * cut-outs are looked up on the clips in the picture at the playhead, so moving it can change
 * these lines.
 */
import { useStore } from 'zustand';
import { clipsImBild } from '../../lib/bild/filmclips.ts';
import { vfxAktiv } from '../../lib/effekte/vfxkette.ts';
import type { Medium } from '../../lib/projekt/typen.ts';
import { vfxStand } from '../../zeichnen/gl/vfxwerk.ts';
import { kopielosStore } from '../medien/aufbereiten.ts';
import { fehlendeStore } from '../medien/fehlendestore.ts';
import type { EditorStore } from '../store/store.ts';
import { useEditor } from '../store/useEditor.ts';
import type { Medienhinweis } from '../wiedergabe/bildlauf.ts';
import { freistellfehlerStore, suchweise } from '../wiedergabe/freistellung.ts';
import styles from './Monitor.module.css';

const gezeigte = ({ project, playhead }: EditorStore) => clipsImBild(project, playhead);

/** Whether effects of clips under the playhead are missing. The inspector tells why. */
const effekteFehlen = (stand: EditorStore) => gezeigte(stand).some(vfxAktiv) && !vfxStand().da;

/** There is no room for more over the picture. */
const ersterSatz = (text: string) => /^.*?[.!?](?=\s|$)/s.exec(text)?.[0] ?? text;

/** Says which files under the playhead are awaited or show as a still, and what else is missing in the picture. */
export function Bildhinweis({ unlesbar, erwartet }: Medienhinweis) {
  const fehlende = useStore(fehlendeStore, ({ ids }) => ids);
  const kopielose = useStore(kopielosStore, ({ ids }) => ids);
  const ohneEffekte = useEditor(effekteFehlen);
  const freistellfehler = useStore(freistellfehlerStore);
  // The selector gives the first error text and not the list, so the arrays built on the way don't
  // cause a redraw. Clips without an active mask or without an error give a falsy value, which
  // find(Boolean) passes over.
  const mitHintergrund = useEditor((stand) =>
    gezeigte(stand)
      .map((clip) => clip.kiMaske?.an && freistellfehler[suchweise(clip)])
      .find(Boolean),
  );
  if (unlesbar.length + erwartet.length === 0 && !ohneEffekte && !mitHintergrund) return null;
  // The order of the checks matters: a missing file is reported as missing even if it has a proxy.
  // An id that kopielose doesn't hold gives undefined, so without a proxy it gets the last
  // sentence.
  const grund = ({ id, name, proxy }: Medium) => {
    if (fehlende.has(id)) return `„${name}" fehlt. Such sie im Medien-Pool.`;
    if (proxy || kopielose.get(id) === '') return `„${name}" lässt sich nicht lesen.`;
    return `„${name}" bewegt sich hier, sobald die Arbeitskopie fertig ist.`;
  };
  return (
    <ul className={styles.hinweise}>
      {unlesbar.map((medium) => (
        <li key={medium.id}>{grund(medium)}</li>
      ))}
      {erwartet.map(({ id, name }) => (
        <li key={id}>Warten auf „{name}" …</li>
      ))}
      {mitHintergrund && (
        <li className={styles.satz} title={mitHintergrund}>
          Hier steht noch ein Hintergrund. {ersterSatz(mitHintergrund)}
        </li>
      )}
      {ohneEffekte && (
        <li>
          Hier fehlen Effekte.{' '}
          {vfxStand().verloren
            ? 'Die Grafikkarte ist ausgestiegen. Speichere und starte Velmo neu.'
            : 'Sie brauchen die Grafikkarte.'}
        </li>
      )}
    </ul>
  );
}
