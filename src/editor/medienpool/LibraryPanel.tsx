import { Captions, FolderInput, FolderPlus, Plus, Search } from 'lucide-react';
import { Activity, useState } from 'react';
import { IconKnopf, Knopf } from '../../ui/Knopf.tsx';
import { PanelKopfzeile } from '../../ui/Panel.tsx';
import { Textfeld } from '../../ui/Textfeld.tsx';
import { dialogZeigen } from '../dialoge.ts';
import { ordnerImportieren } from '../medien/ablegen.ts';
import { importDialog } from '../medien/importdialog.ts';
import { useEditor } from '../store/useEditor.ts';
import styles from './LibraryPanel.module.css';
import { medienordnerAnlegen } from './ordnerfragen.ts';
import { BIBLIOTHEKSREITER } from './reiter.ts';
import { useFensterablage } from './useFensterablage.ts';

/** The left panel of the workbench: everything that can be brought into the film, tab by tab. */
export function LibraryPanel() {
  const leftTab = useEditor((stand) => stand.leftTab);
  /** What is looked for in each tab: a name from one finds nothing in the next. */
  const [suchen, setSuchen] = useState<Readonly<Record<string, string>>>({});
  const dateienKommen = useFensterablage();
  const offener = BIBLIOTHEKSREITER.find(({ id }) => id === leftTab) ?? BIBLIOTHEKSREITER[0];

  return (
    <div className={styles.panel} data-ablage={dateienKommen || undefined}>
      {offener.titel && (
        <div className={styles.kopf}>
          <PanelKopfzeile titel={offener.titel}>
            {!offener.ohneKachel && (
              <Importleiste
                suche={suchen[offener.id] ?? ''}
                setSuche={(text) => setSuchen({ ...suchen, [offener.id]: text })}
              />
            )}
          </PanelKopfzeile>
        </div>
      )}
      {BIBLIOTHEKSREITER.map(({ id, Inhalt }) => (
        // A hidden tab keeps what was typed and where it was scrolled to.
        <Activity key={id} mode={id === offener.id ? 'visible' : 'hidden'}>
          <div className={styles.inhalt}>
            <Inhalt suche={suchen[id] ?? ''} />
          </div>
        </Activity>
      ))}
    </div>
  );
}

/** What brings something into the film, and the search for what is here. */
function Importleiste({ suche, setSuche }: { suche: string; setSuche: (text: string) => void }) {
  return (
    <>
      <Knopf
        icon={Plus}
        className={styles.importieren}
        aria-label="Importieren"
        tipp="Medien importieren (Strg+I)"
        onClick={importDialog}
      >
        <span className={styles.wort}>Importieren</span>
      </Knopf>
      <IconKnopf
        icon={FolderInput}
        tipp="Ganzen Ordner importieren – im Medien-Pool entsteht ein Ordner mit demselben Namen"
        onClick={() => ordnerImportieren()}
      />
      <IconKnopf icon={FolderPlus} tipp="Neuer Ordner" onClick={() => medienordnerAnlegen()} />
      <IconKnopf
        icon={Captions}
        tipp="Untertitel automatisch aus dem Gesprochenen erzeugen"
        onClick={() => dialogZeigen('untertitel')}
      />
      <Textfeld
        type="search"
        icon={Search}
        wert={suche}
        setze={setSuche}
        name="Suchen"
        placeholder="Suchen…"
        className={styles.suche}
      />
    </>
  );
}
