import { Dialog as Basis } from '@base-ui/react/dialog';
import { X } from 'lucide-react';
import { type ReactNode, useRef } from 'react';
import styles from './Dialog.module.css';
import { IconKnopf } from './Knopf.tsx';
import { rueckfokus, useFokusende } from './rueckfokus.ts';
import { useOhneVollbild } from './vollbild.ts';

interface DialogProps {
  /** Leave it out when the dialog is only mounted while it is open. */
  offen?: boolean;
  onClose: () => void;
  titel: string;
  /** One sentence under the title. */
  text?: ReactNode;
  /** Buttons at the lower right, the main one last. */
  fuss?: ReactNode;
  /** Stands at the lower left beside the buttons. */
  fussLinks?: ReactNode;
  breite?: number;
  /** Holds it open: what runs in it must come to its end first. */
  fest?: boolean;
  children?: ReactNode;
}

/** A window over the editor for one job. Its head and foot stay in sight while the content scrolls. */
export function Dialog({
  offen = true,
  onClose,
  titel,
  text,
  fuss,
  fussLinks,
  breite = 520,
  fest = false,
  children,
}: DialogProps) {
  useOhneVollbild(offen);
  const fenster = useRef<HTMLDivElement>(null);
  useFokusende(offen, fenster);
  return (
    <Basis.Root open={offen} onOpenChange={(auf) => !auf && !fest && onClose()}>
      <Basis.Portal>
        <Basis.Backdrop data-schleier className={styles.schleier} />
        <Basis.Popup
          ref={fenster}
          data-dialog
          className={styles.dialog}
          style={{ width: breite }}
          // The first control is the one that closes it: nobody came for that.
          initialFocus={() => !fenster.current?.contains(document.activeElement) && fenster.current}
          finalFocus={rueckfokus}
        >
          <header className={styles.kopf}>
            <Basis.Title className={styles.titel}>{titel}</Basis.Title>
            <Basis.Close
              render={<IconKnopf icon={X} tipp="Schließen" />}
              style={{ visibility: fest ? 'hidden' : undefined }}
            />
          </header>
          {text && <Basis.Description className={styles.text}>{text}</Basis.Description>}
          {children && <div className={styles.inhalt}>{children}</div>}
          {(fuss || fussLinks) && (
            <footer className={styles.fuss}>
              <div className={styles.fussLinks}>{fussLinks}</div>
              {fuss}
            </footer>
          )}
        </Basis.Popup>
      </Basis.Portal>
    </Basis.Root>
  );
}
