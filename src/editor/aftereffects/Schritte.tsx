import { aeSchritte } from '../../lib/aftereffects/worte.ts';
import styles from './AeDialog.module.css';
import type { Uebergabephase } from './useUebergabe.ts';

/** The step that is the user's turn. */
const DRAN: Partial<Record<Uebergabephase, number>> = { bereit: 1, uebergeben: 3 };
/** What After Effects leaves to the user. */
const VON_HAND = [3, 4];

/** The way of a clip there and back, with the step at which it is now. */
export function Schritte({ mitAlpha, phase }: { mitAlpha: boolean; phase: Uebergabephase }) {
  return (
    <section className={styles.schritte}>
      <h3>So läuft es</h3>
      <ol>
        {aeSchritte(mitAlpha).map(({ nr, text }) => (
          <li key={nr} aria-current={nr === DRAN[phase] ? 'step' : undefined}>
            <span className={styles.nummer}>{nr}</span>
            <span>
              {text}
              {VON_HAND.includes(nr) && <em> von Hand</em>}
            </span>
          </li>
        ))}
      </ol>
    </section>
  );
}
