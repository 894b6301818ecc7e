import { memo, useEffect, useState } from 'react';
import { spurClips } from '../../lib/bild/spurclips.ts';
import { clipOrt } from '../../lib/clip/name.ts';
import type { Clip, Projekt } from '../../lib/projekt/typen.ts';
import { zeitMinSek } from '../../lib/zeitachse/zeittext.ts';
import { Ansage } from '../../ui/Ansage.tsx';
import { editorStore } from '../store/store.ts';
import { useEditor } from '../store/useEditor.ts';
import styles from './Spurlisten.module.css';

/** Milliseconds without a change after which all this follows: a drag must not wait for it. */
const RUHE_MS = 400;
/** Clips of a track that are listed on either side of the playhead: thousands would hold the window up. */
const DANEBEN = 40;

/** The project and the playhead as they stand once they have come to rest. */
function useRuhendes() {
  const [stand, setStand] = useState(editorStore.getState);
  useEffect(() => {
    let warten: ReturnType<typeof setTimeout> | undefined;
    const enden = editorStore.subscribe((neu, vorher) => {
      if (neu.project === vorher.project && neu.playhead === vorher.playhead) return;
      clearTimeout(warten);
      warten = setTimeout(() => setStand(neu), RUHE_MS);
    });
    return () => {
      clearTimeout(warten);
      enden();
    };
  }, []);
  return stand;
}

/** Where the playhead is and what lies on the tracks around it, in words for screen readers. */
export function Spurlisten() {
  const { project, playhead } = useRuhendes();
  const stelle = useEditor((stand) => (stand.playing ? '' : `Abspielkopf bei ${zeitMinSek(stand.playhead)}`));
  return (
    <>
      <Ansage text={stelle} ruhe={RUHE_MS} />
      <div className={styles.listen}>
        {project.tracks.map(({ id, name }) => {
          const { clips } = spurClips(project.clips, id);
          const danach = clips.findIndex(({ start }) => start > playhead);
          const mitte = danach < 0 ? clips.length : danach;
          return (
            <Spurliste
              key={id}
              name={name}
              clips={clips}
              von={Math.max(0, mitte - DANEBEN)}
              bis={Math.min(clips.length, mitte + DANEBEN)}
              assets={project.assets}
            />
          );
        })}
      </div>
    </>
  );
}

interface SpurlisteProps {
  name: string;
  clips: readonly Clip[];
  /** Those of them that are listed. */
  von: number;
  bis: number;
  assets: Projekt['assets'];
}

const Spurliste = memo(function Spurliste({ name, clips, von, bis, assets }: SpurlisteProps) {
  return (
    <ul aria-label={`Clips auf ${name}`}>
      {clips.slice(von, bis).map((clip, i) => (
        <li key={clip.id} aria-posinset={von + i + 1} aria-setsize={clips.length}>
          {clipOrt(clip, assets[clip.assetId ?? ''])}
        </li>
      ))}
    </ul>
  );
});
