/*
 * Draws two decorative line pictures for the action cards, as static SVG without props or state.
 * Both share one viewBox and one root class, and the stylesheet colours the shapes by their
 * classes.
 */
import styles from './Aktionsbild.module.css';

/** A picture, a video and a sound on their way into a project. */
export function Materialbild() {
  // SVG paints in document order, so the front card comes last and covers the two tilted ones.
  // Those turn about a point near their own middle (5 + 66 / 2 = 38).
  return (
    <svg viewBox="0 0 188 84" className={styles.material} aria-hidden>
      <g transform="rotate(-8 38 52)">
        <rect x="5" y="26" width="66" height="50" rx="8" />
        <circle cx="54" cy="40" r="4.5" className={styles.bild} />
        <path d="m11 68 15-19a3 3 0 0 1 4.7 0l8 10 4.3-5a3 3 0 0 1 4.6.1L62 68z" className={styles.bild} />
      </g>
      <g transform="rotate(8 150 52)">
        <rect x="117" y="26" width="66" height="50" rx="8" />
        <path d="M130 48v6m8-14v22m8-17v12m8-23v34m8-26v18m8-12v6" className={styles.ton} />
      </g>
      <rect x="55" y="8" width="78" height="58" rx="9" className={styles.vorn} />
      <path
        d="M86 27v20c0 1.6 1.8 2.6 3.1 1.7l15.3-10c1.2-.8 1.2-2.6 0-3.4l-15.3-10c-1.3-.9-3.1.1-3.1 1.7z"
        className={styles.video}
      />
    </svg>
  );
}

/** A project as it was left: its picture, its clips, and where one was. */
export function Projektbild() {
  // The playhead at x 125 halves the card (67 + 116 / 2) and is drawn last, to lie over the clips.
  return (
    <svg viewBox="0 0 188 84" className={styles.material} aria-hidden>
      <rect x="67" y="4" width="116" height="76" rx="9" className={styles.vorn} />
      <path d="M67 45h116" />
      <path d="m98 38 14-16a3 3 0 0 1 4.6 0l8 9 4.3-4a3 3 0 0 1 4.4.2L144 38z" className={styles.bild} />
      <circle cx="149" cy="17" r="4" className={styles.bild} />
      <path d="M78 56h24m10 0h30m10 0h20" className={styles.clips} />
      <path d="M78 68h50m10 0h22" className={styles.toene} />
      <path d="M125 45v35" className={styles.kopf} />
    </svg>
  );
}
