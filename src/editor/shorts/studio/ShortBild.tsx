/*
 * Draws a small picture of how a timeline begins, from the thumbnails of its first clips. Each
 * clip becomes a tile at its place in the frame, and its image is stretched and shifted so that
 * only the crop shows. Without a usable thumbnail the size of the timeline is written in the box.
 */
import type { CSSProperties } from 'react';
import { zeigtDatei } from '../../../lib/clip/finden.ts';
import type { Clip, Sequenz } from '../../../lib/projekt/typen.ts';
import { clipEnde } from '../../../lib/tempo/dauer.ts';
import { useEditor } from '../../store/useEditor.ts';
import styles from './ShortBild.module.css';

/**
 * Tolerance for both crop shares and clip times, so that rounding neither makes a full picture a
 * crop nor drops a clip that starts together with the first.
 */
const GENAU = 0.001;

/** The picture of a file so that exactly its crop fills the box. The whole picture has another shape than its box. */
function zuschnittBildStil({ zuschnitt, platz }: Clip): CSSProperties {
  // The smaller side above 0.999 means both sides are full. object-fit is then enough, and
  // "contain" applies only if fuellen is explicitly false.
  if (!zuschnitt || Math.min(zuschnitt.b, zuschnitt.h) > 1 - GENAU)
    return { objectFit: platz?.fuellen === false ? 'contain' : 'cover', width: '100%', height: '100%' };
  const { x, y } = zuschnitt;
  // The lower bound keeps the divisions below from reaching zero and limits the enlargement to
  // 5000 %.
  const [b, h] = [Math.max(0.02, zuschnitt.b), Math.max(0.02, zuschnitt.h)];
  // With b 0.5 and x 0.25 the image becomes 200 % wide and moves to left -50 %, so the box shows
  // exactly its middle half.
  return {
    width: `${100 / b}%`,
    height: `${100 / h}%`,
    left: `${(-100 * x) / b}%`,
    top: `${(-100 * y) / h}%`,
  };
}

/** What a timeline begins with, as a small picture. */
export function ShortBild({ seq, dauer }: { seq: Sequenz; dauer?: string }) {
  const assets = useEditor(({ project }) => project.assets);
  const { width, height } = seq.settings;
  // Checking thumb here is what permits the non-null assertions at the image.
  const bebildert = seq.clips.filter((clip) => zeigtDatei(seq, clip) && assets[clip.assetId ?? '']?.thumb);
  // With no such clip this is Infinity, which does no harm: the filter below then has nothing to
  // go through.
  const anfang = Math.min(...bebildert.map(({ start }) => start));
  const erste = bebildert.filter((clip) => clip.start <= anfang + GENAU && anfang < clipEnde(clip) + GENAU);
  return (
    <span className={styles.bild} style={{ aspectRatio: `${Math.max(1, width)} / ${Math.max(1, height)}` }}>
      {erste.map((clip) => {
        // A clip without platz fills the whole frame; the values are shares of it and become
        // percentages.
        const { x, y, b, h } = clip.platz ?? { x: 0, y: 0, b: 1, h: 1 };
        return (
          <span
            key={clip.id}
            className={styles.kachel}
            style={{ left: `${100 * x}%`, top: `${100 * y}%`, width: `${100 * b}%`, height: `${100 * h}%` }}
          >
            <img src={assets[clip.assetId!]!.thumb!} alt="" style={zuschnittBildStil(clip)} />
          </span>
        );
      })}
      {!erste.length && (
        <span className={styles.leer}>
          <span>
            {width}×<wbr />
            {height}
          </span>
        </span>
      )}
      {dauer && <span className={styles.dauer}>{dauer}</span>}
    </span>
  );
}
