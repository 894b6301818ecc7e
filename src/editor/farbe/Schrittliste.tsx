/*
 * Lists the correction steps of the graded clip, each as a row with a button that switches it. The
 * base correction has number 0 and the nodes count from 1; a row hands this number to `schrittAus`
 * to read its state and to `schrittUmschalten` to flip it. A look or controls set on the clip form
 * a last row without a number, switched by `reglerUmschalten`.
 */
import { prozentText } from '../../lib/anzeige/werte.ts';
import { reglerUmschalten, schrittAus, schrittname, schrittUmschalten } from '../../lib/farbe/schritte.ts';
import { lookGesetzt } from '../../lib/looks/einfachlook.ts';
import { Klappe } from '../../ui/Klappe.tsx';
import { Leerzustand } from '../../ui/Leerzustand.tsx';
import { Augenknopf } from './Augenknopf.tsx';
import styles from './Schrittliste.module.css';
import { farbeSchreiben } from './schreiben.ts';
import { type Farbblick, useFarbziel } from './useFarbziel.ts';

/** Below this a step doesn't act in full. */
const VOLL = 0.999;

/** All correction steps of the graded clip in the order in which they act. */
export function Schrittliste() {
  const blick = useFarbziel();
  return (
    <Klappe titel="Korrekturschritte" start>
      {blick ? (
        <ul>
          <KnotenZeile blick={blick} nummer={0} name="Grundkorrektur" />
          {blick.stand.gradeKnoten.map((knoten, i) => (
            <KnotenZeile
              key={knoten.id}
              blick={blick}
              nummer={i + 1}
              name={schrittname(knoten, i + 1)}
              staerke={knoten.staerke}
              art={knoten.herkunft?.art}
            />
          ))}
          {lookGesetzt(blick.clip.farbe) && (
            <Zeile
              name="Filter und Regler"
              aus={blick.clip.farbeAus === true}
              umschalten={() => farbeSchreiben(blick.clip.id, reglerUmschalten)}
            />
          )}
        </ul>
      ) : (
        <Leerzustand titel="Kein Clip gewählt" text="Unten einen Clip anklicken." />
      )}
    </Klappe>
  );
}

interface KnotenZeileProps {
  blick: Farbblick;
  nummer: number;
  name: string;
  /**
   * Left out for the base correction, whose row then counts as full strength.
   */
  staerke?: number;
  /** Who made the step. */
  art?: string;
}

/**
 * The toggle works on the clip and time that `farbeSchreiben` passes to the callback, not on the
 * clip from this render. The row's state comes from `stand`.
 */
function KnotenZeile({ blick: { clip, stand }, nummer, ...rest }: KnotenZeileProps) {
  const umschalten = () => farbeSchreiben(clip.id, (c, zeit) => schrittUmschalten(c, zeit, nummer));
  return <Zeile {...rest} aus={schrittAus(stand, nummer)} umschalten={umschalten} />;
}

/**
 * Without clip and number the row also serves the look entry, which has no number.
 */
interface ZeileProps extends Omit<KnotenZeileProps, 'blick' | 'nummer'> {
  aus: boolean;
  umschalten: () => void;
}

/**
 * A missing `staerke` becomes 1 and shows no percentage. A step at 0.5 lies below `VOLL` and gets
 * one, a step at 0.9995 doesn't.
 */
function Zeile({ name, staerke = 1, art, aus, umschalten }: ZeileProps) {
  return (
    <li className={styles.zeile} data-aus={aus || undefined}>
      <Augenknopf aus={aus} umschalten={umschalten} />
      <span className={styles.name} data-tipp={name}>
        {name}
      </span>
      {art === 'ki' && <span className={styles.marke}>KI</span>}
      {staerke < VOLL && <span className={styles.staerke}>{prozentText(staerke)}</span>}
    </li>
  );
}
