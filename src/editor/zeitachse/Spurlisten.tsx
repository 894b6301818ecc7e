import { memo, useEffect, useState } from 'react';
import { spurClips } from '../../lib/bild/spurclips.ts';
import type { Clip, Projekt } from '../../lib/projekt/typen.ts';
import { clipEnde } from '../../lib/tempo/dauer.ts';
import { zeitMinSek } from '../../lib/zeitachse/zeittext.ts';
import { editorStore } from '../store/store.ts';
import { clipName } from './bahn/ClipKachel.tsx';
import styles from './Spurlisten.module.css';

/** Milliseconds without a change after which the lists follow: a drag must not wait for them. */
const RUHE_MS = 400;

function useRuhendesProjekt(): Projekt {
  const [projekt, setProjekt] = useState(() => editorStore.getState().project);
  useEffect(() => {
    let warten: ReturnType<typeof setTimeout> | undefined;
    const enden = editorStore.subscribe(({ project }, { project: vorher }) => {
      if (project === vorher) return;
      clearTimeout(warten);
      warten = setTimeout(() => setProjekt(project), RUHE_MS);
    });
    return () => {
      clearTimeout(warten);
      enden();
    };
  }, []);
  return projekt;
}

/** What lies on the tracks, in words for screen readers. */
export function Spurlisten() {
  const { tracks, clips, assets } = useRuhendesProjekt();
  return (
    <div className={styles.listen}>
      {tracks.map(({ id, name }) => (
        <Spurliste key={id} name={name} clips={spurClips(clips, id).clips} assets={assets} />
      ))}
    </div>
  );
}

interface SpurlisteProps {
  name: string;
  clips: readonly Clip[];
  assets: Projekt['assets'];
}

const Spurliste = memo(function Spurliste({ name, clips, assets }: SpurlisteProps) {
  return (
    <ul aria-label={`Clips auf ${name}`}>
      {clips.map((clip) => (
        <li key={clip.id}>
          {`${clipName(clip, assets[clip.assetId ?? ''])}, ${zeitMinSek(clip.start)} bis ${zeitMinSek(clipEnde(clip))}`}
        </li>
      ))}
    </ul>
  );
});
