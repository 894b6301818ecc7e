/*
 * Holds what the user has chosen on one clip's curves and hands it, with the curves themselves, to
 * the command bar and the drawing. Both get the same `arbeit` object and can change the choice
 * through its `waehlen`. The drawing also reports the value ranges of a drag, which flow back into
 * the curves that are shown.
 */
import { useMemo, useState } from 'react';
import type { Clip } from '../../lib/projekt/typen.ts';
import { zeitcodeText } from '../../lib/zeitachse/zeitcode.ts';
import { useEditor } from '../store/useEditor.ts';
import { Befehlsleiste } from './Befehlsleiste.tsx';
import styles from './Clipkurven.module.css';
import { geltendeAuswahl, NICHTS_GEWAEHLT, vonVorn } from './geometrie/auswahl.ts';
import { sichtbareKurven, type Zugspannen } from './geometrie/kurve.ts';
import { Kurvenbild } from './Kurvenbild.tsx';

/** The curves of a clip, with what is chosen on them. Each clip gets its own. */
export function Clipkurven({ clip }: { clip: Clip }) {
  const felder = useEditor((stand) => stand.kurvenFelder);
  const fps = useEditor((stand) => stand.project.settings.fps);
  const [wahl, waehlen] = useState(NICHTS_GEWAEHLT);
  const [zugspannen, setZugspannen] = useState<Zugspannen | null>(null);
  const gezeigte = useMemo(() => sichtbareKurven(clip.kf, felder, zugspannen), [clip.kf, felder, zugspannen]);
  const { kurven, auswahl } = useMemo(() => {
    // `wahl` stays as it was chosen: a part that no longer fits is only left out here, and counts
    // again once its keyframe is back at the same index and time.
    const geltende = geltendeAuswahl(gezeigte, wahl);
    return { kurven: vonVorn(gezeigte, geltende), auswahl: geltende };
  }, [gezeigte, wahl]);
  const arbeit = { clip, kurven, auswahl, waehlen };

  return (
    <>
      <Befehlsleiste arbeit={arbeit} />
      <Kurvenbild arbeit={arbeit} setZugspannen={setZugspannen} />
      <p className={styles.fuss}>
        Die Zeitachse unten zählt ab dem <b>Anfang dieses Clips</b>, nicht ab dem Anfang der Sequenz
        {clip.start > 0.001
          ? ` – der Clip beginnt bei ${zeitcodeText(clip.start, fps)} in der Sequenz.`
          : '.'}{' '}
        · Punkt ziehen = verschieben (rastet auf Bilder, mit Alt frei) · Anfasser ziehen = Form · Umschalt
        beim Ziehen hält die Kurve knickfrei · Umschalt-Klick wählt mehrere Punkte
      </p>
    </>
  );
}
