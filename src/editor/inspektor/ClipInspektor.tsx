import { useMemo, useState } from 'react';
import type { Clip } from '../../lib/projekt/typen.ts';
import { Reiter } from '../../ui/Reiter.tsx';
import { useEditor } from '../store/useEditor.ts';
import { Clipseite } from './Clipseite.tsx';
import styles from './Inspektor.module.css';
import { type Reitervorgabe, reiterFuer, reiterWahl } from './reiter.ts';

/** The settings of a media clip, on tabs. */
export function ClipInspektor({ clip, vorgabe }: { clip: Clip; vorgabe?: Reitervorgabe | undefined }) {
  const bereich = useEditor((stand) => stand.bereich);
  const medium = useEditor(({ project }) => project.assets[clip.assetId ?? '']);
  const reiter = useMemo(() => reiterFuer(medium), [medium]);
  const anlass = [bereich, clip.id, vorgabe].join();
  const waehlen = (offen: Parameters<typeof reiterWahl>[0]['offen']) => ({
    anlass,
    reiter: reiterWahl({ offen, medium, bereich, vorgabe }),
  });
  const [wahl, setWahl] = useState(() => waehlen(null));
  const gezeigt = wahl.anlass === anlass ? wahl : waehlen(wahl.reiter);
  if (gezeigt !== wahl) setWahl(gezeigt);

  return (
    <Reiter
      name="Clip"
      className={styles.reiter}
      reiter={reiter}
      aktiv={gezeigt.reiter}
      setze={(reiter) => setWahl({ anlass, reiter })}
    >
      <Clipseite seite={gezeigt.reiter} clip={clip} />
    </Reiter>
  );
}
