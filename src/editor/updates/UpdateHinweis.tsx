/*
 * Shows the version that the background check put into the editor store, until the user answers.
 * Putting it off takes effect in three places: local state hides the note at once, the settings
 * keep the version for later checks and starts, and the store marks the present announcement.
 */
import { CloudDownload } from 'lucide-react';
import { useState } from 'react';
import { notizzeilen } from '../../lib/updates/worte.ts';
import { Icon } from '../../ui/Icon.tsx';
import { Knopf } from '../../ui/Knopf.tsx';
import { einstellungenSchreiben } from '../programm/einstellungsstand.ts';
import { titelMitProdukt } from '../programm/fassung.ts';
import { useEditor } from '../store/useEditor.ts';
import styles from './UpdateHinweis.module.css';

const ZEILEN = 3;

/** Announces a new version on the start page, without standing in the way. */
export function UpdateHinweis({ onOeffnen }: { onOeffnen: () => void }) {
  const update = useEditor((stand) => stand.updateDa);
  const setUpdateDa = useEditor((stand) => stand.setUpdateDa);
  const [weg, setWeg] = useState(false);
  // Has to come after the hooks, which React needs called in the same order on every render.
  if (!update || update.spaeter || weg) return null;

  function spaeter() {
    setWeg(true);
    // The check above doesn't narrow the type inside a function declaration, so it is repeated
    // here.
    if (!update) return;
    // Unstored, the version is announced once more at the next start; that is no harm.
    void einstellungenSchreiben({ updateSpaeter: update.version }).catch(() => {});
    setUpdateDa({ ...update, spaeter: true });
  }

  return (
    <aside className={styles.hinweis} role="status">
      <Icon bild={CloudDownload} groesse={20} />
      <div className={styles.worte}>
        <strong>{titelMitProdukt(update.version)} ist verfügbar.</strong>
        <ul className={styles.neues}>
          {notizzeilen(update.notizen, ZEILEN).map((zeile) => (
            <li key={zeile}>{zeile}</li>
          ))}
        </ul>
      </div>
      <Knopf groesse="gross" onClick={spaeter}>
        Später
      </Knopf>
      <Knopf
        groesse="gross"
        art="haupt"
        onClick={() => {
          setWeg(true);
          onOeffnen();
        }}
      >
        Aktualisieren
      </Knopf>
    </aside>
  );
}
