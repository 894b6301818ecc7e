/*
 * Lists the steps that come after the one the simple sliders work on, each with a switch and a
 * strength. Steps are addressed by number, where 0 is the clip's own grade and n is entry n - 1 of
 * `gradeKnoten`, and changes go through `farbeSchreiben`.
 */
import {
  einfachschritt,
  schrittAus,
  schrittname,
  schrittUmschalten,
  staerkeSetzen,
} from '../../../lib/farbe/schritte.ts';
import { Hinweis } from '../../../ui/Hinweis.tsx';
import { ReglerZeile } from '../../../ui/ReglerZeile.tsx';
import { PROZENT } from '../../regler/formen.ts';
import { Augenknopf } from '../Augenknopf.tsx';
import { farbeSchreiben } from '../schreiben.ts';
import type { Farbblick } from '../useFarbziel.ts';
import styles from './FarbeEinfach.module.css';

/** The further steps of a clip, which can be weakened and switched off here. */
export function LiegtDarunter({ clip, stand }: Pick<Farbblick, 'clip' | 'stand'>) {
  const erster = einfachschritt(stand);
  // The step number works directly as the start of the slice: with `erster` 0 all entries remain,
  // with `erster` 1 entry 0 is left out, because that is step 1 itself.
  const gradeKnoten = stand.gradeKnoten.slice(erster);
  if (!gradeKnoten.length) return null;
  return (
    <section>
      <h3>Liegt darunter</h3>
      <Hinweis>
        {gradeKnoten.length === 1
          ? 'Ein weiterer Korrekturschritt wirkt unter diesen Reglern. Hier lässt er sich ab- und zuschalten und abschwächen; zum Ändern der Werte oben auf '
          : `${gradeKnoten.length} weitere Korrekturschritte wirken unter diesen Reglern. Hier lässt sich jeder ab- und zuschalten und abschwächen; zum Ändern der Werte oben auf `}
        <b>Profi</b> umschalten.
      </Hinweis>
      {gradeKnoten.map((knoten, i) => {
        const { id, staerke, herkunft } = knoten;
        // Turns the position in the shortened list back into a step number: with `erster` 1, the
        // first row is step 2, which is entry 1 of the full list. The switch, the strength and the
        // name all depend on this number.
        const nummer = erster + i + 1;
        const aus = schrittAus(stand, nummer);
        // The row is keyed by the step's id and not by its number, so it stays with its step when
        // the numbers shift. A step without a stored strength shows as 1, full effect.
        return (
          <div key={id} className={styles.schritt} data-aus={aus || undefined}>
            <p>
              <Augenknopf
                aus={aus}
                umschalten={() => farbeSchreiben(clip.id, (c, zeit) => schrittUmschalten(c, zeit, nummer))}
              />
              <span className={styles.schrittname}>{schrittname(knoten, nummer)}</span>
              {herkunft?.art === 'ki' && (
                <span className={styles.marke} data-tipp={herkunft.modellVersion ?? 'automatisch'}>
                  {herkunft.vonHandGeaendert ? 'auto · geändert' : 'auto'}
                </span>
              )}
            </p>
            <ReglerZeile
              name="Stärke"
              wert={staerke ?? 1}
              min={0}
              max={1}
              schritt={0.01}
              form={PROZENT}
              standard={1}
              setze={(neu) => farbeSchreiben(clip.id, (c, zeit) => staerkeSetzen(c, zeit, nummer, neu))}
            />
          </div>
        );
      })}
    </section>
  );
}
