/*
 * Renders the finding of a colour tool as a report: its warnings, then the steps with a check
 * where something was done and a minus where not, then the number of measured places. It keeps no
 * state and shows the finding as it comes in.
 */
import { Check, Minus } from 'lucide-react';
import { Hinweis } from '../../../ui/Hinweis.tsx';
import { Icon } from '../../../ui/Icon.tsx';
import styles from './FarbWerkzeuge.module.css';
import type { Werkzeugbefund } from './rechnen.ts';

/** What a tool has looked at, and what it has done. */
export function Werkzeugbericht({ vorschlag, proben, hinweise }: Werkzeugbefund) {
  // Warning texts and step names double as React keys, so neither may repeat within one finding.
  return (
    <section className={styles.bericht}>
      <h3>Was gemacht wurde</h3>
      {hinweise.map((hinweis) => (
        <Hinweis key={hinweis} art="warnung">
          {hinweis}
        </Hinweis>
      ))}
      <ul>
        {vorschlag.schritte.map(({ was, getan, text }) => (
          <li key={was} data-getan={getan}>
            <Icon bild={getan ? Check : Minus} groesse={14} />
            <p>
              <b>{was}</b> {text}
            </p>
          </li>
        ))}
      </ul>
      <Hinweis>
        Gemessen an {proben === 1 ? 'einer Stelle' : `${proben} Stellen`} des Clips (fest, nicht am
        Abspielkopf) — derselbe Clip ergibt immer denselben Vorschlag.
      </Hinweis>
    </section>
  );
}
