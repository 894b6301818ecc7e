/*
 * Offers a menu of other clips and matches the colours of this one to the clip that is picked.
 * What the selected step already does decides the way: if it has nothing active besides lift and
 * gain, `farbenUebernehmen` writes these two into the step, otherwise `angleichen` runs at full
 * extent without being told the step's number. The button is disabled while a match runs.
 */
import { Sparkles } from 'lucide-react';
import { useState } from 'react';
import { useShallow } from 'zustand/react/shallow';
import { clipMitId } from '../../../lib/clip/finden.ts';
import { gradeAktiv } from '../../../lib/farbe/aktiv.ts';
import { standBei } from '../../../lib/farbe/farbkeyframes.ts';
import { clipZeit } from '../../../lib/farbe/farbziel.ts';
import { schrittwerte } from '../../../lib/farbe/schritte.ts';
import { medienname, referenzKandidaten } from '../../../lib/farbe/uebertragen.ts';
import type { Clip } from '../../../lib/projekt/typen.ts';
import { Knopf } from '../../../ui/Knopf.tsx';
import { Menue } from '../../../ui/Menue.tsx';
import { editorStore } from '../../store/store.ts';
import { useEditor } from '../../store/useEditor.ts';
import { farbenUebernehmen } from '../automatik/farbabgleich.ts';
import { angleichen } from '../automatik/rechnen.ts';
import styles from './FarbAbgleichKnopf.module.css';

/** Offers the other clips of the timeline, whose colours the step can take over. */
export function FarbAbgleichKnopf({ clip, nummer }: { clip: Clip; nummer: number }) {
  const [laeuft, setLaeuft] = useState(false);
  const assets = useEditor(({ project }) => project.assets);
  // Compared entry by entry, so a newly built list of the same clips does not cause another
  // render.
  const andere = useEditor(useShallow(({ project }) => referenzKandidaten(project, clip)));

  async function waehlen(id: string) {
    // Project and playhead are read at the moment of the choice, so the component need not render
    // with every move of the playhead.
    const { project, playhead } = editorStore.getState();
    const vorbild = clipMitId(project.clips, id);
    // Returns before `laeuft` is set, so a clip that has gone in the meantime does not leave the
    // button disabled.
    if (!vorbild) return;
    setLaeuft(true);
    // Lift and gain are taken out before the test, because these are the two values that a match
    // writes anyway. A step that holds only them therefore still counts as free, and its values
    // are replaced.
    const { lift: _, gain: __, ...sonst } = schrittwerte(standBei(clip, clipZeit(clip, playhead)), nummer);
    // Lift and gain alone would miss where the step does something else, too.
    if (gradeAktiv(sonst)) await angleichen(clip, vorbild, true);
    else await farbenUebernehmen(clip, nummer, vorbild);
    setLaeuft(false);
  }

  // Without another clip to match, the button is disabled and its tip gives the reason.
  return (
    <Menue
      ausrichtung="end"
      knopf={
        <Knopf
          art="still"
          groesse="klein"
          icon={Sparkles}
          disabled={laeuft || !andere.length}
          tipp={
            andere.length
              ? 'Farben automatisch an einen anderen Clip angleichen'
              : 'Dafür braucht es einen zweiten Clip'
          }
        >
          {laeuft ? 'Gleiche an…' : 'Color Match'}
          <span className={styles.ki}>KI</span>
        </Knopf>
      }
      eintraege={[
        { art: 'titel', text: 'Farben übernehmen von …' },
        {
          art: 'wahl',
          wert: '',
          schliesst: true,
          setze: waehlen,
          werte: andere.map((einer) => ({
            wert: einer.id,
            text: medienname({ assets }, einer),
            bild: <Vorschau adresse={assets[einer.assetId ?? '']?.thumb} />,
          })),
        },
      ]}
    />
  );
}

function Vorschau({ adresse }: { adresse: string | null | undefined }) {
  // The frame is drawn even when the medium has no thumbnail. The empty `alt` fits because the
  // clip's name stands next to the picture.
  return <span className={styles.bild}>{adresse && <img src={adresse} alt="" />}</span>;
}
