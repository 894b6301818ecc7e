/*
 * Shows the recordings of one role and takes in new ones, either files or recordings already in
 * the project. Files from the dialog or from a drop go through `inRolleImportieren`, whose
 * progress comes back through `importStore`; a dragged asset is only assigned to the role in the
 * editor store. The component itself remembers just whether something is held over it.
 */
import { Plus } from 'lucide-react';
import { type DragEvent, useState } from 'react';
import { useStore } from 'zustand';
import { velmo } from '../../bruecke/zugang.ts';
import type { Bausteinrolle } from '../../lib/projekt/typen.ts';
import { BAUSTEIN_ROLLEN } from '../../lib/regie/bausteine.ts';
import { Fortschrittsbalken } from '../../ui/Fortschrittsbalken.tsx';
import { IconKnopf } from '../../ui/Knopf.tsx';
import { bringtDateien, dateipfade } from '../medien/dateipfade.ts';
import { importStore, inRolleImportieren, type Rollenimport } from '../regie/rollenimport.ts';
import { editorStore } from '../store/store.ts';
import { dragPayloadLesen } from '../ziehen/halter.ts';
import { ziehdatenLesen } from '../ziehen/ziehdaten.ts';
import styles from './Rollen.module.css';
import { Takes } from './Takes.tsx';

/** So many recordings a field shows at first. */
const GEZEIGT = 6;

interface RollenfeldProps {
  art: Bausteinrolle;
  name: string;
  ids: readonly string[];
  /** What stands beside the name: how much lies here. */
  anzahl: string;
  /** What it says while nothing lies here. */
  leer: string;
  waehlenTipp: string;
  /** Colour of the name. */
  farbe?: string;
  /** Shows a recording elsewhere. */
  zeigen?: (assetId: string) => void;
}

/** One role of an ad: recordings are dropped here, chosen, watched and taken out again. */
export function Rollenfeld({ art, name, ids, anzahl, leer, waehlenTipp, farbe, zeigen }: RollenfeldProps) {
  const [darueber, setDarueber] = useState(false);
  // Picks out the import of this role alone, so progress in another role does not redraw this
  // field.
  const importiert = useStore(importStore, (alle) => alle[art]);
  // The role must be listed in `BAUSTEIN_ROLLEN`; for an unknown one the destructuring would
  // throw.
  const { was } = BAUSTEIN_ROLLEN.find((rolle) => rolle.art === art)!;

  async function waehlen() {
    // Without the bridge or without a chosen file there is no path, and no import begins.
    const pfade = await velmo?.importMedia();
    if (pfade?.length) await inRolleImportieren(art, pfade);
  }

  function ziehen(zug: DragEvent) {
    // Browsers hide the contents of a drag until it is dropped, so the kind is read from
    // `dragPayloadLesen` here. Returning before `preventDefault` leaves the drag unaccepted, and
    // the field is not marked as a target.
    if (!bringtDateien(zug) && dragPayloadLesen()?.kind !== 'asset') return;
    zug.preventDefault();
    setDarueber(true);
  }

  function ablegen(zug: DragEvent) {
    zug.preventDefault();
    setDarueber(false);
    // On the drop itself the data can be read from the event. Files are checked first and win over
    // an asset; anything else is ignored.
    const daten = ziehdatenLesen(zug.dataTransfer);
    if (bringtDateien(zug)) void inRolleImportieren(art, dateipfade(zug.dataTransfer));
    else if (daten?.kind === 'asset') editorStore.getState().bausteineZuordnen(art, [daten.assetId]);
  }

  return (
    <section
      aria-label={name}
      className={styles.rolle}
      data-darueber={darueber || undefined}
      onDragOver={ziehen}
      onDragLeave={() => setDarueber(false)}
      onDrop={ablegen}
    >
      <header data-tipp={ids.length ? was : undefined}>
        <strong style={{ color: farbe }}>{name}</strong>
        <span className={styles.anzahl}>{anzahl}</span>
        <IconKnopf icon={Plus} groesse="klein" tipp={waehlenTipp} onClick={waehlen} />
      </header>
      {ids.length > 0 ? (
        <Takes ids={ids} gezeigt={GEZEIGT} rolle={{ art, name }} zeigen={zeigen} />
      ) : (
        <p>{was}</p>
      )}
      {importiert ? (
        <div className={styles.stand}>
          <Importstand stand={importiert} inRolle={ids.length} />
        </div>
      ) : (
        !ids.length && <span className={styles.leer}>{darueber ? 'loslassen' : leer}</span>
      )}
    </section>
  );
}

/**
 * While the import runs, 3 of 4 files fill the bar to 0.75, and with a total of 0 the share is
 * null instead of a division by zero. Afterwards the text stays with the counts, where `fertig`
 * stands in for a total of 0. Unreadable files are mentioned in both cases, but only if there are
 * some.
 */
function Importstand({ stand, inRolle }: { stand: Rollenimport; inRolle: number }) {
  const { fertig, von, unlesbar, name, laeuft } = stand;
  const dazu = unlesbar ? ` · ${unlesbar} nicht lesbar` : '';
  return laeuft ? (
    <Fortschrittsbalken
      text={`${fertig} von ${von} gelesen${dazu}`}
      anteil={von ? fertig / von : null}
      rest={name}
    />
  ) : (
    <>
      {fertig} von {von || fertig} erfasst · {inRolle} in der Rolle{dazu}
    </>
  );
}
