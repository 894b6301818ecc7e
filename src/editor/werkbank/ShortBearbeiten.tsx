/*
 * Shows the controls for one task at a time on the short that is being edited. The task comes from
 * the studio's own store, and the switch at the top writes it back there. The crop task also needs
 * the editor store, where it looks for the clip to adjust, and holds the dialog for another
 * layout.
 */
import { Dialog } from '../../ui/Dialog.tsx';
import { Hinweis } from '../../ui/Hinweis.tsx';
import { Knopf } from '../../ui/Knopf.tsx';
import { Segmente } from '../../ui/Segmente.tsx';
import { Inspektor } from '../inspektor/Inspektor.tsx';
import { ShortsAusschnittAbschnitt } from '../inspektor/video/ShortsAusschnittAbschnitt.tsx';
import { ShortsPalette } from '../shorts/gestaltung/ShortsPalette.tsx';
import { ShortsFortschritt } from '../shorts/studio/ShortsFortschritt.tsx';
import { ShortTranskript, UntertitelKarte } from '../shorts/studio/ShortTranskript.tsx';
import { aufgabeWaehlen, STUDIO_AUFGABEN, setStudio, useStudio } from '../shorts/studio/stand.ts';
import { useEditor } from '../store/useEditor.ts';
import styles from './ShortsStudio.module.css';

/** An open short: what it shows, says, looks and sounds like. */
export function Bearbeiten() {
  const aufgabe = useStudio((stand) => stand.aufgabe);
  // `gestaltung` and `audio` share the inspector but give it different keys, so changing between
  // them mounts it anew with the other `vorgabe` and drops its local state.
  return (
    <>
      <div className={styles.aufgaben}>
        <Segmente name="Aufgabe" breit werte={STUDIO_AUFGABEN} wert={aufgabe} setze={aufgabeWaehlen} />
      </div>
      {aufgabe === 'ausschnitt' && <Ausschnitt />}
      {aufgabe === 'untertitel' && (
        <div className={styles.formular}>
          <UntertitelKarte />
          <ShortTranskript />
        </div>
      )}
      {(aufgabe === 'gestaltung' || aufgabe === 'audio') && (
        <Inspektor key={aufgabe} vorgabe={aufgabe === 'audio' ? 'audio' : 'video'} />
      )}
    </>
  );
}

function Ausschnitt() {
  const aufteilung = useStudio((stand) => stand.aufteilung);
  // A selected clip with a `zuschnitt` comes first; of several, the one earliest in the project's
  // list wins, not the one selected first. Failing that, the first clip with both `zuschnitt` and
  // `shortsGruppe` is taken, and without one the hint stands in.
  const clip = useEditor(
    ({ project: { clips }, selectedClipIds }) =>
      clips.find(({ id, zuschnitt }) => zuschnitt && selectedClipIds.includes(id)) ??
      clips.find(({ zuschnitt, shortsGruppe }) => zuschnitt && shortsGruppe),
  );
  return (
    <div className={styles.ausschnitt}>
      {clip ? (
        <ShortsAusschnittAbschnitt clip={clip} />
      ) : (
        <Hinweis>
          Für diesen Short gibt es keinen Ausschnitt zum Einstellen. Einen Kachelclip in der Zeitachse unten
          auswählen.
        </Hinweis>
      )}
      <Knopf onClick={() => setStudio({ aufteilung: true })}>Aufteilung ändern…</Knopf>
      <ShortsFortschritt />
      <Dialog
        offen={aufteilung}
        onClose={() => setStudio({ aufteilung: false })}
        titel="Aufteilung ändern"
        text="Eine andere Aufteilung baut den Short neu. Größe, Lage und Drehung, die du von Hand eingestellt hast, gehen dabei verloren."
      >
        <ShortsPalette mitLayouts />
      </Dialog>
    </div>
  );
}
