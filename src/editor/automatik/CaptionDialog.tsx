/*
 * Shows two columns: on the left speech recognition or, once there is a result, the lines found,
 * and on the right the look of the subtitles. The run and its result come from the untertitellauf
 * store, while the language options and the style choice are local state. Recognition can run
 * while the style is being changed, because the style is used only when captionsEinsetzen puts the
 * lines in. If that call returns something truthy, the dialog closes.
 */
import { useEffect, useMemo, useState } from 'react';
import { useStore } from 'zustand';
import type { Zeilenwahl } from '../../lib/sprache/hoeren.ts';
import { vorlageStil } from '../../lib/textvorlagen/vorlage.ts';
import { sprechendeClips } from '../../lib/untertitel/gesprochen.ts';
import { Dialog } from '../../ui/Dialog.tsx';
import type { DialogProps } from '../dialoge.ts';
import { useEditor } from '../store/useEditor.ts';
import { anhalten } from '../wiedergabe/spieler.ts';
import styles from './CaptionDialog.module.css';
import { Spracherkennung } from './Spracherkennung.tsx';
import { type Stilwahl, stilvorlage, Untertitelstil } from './Untertitelstil.tsx';
import {
  alteZeilenVergessen,
  captionsEinsetzen,
  captionsErkennen,
  untertitellauf,
  zeilenJetzt,
} from './untertitellauf.ts';
import { Zeilenliste } from './Zeilenliste.tsx';

/** Writes down what is said on the timeline, and puts it there as subtitles. */
export default function CaptionDialog({ onClose }: DialogProps) {
  const projekt = useEditor(({ project }) => project);
  const auswahl = useEditor(({ selectedClipIds }) => selectedClipIds);
  // Required, so that each control has a value to show. Changes arrive as partial objects and are
  // laid over these.
  const [wahl, setWahl] = useState<Required<Zeilenwahl>>({
    sprache: 'de',
    guete: 'schnell',
    maxZeichen: 42,
  });
  const [stilwahl, setStilwahl] = useState<Stilwahl>({ vorlage: 'cap-glow', animation: 'blenden' });
  const bild = useStore(untertitellauf);
  // Runs once on opening and has no clean-up, so closing the dialog does not itself end a run.
  useEffect(() => {
    anhalten();
    alteZeilenVergessen();
  }, []);

  const { width, height } = projekt.settings;
  const { size, color, vorlage, animation } = stilwahl;
  // Worked out from the project's frame size on each render, so a template follows a change of
  // format. The content is taken off because only the look is wanted here; the words come from the
  // recognised lines.
  const { content: _, ...grundstil } = vorlageStil(stilvorlage(vorlage), width, height, '');
  // Own values win over the template because they are spread last. An unset or zero size adds no
  // field, so the template's size stays; the same goes for a colour that is unset.
  const stil = { ...grundstil, ...(size && { size }), ...(color && { color }) };
  const clips = useMemo(() => sprechendeClips(projekt, auswahl), [projekt, auswahl]);
  const { ergebnis } = bild;
  // Stays falsy without a result, and that is what keeps the recognition form in view. It depends
  // on the project as well, so the lines are worked out again when the timeline changes under a
  // finished result.
  const zeilen = useMemo(() => ergebnis && zeilenJetzt(ergebnis, projekt), [ergebnis, projekt]);

  return (
    <Dialog titel="Auto-Caption & Text" breite={880} fest={bild.phase === 'laeuft'} onClose={onClose}>
      <div className={styles.spalten}>
        <section aria-labelledby="caption-erkennung">
          <h3 id="caption-erkennung">Spracherkennung & Generierung</h3>
          {zeilen ? (
            <Zeilenliste
              zeilen={zeilen}
              fehler={bild.fehler}
              nochmal={() => bild.lauf?.abbrechen()}
              einsetzen={() => captionsEinsetzen(stil, animation) && onClose()}
            />
          ) : (
            <Spracherkennung
              {...{ projekt, clips, wahl, bild }}
              setze={(felder) => setWahl({ ...wahl, ...felder })}
              erkennen={() => void captionsErkennen(clips, wahl)}
            />
          )}
        </section>
        <section aria-labelledby="caption-stil">
          <h3 id="caption-stil">Text-Styles & Vorlagen</h3>
          <Untertitelstil
            wahl={stilwahl}
            stil={stil}
            rahmen={projekt.settings}
            setze={(felder) => setStilwahl({ ...stilwahl, ...felder })}
          />
        </section>
      </div>
    </Dialog>
  );
}
