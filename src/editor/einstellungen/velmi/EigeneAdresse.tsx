/*
 * Shows the field for a different service address and, below it, an error notice if the stored
 * address doesn't pass `istSicher`. An empty address means the provider's own, so it brings no
 * notice.
 */
import { useId } from 'react';
import { BASIS, istSicher, UNSICHER } from '../../../lib/ki/dienst.ts';
import { Hinweis } from '../../../ui/Hinweis.tsx';
import { Textfeld } from '../../../ui/Textfeld.tsx';
import { Zeile } from '../Zeile.tsx';
import styles from './Velmi.module.css';

interface EigeneAdresseProps {
  basis: string;
  /**
   * Gets the text without spaces at its ends, so a field of blanks counts as empty.
   */
  setze: (basis: string) => void;
}

/** Another address for the requests. It counts once it is whole: key and texts go there. */
export function EigeneAdresse({ basis, setze }: EigeneAdresseProps) {
  // Ties the label of the row to the input.
  const feld = useId();
  return (
    <>
      <Zeile
        name="Eigene Adresse"
        hinweis="Leer = der Anbieter selbst. Nur https. Für einen eigenen Vermittlungsdienst."
        fuer={feld}
      >
        <Textfeld
          id={feld}
          className={styles.breit}
          wert={basis}
          setze={(text) => setze(text.trim())}
          amEnde
          placeholder={BASIS}
        />
      </Zeile>
      {basis && !istSicher(basis) && <Hinweis art="fehler">{UNSICHER}</Hinweis>}
    </>
  );
}
