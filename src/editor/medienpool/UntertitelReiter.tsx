/*
 * Offers three ways to subtitles: a dialog that transcribes speech, a subtitle file, and typed
 * lines. The first two hand over to other modules at a click. Only the typed text is kept here, as
 * local state, until untertitelAusText takes it. The number of existing subtitle clips comes from
 * the project and decides whether deleting is possible.
 */
import { AudioLines, FileText } from 'lucide-react';
import { useState } from 'react';
import { Knopf } from '../../ui/Knopf.tsx';
import { Textbereich } from '../../ui/Textfeld.tsx';
import { dialogZeigen } from '../dialoge.ts';
import { untertitelLaden } from '../medien/untertiteldatei.ts';
import { editorStore } from '../store/store.ts';
import { useEditor } from '../store/useEditor.ts';
import { Gruppe } from './Gruppe.tsx';
import styles from './UntertitelReiter.module.css';

const BEISPIEL = 'Eine Zeile je Untertitel:\n\nHier kommt der erste Satz\nund hier der zweite';

/** The ways to make subtitles. */
export function UntertitelReiter() {
  const [text, setText] = useState('');
  // The selector returns a number and not the filtered array, which would be a new object on each
  // call and so look like a change every time.
  const anzahl = useEditor(({ project }) => project.clips.filter((clip) => clip.istUntertitel).length);
  const { untertitelAusText, untertitelLoeschen } = editorStore.getState();

  // The typed text is cleared only when untertitelAusText returns more than 0; on 0 it stays in
  // the field for correction. Text of blanks alone keeps the button disabled.
  return (
    <>
      <Gruppe hinweis="Hört sich den Clip an und schreibt mit — läuft auf deinem Rechner, ohne Konto. Danach lassen sich Schrift, Farbe und Lage frei ändern.">
        <Knopf groesse="gross" icon={AudioLines} onClick={() => dialogZeigen('untertitel')}>
          Automatisch aus dem Gesprochenen
        </Knopf>
      </Gruppe>
      <Gruppe titel="Oder aus einer Datei">
        <Knopf icon={FileText} onClick={() => void untertitelLaden()}>
          Untertiteldatei laden (SRT / VTT)
        </Knopf>
      </Gruppe>
      <Gruppe
        titel="Selbst eintippen"
        hinweis='Die Zeilen landen als Titel auf der obersten Videospur. Länge und Lage kannst du danach wie bei jedem anderen Clip anfassen. Über „Text" wählst du den Stil.'
      >
        <Textbereich wert={text} setze={setText} name="Untertitel" placeholder={BEISPIEL} rows={6} />
        <div className={styles.knoepfe}>
          <Knopf disabled={!text.trim()} onClick={() => untertitelAusText(text) > 0 && setText('')}>
            Untertitel erzeugen
          </Knopf>
          <Knopf art="still" disabled={anzahl === 0} onClick={untertitelLoeschen}>
            Alle löschen
          </Knopf>
        </div>
      </Gruppe>
      <Gruppe titel="Vorhanden" hinweis={`${anzahl} Untertitelzeile(n) im Projekt.`} />
    </>
  );
}
