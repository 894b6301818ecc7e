/*
 * Shows the project's name from the store as a field and hands a changed one back through
 * renameProject.
 */
import { Textfeld } from '../../ui/Textfeld.tsx';
import { useEditor } from '../store/useEditor.ts';
import styles from './Topbar.module.css';

/** The project's name in the title bar, as a field that grows with it. */
export function Projektname() {
  const name = useEditor((stand) => stand.project.name);
  const pfad = useEditor((stand) => stand.project.filePath);
  const renameProject = useEditor((stand) => stand.renameProject);

  function umbenennen(getippt: string) {
    // Typing "  Urlaub " gives "Urlaub". An empty field, or the name that it has already, renames
    // nothing.
    const neu = getippt.trim();
    if (neu && neu !== name) renameProject(neu);
  }

  return (
    <Textfeld
      art="still"
      amEnde
      name="Projektname"
      placeholder="Projektname"
      className={styles.name}
      data-tipp={pfad ?? 'Projektname - zum Ändern hineinklicken'}
      wert={name}
      setze={umbenennen}
    />
  );
}
