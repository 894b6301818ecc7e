import { useEffect, useRef } from 'react';
import { useStore } from 'zustand';
import { velmo } from '../../bruecke/zugang.ts';
import { type Exportplaneintrag, stehtAus } from '../../lib/export/plan.ts';
import { Knopf } from '../../ui/Knopf.tsx';
import { exportplanStore, laeuftAllein } from '../export/plan.ts';
import styles from './Warteschlange.module.css';

const STAND: Record<Exportplaneintrag['stand'], (eintrag: Exportplaneintrag) => string> = {
  wartet: () => 'wartet',
  laeuft: ({ prozent }) => `${prozent} %`,
  fertig: () => 'fertig',
  abgebrochen: () => 'abgebrochen',
  fehler: () => 'Fehler',
};

/** The exports that run one after another, whether this dialog is open or not. What it has started itself shows above. */
export function Warteschlange() {
  const liste = useStore(exportplanStore).filter(laeuftAllein);
  const ende = useRef<HTMLUListElement>(null);
  const bisher = useRef(liste.length);
  useEffect(() => {
    // What was just put in shows, however long the form above it is.
    if (liste.length > bisher.current) ende.current?.lastElementChild?.scrollIntoView({ block: 'nearest' });
    bisher.current = liste.length;
  }, [liste.length]);
  if (!liste.length) return null;
  return (
    <section className={styles.schlange} aria-label="Warteschlange">
      <header className={styles.kopf}>
        <h3>Warteschlange</h3>
        {!liste.every(stehtAus) && (
          <Knopf art="still" groesse="klein" onClick={() => void velmo?.exportPlanAufraeumen()}>
            Erledigte wegräumen
          </Knopf>
        )}
      </header>
      <ul ref={ende}>
        {liste.map((eintrag) => (
          <li key={eintrag.id} className={styles.zeile} data-stand={eintrag.stand} data-tipp={eintrag.pfad}>
            <span className={styles.stand}>{STAND[eintrag.stand](eintrag)}</span>
            <span className={styles.name}>{eintrag.name}</span>
            {stehtAus(eintrag) && (
              <Knopf groesse="klein" onClick={() => void velmo?.exportPlanAbbrechen(eintrag.id)}>
                Abbrechen
              </Knopf>
            )}
            {eintrag.stand === 'fertig' && (
              <Knopf groesse="klein" onClick={() => void velmo?.reveal(eintrag.pfad)}>
                Zeigen
              </Knopf>
            )}
            {eintrag.stand === 'laeuft' && (
              <span className={styles.balken} style={{ scale: `${eintrag.prozent / 100} 1` }} />
            )}
            {(eintrag.fehler || eintrag.hinweis) && (
              <p className={styles.wort}>{eintrag.fehler.split('\n')[0] || eintrag.hinweis}</p>
            )}
          </li>
        ))}
      </ul>
    </section>
  );
}
