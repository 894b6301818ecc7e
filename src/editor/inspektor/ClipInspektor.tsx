import { useMemo, useState } from 'react';
import type { Clip } from '../../lib/projekt/typen.ts';
import { Reiter } from '../../ui/Reiter.tsx';
import { useEditor } from '../store/useEditor.ts';
import { Clipseite } from './Clipseite.tsx';
import styles from './Inspektor.module.css';
import { type Reitername, type Reitervorgabe, reiterFuer, reiterWahl } from './reiter.ts';

/** The tab that the user opened last. It comes back with the next clip that has it, whatever was selected in between. */
let zuletztOffen: Reitername | null = null;

/** The settings of a media clip, on tabs. */
export function ClipInspektor({ clip, vorgabe }: { clip: Clip; vorgabe?: Reitervorgabe | undefined }) {
  const bereich = useEditor((stand) => stand.bereich);
  const medium = useEditor(({ project }) => project.assets[clip.assetId ?? '']);
  const reiter = useMemo(() => reiterFuer(medium), [medium]);
  const anlass = [bereich, clip.id, vorgabe].join();
  const waehlen = (offen: Reitername | null) => ({
    anlass,
    reiter: reiterWahl({ offen, medium, bereich, vorgabe }),
  });
  const [wahl, setWahl] = useState(() => waehlen(zuletztOffen));
  const gezeigt = wahl.anlass === anlass ? wahl : waehlen(zuletztOffen);
  if (gezeigt !== wahl) setWahl(gezeigt);

  return (
    <Reiter
      name="Clip"
      className={styles.reiter}
      reiter={reiter}
      aktiv={gezeigt.reiter}
      setze={(reiter) => {
        zuletztOffen = reiter;
        setWahl({ anlass, reiter });
      }}
    >
      <Clipseite seite={gezeigt.reiter} clip={clip} />
    </Reiter>
  );
}
