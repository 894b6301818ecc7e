import { memo, useEffect, useRef } from 'react';
import { useShallow } from 'zustand/react/shallow';
import { zeigtDatei } from '../../lib/clip/finden.ts';
import { minutenText } from '../../lib/export/worte.ts';
import { gradeAktiv } from '../../lib/farbe/aktiv.ts';
import { hatFarbKf } from '../../lib/farbe/farbkeyframes.ts';
import { farbziel } from '../../lib/farbe/farbziel.ts';
import { gradeKette } from '../../lib/farbe/kette.ts';
import type { Clip } from '../../lib/projekt/typen.ts';
import { clipDauer } from '../../lib/tempo/dauer.ts';
import { klassen } from '../../ui/klassen.ts';
import { editorStore } from '../store/store.ts';
import { useEditor } from '../store/useEditor.ts';
import styles from './Clipleiste.module.css';

const istKorrigiert = (clip: Clip) =>
  (clip.farbKf && hatFarbKf(clip) ? clip.farbKf : [clip]).some((stand) => gradeAktiv(gradeKette(stand)));

/** Seconds into a clip at which it is shown: its first frame is often black. */
const HINEIN = 0.2;

function waehlen(clip: Clip): void {
  const { select, setPlayhead } = editorStore.getState();
  select([clip.id]);
  setPlayhead(clip.start + Math.min(HINEIN, clipDauer(clip) / 2));
}

/** The pictures of the open timeline one after another; a click grades another one. */
export function Clipleiste() {
  const clips = useEditor(
    useShallow(({ project }) =>
      project.clips.filter((clip) => zeigtDatei(project, clip)).sort((a, b) => a.start - b.start),
    ),
  );
  const ziel = useEditor((stand) => farbziel(stand)?.id);
  if (!clips.length) return <p className={styles.leer}>Keine Clips in dieser Zeitachse.</p>;
  return (
    <ul className={styles.leiste} aria-label="Clips">
      {clips.map((clip) => (
        <FarbClip key={clip.id} clip={clip} aktiv={clip.id === ziel} />
      ))}
    </ul>
  );
}

const FarbClip = memo(function FarbClip({ clip, aktiv }: { clip: Clip; aktiv: boolean }) {
  const medium = useEditor(({ project }) => project.assets[clip.assetId ?? '']);
  const platz = useRef<HTMLLIElement>(null);
  const name = medium?.name || 'Clip';
  useEffect(() => {
    if (aktiv) platz.current?.scrollIntoView({ block: 'nearest', inline: 'nearest' });
  }, [aktiv]);
  return (
    <li ref={platz}>
      <button
        type="button"
        className={klassen(styles.kachel, aktiv && styles.aktiv)}
        aria-pressed={aktiv}
        data-tipp={name}
        onClick={() => waehlen(clip)}
      >
        <span className={styles.bild}>
          {medium?.thumb && <img src={medium.thumb} alt="" draggable={false} />}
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
