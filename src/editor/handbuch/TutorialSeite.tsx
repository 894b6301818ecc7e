/*
 * Shows the handbook as one page: a search field and a switch for new entries, the explanations
 * that pass both, and the shortcut tables below. The two controls only write state, and each
 * render derives the visible groups from it through anleitungFiltern. The shortcuts take no part
 * in the search, so they stay complete even when no explanation is found. Group names and entry
 * titles serve as React keys, which is why a group name may occur only once and a title only once
 * within its group.
 */
import { Search } from 'lucide-react';
import { useState } from 'react';
import { Haken } from '../../ui/Schalter.tsx';
import { Seite } from '../../ui/Seite.tsx';
import { Textfeld } from '../../ui/Textfeld.tsx';
import { kuerzelTafel } from '../befehle/kuerzeltafel.ts';
import { anleitungFiltern, istNeu } from './anleitungen.ts';
import styles from './TutorialSeite.module.css';

/** The handbook: every function in a few sentences, and all shortcuts. */
export default function TutorialSeite() {
  // The empty text filters nothing out, so the page opens with all explanations.
  const [suche, setSuche] = useState('');
  const [nurNeue, setNurNeue] = useState(false);
  // Calculated anew on each render, so the list can't lag behind the controls. An entry has to
  // pass both the search and the switch. If no entry names a version, the switch alone leaves no
  // group and the page shows its "Nichts gefunden." line.
  const gruppen = anleitungFiltern(suche, nurNeue);
  return (
    <Seite titel="Tutorials" satz="Alle Funktionen von Velmo mit kurzer Erklärung – und alle Tastenkürzel.">
      <div className={styles.leiste}>
        <Textfeld
          art="suche"
          type="search"
          icon={Search}
          wert={suche}
          setze={setSuche}
          name="Funktion suchen"
          placeholder="Funktion suchen, z. B. Tracker, Füllwörter, XML…"
          className={styles.suche}
        />
        <Haken an={nurNeue} setze={setNurNeue} tipp="Zeigt nur, was im letzten Update dazugekommen ist">
          nur Neues
        </Haken>
      </div>
      {gruppen.map(({ gruppe, eintraege }) => (
        <section key={gruppe}>
          <h2 className={styles.gruppe}>{gruppe}</h2>
          <dl className={styles.eintraege}>
            {eintraege.map((eintrag) => (
              <div key={eintrag.titel}>
                <dt>
                  {eintrag.titel}
                  {istNeu(eintrag) && <span className={styles.neu}>neu</span>}
                </dt>
                <dd>{eintrag.text}</dd>
              </div>
            ))}
          </dl>
        </section>
      ))}
      {!gruppen.length && <p className={styles.nichts}>Nichts gefunden.</p>}
      <h2 className={styles.gruppe}>Tastenkürzel</h2>
      <div className={styles.tafel}>
        {kuerzelTafel().map(({ titel, zeilen }) => (
          <section key={titel}>
            <h3>{titel}</h3>
            <dl>
              {zeilen.map(({ tasten, text }) => (
                <div key={text}>
                  <dt>
                    <kbd>{tasten}</kbd>
                  </dt>
                  <dd>{text}</dd>
                </div>
              ))}
            </dl>
          </section>
        ))}
      </div>
    </Seite>
  );
}
