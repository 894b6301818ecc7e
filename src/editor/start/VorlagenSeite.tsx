/*
 * Shows the entries of `projektVorlagen` as buttons with a small preview; a click hands the entry
 * to `vorlageOeffnen`, which begins the project. The component keeps no state.
 */
import { PROJEKT_VORGABEN } from '../../lib/projekt/neu.ts';
import { projektVorlagen } from '../../lib/start/tabelle.ts';
import { Seite } from '../../ui/Seite.tsx';
import { vorlageOeffnen } from './beginnen.ts';
import styles from './VorlagenSeite.module.css';

/** Projects that are already set up. */
export function VorlagenSeite() {
  return (
    <Seite titel="Vorlagen" satz="Fertig eingerichtet — ein Klick, und du kannst schneiden.">
      <div className={styles.reihe}>
        {projektVorlagen.map((vorlage) => {
          // `vorgabe` is the key of a preset, so preview and new project share one source for the
          // size. Only the ratio is passed on: 1920 by 1080 gives about 1.78, a square gives 1.
          const { width, height } = PROJEKT_VORGABEN[vorlage.vorgabe];
          return (
            <button
              key={vorlage.name}
              type="button"
              className={styles.karte}
              onClick={() => vorlageOeffnen(vorlage)}
            >
              <span className={styles.buehne} data-farbe={vorlage.farbe}>
                <span className={styles.rahmen} style={{ '--seiten': width / height }}>
                  {vorlage.titel && (
                    <span className={styles.band} data-lage={vorlage.titel.lage}>
                      {vorlage.titel.text}
                    </span>
                  )}
                </span>
              </span>
              <strong>{vorlage.name}</strong>
              <span className={styles.info}>{vorlage.info}</span>
            </button>
          );
        })}
      </div>
    </Seite>
  );
}
