/*
 * Shows where a hand-over lies and lists the files found there, each as a button that takes it
 * back. It keeps no state: the path comes from `uebergabe`, the list and the actions from `lauf`.
 * Searching again replaces `lauf.ergebnisse`, and a click passes the chosen entry on to
 * `aeZurueckholen`.
 */
import { FolderOpen, RefreshCw } from 'lucide-react';
import { velmo } from '../../bruecke/zugang.ts';
import { groesseText } from '../../lib/medien/text.ts';
import { Hinweis } from '../../ui/Hinweis.tsx';
import { Knopf } from '../../ui/Knopf.tsx';
import styles from './AeDialog.module.css';
import type { AeUebergabe } from './uebergabe.ts';
import type { useUebergabe } from './useUebergabe.ts';

/** The folder in which the clip waits, and what After Effects has put there. */
export function Ergebnisse({
  lauf,
  uebergabe,
  aus,
}: {
  lauf: ReturnType<typeof useUebergabe>;
  uebergabe: AeUebergabe;
  /**
   * Locks searching and taking back while a run is under way, so that no second one starts from
   * here; the folder can still be opened.
   */
  aus: boolean;
}) {
  // `toLocaleTimeString` gives the time of day without the date, also for a result of an earlier
  // day.
  return (
    <section className={styles.ordner}>
      <h3>Übergabeordner</h3>
      <p className={styles.pfad}>{uebergabe.ordner}</p>
      <Hinweis>
        Du kannst dieses Fenster schließen und weiterarbeiten: Öffnest du es für diesen Clip wieder, steht das
        Ergebnis hier.
      </Hinweis>
      <div className={styles.knoepfe}>
        <Knopf icon={FolderOpen} onClick={() => void velmo?.oeffneOrdner(uebergabe.ordner)}>
          Ordner öffnen
        </Knopf>
        <Knopf icon={RefreshCw} disabled={aus} onClick={() => void lauf.ergebnisseSuchen()}>
          Nach Ergebnis sehen
        </Knopf>
      </div>
      {lauf.ergebnisse.map((ergebnis) => (
        <button
          key={ergebnis.pfad}
          type="button"
          className={styles.ergebnis}
          disabled={aus}
          onClick={() => void lauf.aeZurueckholen(ergebnis)}
        >
          <span className={styles.name}>{ergebnis.name}</span>
          <span className={styles.angaben}>
            {groesseText(ergebnis.groesse)} · {new Date(ergebnis.zeit).toLocaleTimeString('de-DE')}
          </span>
          <span className={styles.holen}>zurückholen</span>
        </button>
      ))}
    </section>
  );
}
