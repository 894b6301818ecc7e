import { type KeyboardEvent, useState } from 'react';
import { useEditor } from '../store/useEditor.ts';
import styles from './Topbar.module.css';

const SCHMALSTE = 8;
const BREITESTE = 28;

/** The project's name as a field in the title bar; it changes when the field is left. */
export function Projektname() {
  const name = useEditor((stand) => stand.project.name);
  const pfad = useEditor((stand) => stand.project.filePath);
  const renameProject = useEditor((stand) => stand.renameProject);
  const [getippt, setGetippt] = useState<string | null>(null);
  const gezeigt = getippt ?? name;

  function verlassen() {
    const neu = getippt?.trim();
    if (neu && neu !== name) renameProject(neu);
    setGetippt(null);
  }

  function taste(ereignis: KeyboardEvent<HTMLInputElement>) {
    ereignis.stopPropagation();
    const feld = ereignis.currentTarget;
    if (ereignis.key === 'Enter') feld.blur();
    if (ereignis.key !== 'Escape') return;
    setGetippt(null);
    // The typed name must be gone before the field is left, or leaving it would keep it.
    setTimeout(() => feld.blur());
  }

  return (
    <input
      className={styles.name}
      aria-label="Projektname"
      placeholder="Projektname"
      data-tipp={pfad ?? 'Projektname - zum Ändern hineinklicken'}
      style={{ width: `${Math.min(BREITESTE, Math.max(SCHMALSTE, gezeigt.length + 1))}ch` }}
      value={gezeigt}
      onChange={({ target }) => setGetippt(target.value)}
      onBlur={verlassen}
      onKeyDown={taste}
    />
  );
}
