/*
 * Fills the title bar of the start page with the brand, the project search, the update bell and
 * the settings. The search field writes to the editor store, where the views below read the text.
 * The window controls are passed through untouched, null included.
 */
import { Bell, Search, Settings } from 'lucide-react';
import { IconKnopf } from '../../ui/Knopf.tsx';
import { Logo } from '../../ui/Logo.tsx';
import { Textfeld } from '../../ui/Textfeld.tsx';
import { type Fenstersteuerung, Titelleiste } from '../../ui/Titelleiste.tsx';
import { dialogZeigen } from '../dialoge.ts';
import { anzeigeFassung, titelMitProdukt, useFassung } from '../programm/fassung.ts';
import { useEditor } from '../store/useEditor.ts';
import styles from './Startleiste.module.css';

/** The title bar over the start page. */
export function Startleiste({ fenster }: { fenster: Fenstersteuerung | null }) {
  // Kept in the store and not in local state, because the empty project list clears this text from
  // outside and the field has to follow.
  const suche = useEditor((stand) => stand.startSuche);
  const setStartSuche = useEditor((stand) => stand.setStartSuche);
  return (
    <Titelleiste
      links={<Marke />}
      mitte={
        <Textfeld
          art="suche"
          type="search"
          icon={Search}
          wert={suche}
          setze={setStartSuche}
          name="Projekte durchsuchen"
          placeholder="Projekte durchsuchen…"
          className={styles.suche}
        />
      }
      rechts={
        <>
          <Updateglocke />
          <IconKnopf
            icon={Settings}
            groesse="gross"
            tipp="Einstellungen"
            onClick={() => dialogZeigen('einstellungen')}
          />
        </>
      }
      fenster={fenster}
    />
  );
}

function Marke() {
  const version = useFassung();
  return (
    <span className={styles.marke} data-tipp={titelMitProdukt(version)}>
      <Logo />
      VELMO
    </span>
  );
}

/**
 * The bell opens the same dialog whether or not an update is there; only the tooltip and the mark
 * change.
 */
function Updateglocke() {
  const update = useEditor((stand) => stand.updateDa);
  // True or undefined, never false: React would write data-da="false", and a selector for the bare
  // attribute would match that too.
  return (
    <span className={styles.glocke} data-da={update !== null || undefined}>
      <IconKnopf
        icon={Bell}
        groesse="gross"
        tipp={update ? `${anzeigeFassung(update.version)} steht bereit` : 'Nach Updates sehen'}
        onClick={() => dialogZeigen('cloud')}
      />
    </span>
  );
}
