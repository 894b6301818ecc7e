/*
 * Frames the settings tabs as a dialog whose single button merely closes it, since changes have
 * already taken effect by then. The footer shows that note until an error takes its place.
 */
import { Dialog } from '../../ui/Dialog.tsx';
import { Hinweis } from '../../ui/Hinweis.tsx';
import { Knopf } from '../../ui/Knopf.tsx';
import type { DialogProps } from '../dialoge.ts';
import styles from './Einstellungen.module.css';
import { Reitermappe } from './Reitermappe.tsx';
import { useEinstellungsform } from './useEinstellungsform.ts';

/** The settings over the editor or the start page. */
export default function EinstellungenDialog({ onClose }: DialogProps) {
  // While seite is still missing, the dialog opens with an empty body, so it can be closed at any
  // time.
  const { seite, fehler } = useEinstellungsform();
  return (
    <Dialog
      titel="Einstellungen"
      breite={700}
      onClose={onClose}
      fussLinks={fehler ? <Hinweis art="fehler">{fehler}</Hinweis> : 'Jede Änderung gilt sofort.'}
      fuss={
        <Knopf groesse="gross" art="haupt" onClick={onClose}>
          Schließen
        </Knopf>
      }
    >
      {seite && <Reitermappe seite={seite} className={styles.imDialog} />}
    </Dialog>
  );
}
