/*
 * Draws the steps as a numbered list of buttons and marks the current one. State and wording come
 * from `schritte.ts`, computed from the open timeline's clips and the shorts draft; a click goes
 * to `schrittWaehlen`, whose changes to the stores bring the list up to date again.
 */
import { useMemo } from 'react';
import { useEditor } from '../../store/useEditor.ts';
import { useShortsEntwurf } from '../entwurf.ts';
import { gespeicherteShorts } from '../zeitachsen.ts';
import styles from './Studio.module.css';
import { aktiverSchritt, shortsSchritteStand } from './schritte.ts';
import { schrittWaehlen, useStudio } from './stand.ts';

/** The steps to a short, and how far each one is. */
export function ShortsSchritte() {
  const project = useEditor((stand) => stand.project);
  const { clips } = project;
  // Gathering the saved shorts depends on the project alone, so changes to the draft or the task
  // do not repeat it.
  const fertige = useMemo(() => gespeicherteShorts(project).length, [project]);
  const entwurf = useShortsEntwurf((stand) => stand);
  const aufgabe = useStudio((stand) => stand.aufgabe);
  // Being current and being done are separate: a step can be marked as current while its `art`
  // already says "fertig".
  const aktiv = aktiverSchritt(aufgabe, clips, entwurf);
  return (
    <ol data-tabhalt className={styles.schritte} aria-label="Die sieben Schritte zum Short">
      {shortsSchritteStand(clips, entwurf, fertige).map(({ id, name, wert, art }, i) => (
        <li key={id}>
          <button
            type="button"
            className={styles.schritt}
            data-art={art}
            aria-current={id === aktiv ? 'step' : undefined}
            data-tipp={`${name}: ${wert}`}
            onClick={() => schrittWaehlen(id)}
          >
            <span className={styles.nummer}>{i + 1}</span>
            <span className={styles.schrittworte}>
              {name}
              <small>{wert}</small>
            </span>
          </button>
        </li>
      ))}
    </ol>
  );
}
