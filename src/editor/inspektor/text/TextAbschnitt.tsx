/*
 * Shows the basic settings of a title: its text, size, height, alignment, colour and the bar
 * behind it. Values come from the normalised style, and edits go through `stilSetzen`, which
 * copies the clip's text object, changes the given fields and patches the clip with the copy. The
 * choice between simple and full view lives in the editor store instead, where
 * `TextProfiAbschnitt` reads it to decide whether it shows.
 */
import { Captions } from 'lucide-react';
import type { Clip } from '../../../lib/projekt/typen.ts';
import { textStilNormal } from '../../../lib/text/stil.ts';
import { Farbfeld } from '../../../ui/Farbfeld.tsx';
import { Feldzeile } from '../../../ui/Feldzeile.tsx';
import { Knopf } from '../../../ui/Knopf.tsx';
import { Schalter } from '../../../ui/Schalter.tsx';
import { Segmente } from '../../../ui/Segmente.tsx';
import { Textbereich } from '../../../ui/Textfeld.tsx';
import { PIXEL, PROZENT } from '../../regler/formen.ts';
import { editorStore } from '../../store/store.ts';
import { useEditor } from '../../store/useEditor.ts';
import styles from '../Inspektor.module.css';
import { Stilregler, type StilreglerZeile } from './Stilregler.tsx';
import { NEUER_STIL, stilSetzen } from './stil.ts';

/**
 * `TextProfiAbschnitt` compares the stored view with 'profi', so that `wert` must change in both
 * places together.
 */
const ANSICHTEN = [
  { wert: 'einfach', text: 'Einfach', tipp: 'Text, Größe, Lage, Farbe – mehr braucht man meistens nicht' },
  {
    wert: 'profi',
    text: 'Profi',
    tipp: 'Zusätzlich Schnitt, Kontur, Schatten, Balken, Umbruch und Textbreite',
  },
] as const;

const AUSRICHTUNGEN = [
  { wert: 'left', text: 'links' },
  { wert: 'center', text: 'mittig' },
  { wert: 'right', text: 'rechts' },
] as const;

/**
 * The size row has the form `PIXEL`, so `Stilregler` multiplies its upper limit of 220 by the
 * title factor of the project; the height is a share from 0 to 1 and keeps its limits.
 */
const REGLER: readonly StilreglerZeile[] = [
  { feld: 'size', name: 'Schriftgröße', min: 20, max: 220, schritt: 2, form: PIXEL, ganz: true },
  { feld: 'y', name: 'Höhe im Bild', min: 0, max: 1, schritt: 0.01, form: PROZENT },
];

/** Chooses how much there is to set, for all titles at once. */
function TextAnsichtWahl() {
  const ansicht = useEditor((stand) => stand.textAnsicht);
  return (
    <Segmente
      name="Ansicht"
      breit
      werte={ANSICHTEN}
      wert={ansicht}
      setze={editorStore.getState().setTextAnsicht}
    />
  );
}

/** What every title needs. */
export function TextAbschnitt({ clip }: { clip: Clip }) {
  // A clip without text gets no section, and below this line `clip.text` is known to exist.
  if (!clip.text) return null;
  const stil = textStilNormal(clip.text);
  // Turning the bar on while its opacity is 0 also writes the opacity of a new title, since the
  // bar would otherwise be on without being seen. With an opacity of 0.4 only `box` is written,
  // because spreading a falsy value adds no field. The button for matching subtitles shows on
  // subtitle clips alone and goes to the store directly, as it changes more than this clip.
  return (
    <div className={styles.gruppe}>
      <TextAnsichtWahl />
      <Textbereich
        name="Inhalt"
        data-titeltext
        className={styles.inhaltsfeld}
        wert={stil.content}
        setze={(content) => stilSetzen(clip, { content })}
      />
      <Stilregler clip={clip} regler={REGLER} />
      <Feldzeile name="Ausrichtung">
        <Segmente
          name="Ausrichtung"
          breit
          werte={AUSRICHTUNGEN}
          wert={stil.align}
          setze={(align) => stilSetzen(clip, { align })}
        />
      </Feldzeile>
      <Feldzeile name="Farbe">
        <Farbfeld
          name="Farbe"
          className={styles.breit}
          wert={stil.color}
          setze={(color) => stilSetzen(clip, { color })}
        />
      </Feldzeile>
      <Schalter
        an={stil.box}
        setze={(box) =>
          stilSetzen(clip, { box, ...(box && !stil.boxOpacity && { boxOpacity: NEUER_STIL.boxOpacity }) })
        }
      >
        Balken hinter dem Text
      </Schalter>
      {clip.istUntertitel && (
        <Knopf
          icon={Captions}
          tipp="Alle Untertitel dieser Spur bekommen Schrift, Farbe, Größe und Platz von diesem hier. Ihr Text bleibt."
          onClick={() => editorStore.getState().untertitelAngleichen(clip.id)}
        >
          Aussehen für alle Untertitel
        </Knopf>
      )}
    </div>
  );
}
