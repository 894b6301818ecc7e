/*
 * Shows a notice in the status line while platznotStore holds a number of gigabytes, and offers to
 * write just that number as the new cache limit.
 */
import { useStore } from 'zustand';
import { Knopf } from '../../ui/Knopf.tsx';
import { platznotStore } from '../medien/platznot.ts';
import { einstellungenSchreiben } from '../programm/einstellungsstand.ts';
import { editorStore } from '../store/store.ts';
import styles from './Statusleiste.module.css';

/** Tells that the project's working copies exceed the cache's limit, and raises it at a press; else nothing. */
export function Platznot() {
  const gb = useStore(platznotStore, (stand) => stand.gb);
  // Null means that nothing is short. Past this line gb is a number, which the button hands to
  // erhoehen.
  if (gb === null) return null;

  async function erhoehen(cacheGrenzeGb: number) {
    // Awaited first: if writing the settings rejects, the notice stays and no message claims the
    // new limit.
    await einstellungenSchreiben({ cacheGrenzeGb });
    platznotStore.setState({ gb: null });
    editorStore.getState().setStatus(`Der Zwischenspeicher darf jetzt ${cacheGrenzeGb} GB belegen.`);
  }
  return (
    <span className={styles.meldung}>
      <span
        className={styles.warnung}
        data-tipp="Für dieses Projekt ist die Grenze zu klein: Seine Arbeitskopien würden immer wieder gelöscht und neu berechnet."
      >
        Zwischenspeicher zu klein
      </span>
      <Knopf groesse="klein" onClick={() => void erhoehen(gb)}>
        Auf {gb} GB erhöhen
      </Knopf>
    </span>
  );
}
