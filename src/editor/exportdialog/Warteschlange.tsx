/*
 * Shows the queue in two parts: first the entries of the plan store that `laeuftAllein` lets
 * through, then the films that the page is still preparing. The buttons of the first part call the
 * host through `velmo` and do nothing where there is none; a film in preparation is cancelled
 * through its own `lauf`. No click changes a row directly: the rows follow the stores.
 */
import { useEffect, useRef } from 'react';
import { useStore } from 'zustand';
import { velmo } from '../../bruecke/zugang.ts';
import { type Exportplaneintrag, kurzerGrund, stehtAus } from '../../lib/export/plan.ts';
import { nameAusPfad } from '../../lib/medien/pfad.ts';
import { Knopf } from '../../ui/Knopf.tsx';
import { type Kommendes, kommendeStore } from '../export/einreihen.ts';
import { exportplanStore, laeuftAllein } from '../export/plan.ts';
import styles from './Warteschlange.module.css';

/**
 * Functions, because the running state needs its entry for the percentage. As a full Record it
 * makes the compiler ask for a word when a new state is added.
 */
const STAND: Record<Exportplaneintrag['stand'], (eintrag: Exportplaneintrag) => string> = {
  wartet: () => 'wartet',
  laeuft: ({ prozent }) => `${prozent} %`,
  fertig: () => 'fertig',
  abgebrochen: () => 'abgebrochen',
  fehler: () => 'Fehler',
};

/** The exports that run one after another, whether this dialog is open or not. What it has started itself shows above. */
export function Warteschlange() {
  // Filtered outside the selector: a fresh array from inside it would count as a changed state on
  // every check.
  const liste = useStore(exportplanStore).filter(laeuftAllein);
  const kommende = useStore(kommendeStore);
  const ende = useRef<HTMLUListElement>(null);
  const anzahl = liste.length + kommende.length;
  // Starts with the present count, so opening the dialog does not scroll.
  const bisher = useRef(anzahl);
  useEffect(() => {
    // What was just put in shows, however long the form above it is.
    if (anzahl > bisher.current) ende.current?.lastElementChild?.scrollIntoView({ block: 'nearest' });
    // Noted after a decrease as well: from 3 to 2 nothing scrolls, and the next rise to 3 does
    // again.
    bisher.current = anzahl;
  }, [anzahl]);
  // Stands below the hooks, which have to run on each render. The refs outlive the empty state, so
  // the first film takes the count from 0 to 1 and is scrolled to.
  if (!anzahl) return null;
  // The button that clears needs at least one entry that is no longer pending. `every` is true for
  // an empty `liste`, so with nothing but films in preparation it stays away.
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
              <p className={styles.wort}>{kurzerGrund(eintrag) || eintrag.hinweis}</p>
            )}
          </li>
        ))}
        {kommende.map((film) => (
          <KommenderFilm key={film.id} {...film} />
        ))}
      </ul>
    </section>
  );
}

/** A film for which the page still draws. */
function KommenderFilm({ pfad, platz }: Kommendes) {
  // Each film has its own store, so its progress redraws this row without the list subscribing to
  // it. A `prozent` of null means waiting, while 0 already counts as running.
  const { text, prozent, lauf } = useStore(platz);
  return (
    <li className={styles.zeile} data-stand={prozent === null ? 'wartet' : 'laeuft'} data-tipp={pfad}>
      <span className={styles.stand}>{prozent === null ? 'wartet' : `${Math.round(prozent)} %`}</span>
      <span className={styles.name}>{nameAusPfad(pfad)}</span>
      <Knopf groesse="klein" onClick={() => lauf?.abbrechen()}>
        Abbrechen
      </Knopf>
      {text && <p className={styles.wort}>{text}</p>}
    </li>
  );
}
