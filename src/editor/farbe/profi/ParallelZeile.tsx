/*
 * Lets the user choose whether a step takes the result of the one before it or the same input,
 * with both mixed afterwards. What is stored and what is shown can differ: `parallelMoeglich`
 * judges from all steps whether the place permits it, and the row looks parallel only if the
 * stored flag and that answer agree. The chips for the kind of mixing and the slider for the share
 * depend on this combined state.
 */
import type { VolleGradeWerte } from '../../../lib/farbe/gradewerte.ts';
import { parallelMoeglich } from '../../../lib/farbe/kette.ts';
import { MISCH_ARTEN } from '../../../lib/farbe/tabellen.ts';
import type { GradeWerte } from '../../../lib/projekt/farbtypen.ts';
import { Chip } from '../../../ui/Chip.tsx';
import { Hinweis } from '../../../ui/Hinweis.tsx';
import { Knopf } from '../../../ui/Knopf.tsx';
import { ReglerZeile } from '../../../ui/ReglerZeile.tsx';
import { PROZENT } from '../../regler/formen.ts';
import styles from './ParallelZeile.module.css';

interface ParallelZeileProps {
  /** Values of all steps as they are stored. */
  alle: readonly GradeWerte[];
  nummer: number;
  werte: VolleGradeWerte;
  setze: (felder: Partial<VolleGradeWerte>) => void;
}

/** Whether a step follows the one before it or stands beside it, and how both are mixed then. */
export function ParallelZeile({ alle, nummer, werte, setze }: ParallelZeileProps) {
  const moeglich = parallelMoeglich(alle, nummer);
  // A stored `parallel: true` isn't cleared when the place forbids it. The row then shows the
  // serial state with the reason below, and turns parallel again as soon as `ok` is true.
  const parallel = werte.parallel && moeglich.ok;
  const { mischArt, mischAnteil } = werte;
  // An id that the table doesn't hold falls back to the first entry, so a chip and its help text
  // can still be shown. This concerns the display only; nothing is written here.
  const art = MISCH_ARTEN.find(({ id }) => id === mischArt) ?? MISCH_ARTEN[0];
  // Going parallel passes kind and share along with the flag, so all three reach `setze` in one
  // call. Going serial passes only the flag.
  return (
    <div className={styles.zeile}>
      <div className={styles.knoepfe}>
        <Knopf
          groesse="klein"
          aktiv={!parallel}
          tipp="Dieser Schritt bekommt das Ergebnis des vorigen."
          onClick={() => setze({ parallel: false })}
        >
          Seriell
        </Knopf>
        <Knopf
          groesse="klein"
          aktiv={parallel}
          disabled={!moeglich.ok}
          tipp={
            moeglich.ok
              ? 'Dieser Schritt bekommt dieselbe Eingabe wie der vorige; danach werden beide gemischt.'
              : moeglich.grund
          }
          onClick={() => setze({ parallel: true, mischArt, mischAnteil })}
        >
          Parallel
        </Knopf>
        {parallel &&
          MISCH_ARTEN.map(({ id, name, hilfe }) => (
            <Chip key={id} aktiv={id === art.id} tipp={hilfe} onClick={() => setze({ mischArt: id })}>
              {name}
            </Chip>
          ))}
      </div>
      {!moeglich.ok && <Hinweis>{moeglich.grund}</Hinweis>}
      {parallel && (
        <>
          <ReglerZeile
            name="Anteil"
            wert={mischAnteil}
            min={0}
            max={1}
            schritt={0.01}
            form={PROZENT}
            standard={0.5}
            setze={(wert) => setze({ mischAnteil: wert })}
          />
          <Hinweis>
            {art.hilfe} Bei 0 % bleibt nur der Schritt daneben übrig, bei 100 % wirkt die Mischung ganz.
          </Hinweis>
        </>
      )}
    </div>
  );
}
