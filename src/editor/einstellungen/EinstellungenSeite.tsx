import { useState } from 'react';
import { Hinweis } from '../../ui/Hinweis.tsx';
import { Knopf } from '../../ui/Knopf.tsx';
import styles from './Einstellungen.module.css';
import { Reitermappe } from './Reitermappe.tsx';
import { useEinstellungsform } from './useEinstellungsform.ts';

/** The same settings as a view of the start page. */
export default function EinstellungenSeite() {
  const { seite, geaendert, fehler, speichern } = useEinstellungsform();
  const [gespeichert, setGespeichert] = useState(false);
  if (!seite) return null;
  const stand = geaendert ? 'Noch nicht gespeichert' : gespeichert && 'Einstellungen gespeichert.';
  return (
    <div className={styles.seite}>
      <h1 className={styles.titel}>Einstellungen</h1>
      <Reitermappe seite={seite} />
      <footer className={styles.fuss}>
        {fehler && <Hinweis art="fehler">{fehler}</Hinweis>}
        <span className={styles.stand} role="status">
          {stand}
        </span>
        <Knopf groesse="gross" art="haupt" onClick={async () => setGespeichert(await speichern())}>
          Speichern
        </Knopf>
      </footer>
    </div>
  );
}
