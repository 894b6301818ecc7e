/*
 * Draws the steps of a grade as a chain of buttons from source to output and reports clicks
 * through callbacks, changing nothing itself. Position 0 is the base correction held by `stand`
 * itself; the positions after it are the entries of `gradeKnoten`, shifted by one. That position
 * is the number used in `gewaehlt`, in the callbacks and in the helpers that read a step.
 */
import { Plus } from 'lucide-react';
import { Fragment } from 'react';
import { gradeAktiv } from '../../../lib/farbe/aktiv.ts';
import type { Farbstand } from '../../../lib/farbe/farbkeyframes.ts';
import { schrittAus, schrittwerte } from '../../../lib/farbe/schritte.ts';
import { Chipreihe } from '../../../ui/Chipreihe.tsx';
import { IconKnopf } from '../../../ui/Knopf.tsx';
import { klassen } from '../../../ui/klassen.ts';
import styles from './Knotenleiste.module.css';
import { knotenNummer } from './knoten.ts';

interface KnotenleisteProps {
  stand: Farbstand;
  /**
   * Counted from 0, unlike an index into `gradeKnoten`, where the same step stands one place
   * lower.
   */
  gewaehlt: number;
  waehlen: (nummer: number) => void;
  /**
   * Called on a double click. The browser sends the two single clicks first, so `waehlen` has
   * already run for the same step.
   */
  umschalten: (nummer: number) => void;
  anhaengen: () => void;
  /**
   * A right click on the first step calls this too, with 0, although the tip offers deleting only
   * from 1 on.
   */
  loeschen: (nummer: number) => void;
}

/** The steps of a grade in a row, as the picture goes through them. */
export function Knotenleiste({
  stand,
  gewaehlt,
  waehlen,
  umschalten,
  anhaengen,
  loeschen,
}: KnotenleisteProps) {
  // With two entries in `gradeKnoten` the row has three names, and the one at `i` = 2 belongs to
  // `gradeKnoten[1]`. This is why the key below reads `i - 1` and needs a fixed word for the first
  // step.
  const namen = ['Korrektur', ...stand.gradeKnoten.map(({ name }) => name)];
  return (
    <div className={styles.leiste} data-zeigerbereich="tl">
      <Chipreihe name="Knoten" aktiv={`${gewaehlt} von ${namen.length}`}>
        <div className={styles.kette}>
          <span className={styles.ende} data-tipp="Quelle" />
          {namen.map((name, i) => {
            // The dot in the button tests these values with `aus` set to false, so a step that is
            // switched off still shows whether it holds a correction.
            const werte = schrittwerte(stand, i);
            // The first step has none before it to run beside, so it is never drawn as parallel,
            // whatever its values say.
            const parallel = i > 0 && werte.parallel === true;
            const nummer = knotenNummer(i);
            // Parts that don't apply are false and get filtered out before joining, so no empty
            // separators remain.
            const tipp = [
              `Knoten ${nummer}`,
              parallel && 'parallel zum vorigen',
              'Klick wählt',
              'Doppelklick schaltet an/aus',
              i > 0 && 'Rechtsklick löscht',
            ];
            return (
              <Fragment key={stand.gradeKnoten[i - 1]?.id ?? 'erster'}>
                <span className={klassen(styles.strich, parallel && styles.doppelt)} />
                <button
                  type="button"
                  className={klassen(styles.knoten, parallel && styles.parallel)}
                  aria-pressed={i === gewaehlt}
                  data-aus={schrittAus(stand, i) || undefined}
                  data-tipp={tipp.filter(Boolean).join(' · ')}
                  onClick={() => waehlen(i)}
                  onDoubleClick={() => umschalten(i)}
                  onContextMenu={(klick) => {
                    // Keeps the browser's own menu from opening over the chain.
                    klick.preventDefault();
                    loeschen(i);
                  }}
                >
                  <span className={styles.nummer}>
                    {nummer}
                    {parallel && ' ∥'}
                    <span
                      className={styles.punkt}
                      data-aktiv={gradeAktiv({ ...werte, aus: false }) || undefined}
                    />
                  </span>
                  <span className={styles.name}>{name}</span>
                </button>
              </Fragment>
            );
          })}
          <span className={styles.strich} />
          <IconKnopf
            icon={Plus}
            art="normal"
            groesse="klein"
            tipp="Seriellen Knoten hinzufügen – die Korrektur in Stufen aufbauen"
            onClick={anhaengen}
          />
          <span className={styles.strich} />
          <span className={styles.ende} data-tipp="Ausgabe" />
        </div>
      </Chipreihe>
    </div>
  );
}
