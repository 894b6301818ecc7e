/*
 * Shows the settings tabs under a heading, with an error above them instead of in a footer.
 */
import { Hinweis } from '../../ui/Hinweis.tsx';
import styles from './Einstellungen.module.css';
import { Reitermappe } from './Reitermappe.tsx';
import { useEinstellungsform } from './useEinstellungsform.ts';

/** The same settings as a view of the start page. */
export default function EinstellungenSeite() {
  const { seite, fehler } = useEinstellungsform();
  // Until there are values nothing is drawn, not even the heading or an error.
  if (!seite) return null;
  return (
    <div className={styles.seite}>
      <h1 className={styles.titel}>Einstellungen</h1>
      {fehler && <Hinweis art="fehler">{fehler}</Hinweis>}
      <Reitermappe seite={seite} />
    </div>
  );
}
