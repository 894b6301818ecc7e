import { useLayoutEffect, useRef } from 'react';
import { zeitcodeText } from '../../../lib/zeitachse/zeitcode.ts';
import { textSchreiben } from '../../ansicht/textSchreiben.ts';
import { editorStore } from '../../store/store.ts';
import styles from './Zeitanzeige.module.css';

/** The playhead's time. It follows the store by itself, so that the bar around it rests while a film plays. */
export function Zeitanzeige() {
  const text = useRef<HTMLOutputElement>(null);
  useLayoutEffect(() => {
    const schreiben = () => {
      const { playhead, project } = editorStore.getState();
      textSchreiben(text.current, zeitcodeText(playhead, project.settings.fps));
    };
    schreiben();
    return editorStore.subscribe(schreiben);
  }, []);
  return <output ref={text} className={styles.zeit} aria-label="Abspielkopf" aria-live="off" />;
}
