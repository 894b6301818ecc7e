/*
 * Lays out the curves panel: the header stays in every state, while the height handle and the
 * curves need a clip with at least one property that is both keyframed and switched on. Otherwise
 * a text takes their place. The curves are keyed by the clip's id, so that another clip starts
 * with no choice and no drag ranges.
 */
import { hatIrgendKf, hatKf } from '../../lib/keyframes/liste.ts';
import type { Clip } from '../../lib/projekt/typen.ts';
import { useEditor } from '../store/useEditor.ts';
import { Clipkurven } from './Clipkurven.tsx';
import { Hoehengriff } from './Hoehengriff.tsx';
import styles from './KurvenEditor.module.css';
import { Kurvenkopf } from './Kurvenkopf.tsx';

/** How something comes into the empty panel. */
function leertext(clip: Clip | null, mehrere: boolean): string | null {
  // Asked before the missing clip, so that several chosen clips get their own text whatever `clip`
  // holds.
  if (mehrere) return 'Mehrere Clips ausgewählt – für die Kurven genau einen auswählen.';
  if (!clip) return 'Clip auswählen, um Kurven zu bearbeiten.';
  // The buttons above bring a curve back.
  if (hatIrgendKf(clip)) return null;
  return 'Dieser Clip hat noch keine Keyframes. Im Inspektor rechts auf die Raute neben einem Regler drücken – dann erscheint die Kurve hier.';
}

/** The curves editor: how the selected clip's keyframes run from one to the next. */
export function KurvenEditor() {
  const clip = useEditor((stand) => stand.selectedClip());
  const mehrere = useEditor(({ selectedClipIds }) => selectedClipIds.length > 1);
  const felder = useEditor((stand) => stand.kurvenFelder);
  const gezeigt = clip !== null && felder.some((feld) => hatKf(clip, feld));

  return (
    <section className={styles.editor} aria-label="Kurven" data-leer={!gezeigt || undefined}>
      {gezeigt && <Hoehengriff />}
      <Kurvenkopf clip={clip} gezeigt={gezeigt} />
      {gezeigt ? (
        <Clipkurven key={clip.id} clip={clip} />
      ) : (
        <p className={styles.leer}>{leertext(clip, mehrere)}</p>
      )}
    </section>
  );
}
