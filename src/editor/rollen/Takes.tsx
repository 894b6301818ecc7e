/*
 * Lists takes by their ids in one key group, at first no more than `gezeigt` of them, and adds a
 * button that switches between this short list and the whole.
 */
import { useState } from 'react';
import type { Bausteinrolle } from '../../lib/projekt/typen.ts';
import { Knopf } from '../../ui/Knopf.tsx';
import { tastengruppe } from '../../ui/tabhalt.ts';
import styles from './Rollen.module.css';
import { Take } from './Take.tsx';

interface TakesProps {
  ids: readonly string[];
  /** So many show until the user wants to see all. */
  gezeigt: number;
  rolle?: { art: Bausteinrolle; name: string };
  zeigen?: ((assetId: string) => void) | undefined;
}

/** Recordings side by side. */
export function Takes({ ids, gezeigt, rolle, zeigen }: TakesProps) {
  const [alle, setAlle] = useState(false);
  // With 12 ids and 8 shown this is 4, and the button reads "+4 zeigen". At zero or below there is
  // nothing to unfold, so the button is left out.
  const weitere = ids.length - gezeigt;
  return (
    <>
      <div className={styles.takes} {...tastengruppe('Takes')}>
        {ids.slice(0, alle ? undefined : gezeigt).map((id) => (
          <Take key={id} id={id} rolle={rolle} zeigen={zeigen} />
        ))}
      </div>
      {weitere > 0 && (
        <Knopf art="still" groesse="klein" className={styles.mehr} onClick={() => setAlle(!alle)}>
          {alle ? 'Weniger zeigen' : `+${weitere} zeigen`}
        </Knopf>
      )}
    </>
  );
}
