/*
 * Tells in a few words whether the open project is saved, and in the tip why not. The hook joins
 * the project's mark and unsaved state with the last save error; the display builds on it.
 */
import { useStore } from 'zustand';
import { AUFGEHOBEN } from '../../lib/projektdatei/worte.ts';
import { einstellungsStore } from '../programm/einstellungsstand.ts';
import { nachtragStore } from '../projekt/nachtrag.ts';
import { allesAufgehoben, speicherfehlerStore } from '../projekt/speichern.ts';
import { useEditor } from '../store/useEditor.ts';
import styles from './Speicherstand.module.css';

/** Why the open project is not saved; null as long as saving works. */
export function useSpeicherfehler(): string | null {
  const marke = useEditor((stand) => stand.projektMarke);
  const offen = useEditor((stand) => stand.dirty);
  const nachgetragen = useStore(nachtragStore, (stand) => stand?.marke === marke);
  const fehler = useStore(speicherfehlerStore);
  // An error counts only while something is still unsaved and its mark is that of the open
  // project. One left over from another project stays silent.
  return (offen || nachgetragen) && fehler?.marke === marke ? fehler.text : null;
}

/** Whether the project is saved. */
export function Speicherstand() {
  const fehler = useSpeicherfehler();
  // An error makes it open even when dirty is false, as with a nachtrag alone.
  const offen = useEditor((stand) => stand.dirty) || fehler !== null;
  // Only an explicit false turns this off; settings not yet read count as automatic.
  const vonSelbst = useStore(einstellungsStore, (stand) => stand?.autoSpeichern !== false);
  const ausweg =
    fehler &&
    [fehler, allesAufgehoben() && AUFGEHOBEN, 'Mit „Speichern unter…" wählst du einen anderen Ort.']
      .filter(Boolean)
      .join('\n');
  return (
    <span
      className={styles.stand}
      data-offen={offen || undefined}
      data-fehler={fehler !== null || undefined}
      data-tipp={ausweg ?? (offen ? 'Ungespeicherte Änderungen' : 'Projekt gespeichert')}
    >
      <span>{offen ? 'Änderungen offen' : vonSelbst ? 'Automatisch gespeichert' : 'Gespeichert'}</span>
    </span>
  );
}
