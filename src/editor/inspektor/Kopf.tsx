import styles from './Kopf.module.css';

interface KopfProps {
  /** Tells what kind of thing it is. */
  farbe?: string;
  titel: string;
  zusatz: string;
}

/** Names the thing that the inspector shows. */
export function Kopf({ farbe, titel, zusatz }: KopfProps) {
  return (
    <header className={styles.kopf}>
      {farbe && <span className={styles.chip} style={{ background: farbe }} />}
      <h3 className={styles.titel} data-tipp={titel}>
        {titel}
      </h3>
      <p className={styles.zusatz}>{zusatz}</p>
    </header>
  );
}
