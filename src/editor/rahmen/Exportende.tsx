import { useEffect } from 'react';
import { useStore } from 'zustand';
import { createStore } from 'zustand/vanilla';
import { velmo } from '../../bruecke/zugang.ts';
import { mitWort } from '../../lib/anzeige/zahlen.ts';
import { type Exportplaneintrag, stehtAus } from '../../lib/export/plan.ts';
import { Knopf } from '../../ui/Knopf.tsx';
import { dialogStore, dialogZeigen } from '../dialoge.ts';
import { exportplanStore, laeuftAllein } from '../export/plan.ts';
import styles from './Statusleiste.module.css';

/** Ended exports that the user knows of. */
const bekannteStore = createStore<readonly string[]>()(() => []);

const merken = (eintraege: readonly Exportplaneintrag[]) =>
  bekannteStore.setState([...bekannteStore.getState(), ...eintraege.map(({ id }) => id)], true);

/**
 * Exports that have ended while the user did something else, with the way to them. They stand here until somebody goes
 * there, since the next word of the status line covers the news.
 */
export function Exportende() {
  const liste = useStore(exportplanStore);
  const imDialog = useStore(dialogStore, ({ offen }) => offen.some(({ name }) => name === 'export'));
  const bekannte = useStore(bekannteStore);
  const neue = liste.filter(
    (eintrag) => laeuftAllein(eintrag) && !stehtAus(eintrag) && !bekannte.includes(eintrag.id),
  );
  useEffect(() => {
    // The dialog has them all in its list.
    if (imDialog && neue.length > 0) merken(neue);
  }, [imDialog, neue]);
  const fertige = neue.filter(({ stand }) => stand === 'fertig');
  const gescheiterte = neue.filter(({ stand }) => stand === 'fehler');

  function zeigen() {
    void velmo?.reveal(fertige.at(-1)!.pfad);
    merken(fertige);
  }
  return (
    <>
      {gescheiterte.length > 0 && (
        <span className={styles.meldung}>
          <span className={styles.warnung}>
            {mitWort(gescheiterte.length, 'Export', 'Exporte')} fehlgeschlagen
          </span>
          <Knopf groesse="klein" onClick={() => dialogZeigen('export')}>
            Ansehen
          </Knopf>
        </span>
      )}
      {fertige.length > 0 && (
        <span className={styles.meldung}>
          {mitWort(fertige.length, 'Export', 'Exporte')} fertig
          <Knopf groesse="klein" onClick={zeigen}>
            Ordner öffnen
          </Knopf>
        </span>
      )}
    </>
  );
}
