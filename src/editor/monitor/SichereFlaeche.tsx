import styles from './SichereFlaeche.module.css';

/** What other programs cover of a portrait film with their buttons and words. */
export function SichereFlaeche() {
  return (
    <div className={styles.verdeckt}>
      <div className={styles.frei}>Sichere Fläche</div>
    </div>
  );
}
