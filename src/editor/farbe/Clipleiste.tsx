/*
 * Shows the clips of the timeline as a strip of tiles and lets the user pick the one to grade. The
 * tiles keep no selection of their own: `waehlen` writes it to the editor store, and `Clipleiste`
 * reads the graded clip, through `farbziel`, and the selected ones back from there. Just the tiles
 * from `von` to `bis` are drawn, so a `FarbClip` can vanish while scrolling, and state kept in it
 * would be lost.
 */
import { type MouseEvent, memo, useMemo } from 'react';
import { vorzeigezeit } from '../../lib/bild/unterkopf.ts';
import { umgeschaltet } from '../../lib/clip/auswahl.ts';
import { zeigtDatei } from '../../lib/clip/finden.ts';
import { minutenText } from '../../lib/export/worte.ts';
import { gradeAktiv } from '../../lib/farbe/aktiv.ts';
import { eingangsFilter } from '../../lib/farbe/eingang.ts';
import { hatFarbKf } from '../../lib/farbe/farbkeyframes.ts';
import { farbziel } from '../../lib/farbe/farbziel.ts';
import { gradeKette } from '../../lib/farbe/kette.ts';
import { gezeigterLook, lookGesetzt } from '../../lib/looks/einfachlook.ts';
import type { Clip } from '../../lib/projekt/typen.ts';
import { clipDauer } from '../../lib/tempo/dauer.ts';
import { klassen } from '../../ui/klassen.ts';
import { useListenfenster } from '../../ui/useListenfenster.ts';
import { editorStore } from '../store/store.ts';
import { useEditor } from '../store/useEditor.ts';
import styles from './Clipleiste.module.css';

/**
 * True for a clip with a look or an active grade. If it has colour keyframes, these are checked in
 * place of the clip's own values, and one active keyframe is enough.
 */
const istKorrigiert = (clip: Clip) =>
  lookGesetzt(gezeigterLook(clip)) ||
  (clip.farbKf && hatFarbKf(clip) ? clip.farbKf : [clip]).some((stand) => gradeAktiv(gradeKette(stand)));

function waehlen(clip: Clip, { ctrlKey, metaKey, shiftKey }: MouseEvent): void {
  const { selectedClipIds, select, setPlayhead } = editorStore.getState();
  // Shift does the same as Control here: it toggles this one clip and selects no range. The return
  // leaves the playhead where it is while clips are being gathered.
  if (ctrlKey || metaKey || shiftKey) {
    select(umgeschaltet(selectedClipIds, clip.id));
    return;
  }
  select([clip.id]);
  setPlayhead(vorzeigezeit(clip));
}

/**
 * The pictures of the open timeline one after another. A click grades another one; with Control more are selected, for
 * what goes to all of them.
 */
export function Clipleiste() {
  const project = useEditor((stand) => stand.project);
  // `filter` gives a new array, so `sort` does not reorder the clips of the project itself.
  const clips = useMemo(
    () => project.clips.filter((clip) => zeigtDatei(project, clip)).sort((a, b) => a.start - b.start),
    [project],
  );
  const ziel = useEditor((stand) => farbziel(stand)?.id);
  const gewaehlte = useEditor((stand) => stand.selectedClipIds);
  // A Set, because each drawn tile asks whether it is in the selection.
  const auswahl = useMemo(() => new Set(gewaehlte), [gewaehlte]);
  // Gives -1 when there is no clip to grade or when it is not among these tiles.
  const gezeigt = clips.findIndex(({ id }) => id === ziel);
  const { von, bis, ...fenster } = useListenfenster(clips.length, { quer: true, gezeigt });
  if (!clips.length) return <p className={styles.leer}>Keine Clips in dieser Zeitachse.</p>;
  return (
    <div className={styles.leiste}>
      <ul className={styles.clips} aria-label="Clips" {...fenster} data-tabhalt>
        {clips.slice(von, bis).map((clip) => (
          <FarbClip key={clip.id} clip={clip} aktiv={clip.id === ziel} gewaehlt={auswahl.has(clip.id)} />
        ))}
      </ul>
    </div>
  );
}

interface FarbClipProps {
  clip: Clip;
  /** The one that is graded. */
  aktiv: boolean;
  gewaehlt: boolean;
}

/**
 * `memo` compares the three props, so a tile whose clip and marks stay the same is not redrawn
 * when the selection changes elsewhere.
 */
const FarbClip = memo(function FarbClip({ clip, aktiv, gewaehlt }: FarbClipProps) {
  // Can be undefined; the tile then has no picture and is called 'Clip'.
  const medium = useEditor(({ project }) => project.assets[clip.assetId ?? '']);
  const name = medium?.name || 'Clip';
  return (
    <li>
      <button
        type="button"
        className={klassen(styles.kachel, gewaehlt && styles.gewaehlt, aktiv && styles.aktiv)}
        aria-pressed={aktiv || gewaehlt}
        data-tipp={`${name}\nStrg+Klick wählt mehrere aus`}
        onClick={(klick) => waehlen(clip, klick)}
      >
        <span className={styles.bild}>
          {medium?.thumb && (
            <img
              src={medium.thumb}
              alt=""
              draggable={false}
              style={{ filter: eingangsFilter(medium.farbe) }}
            />
          )}
          {istKorrigiert(clip) && <span className={styles.punkt} data-tipp="Hat eine Farbkorrektur" />}
        </span>
        <span className={styles.name}>{name}</span>
        <span className={styles.zeit}>
          {minutenText(clip.start)} · {clipDauer(clip).toFixed(1)} s
        </span>
      </button>
    </li>
  );
});
