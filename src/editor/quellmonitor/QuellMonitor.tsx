/*
 * Shows the file chosen as source, or an invitation to choose one. The editor store holds just the
 * file's id, and the file itself is looked up in the project on every read. `Quelle` then decides
 * by state and kind: a missing file offers a search, video and sound go to `Quellspieler`, and a
 * picture is drawn here with its insert button.
 */
import { FileX, FolderSearch, MonitorPlay, X } from 'lucide-react';
import { useStore } from 'zustand';
import { eingangsFilter } from '../../lib/farbe/eingang.ts';
import { fileUrl } from '../../lib/medien/adresse.ts';
import type { Medium } from '../../lib/projekt/typen.ts';
import { Ansage } from '../../ui/Ansage.tsx';
import { IconKnopf, Knopf } from '../../ui/Knopf.tsx';
import { Leerzustand } from '../../ui/Leerzustand.tsx';
import { Panel, PanelKopfzeile } from '../../ui/Panel.tsx';
import { quelleVornStore } from '../ansicht/quelle.ts';
import { fehlendesSuchen } from '../medien/fehlende.ts';
import { fehlendeStore } from '../medien/fehlendestore.ts';
import { useEditor } from '../store/useEditor.ts';
import { Einfuegeknopf } from './Einfuegeknopf.tsx';
import styles from './QuellMonitor.module.css';
import { Quellspieler } from './Quellspieler.tsx';

/** Plays one file by itself, so that the user can mark a part of it and insert just that. */
export function QuellMonitor() {
  // An id that the project no longer knows gives undefined as well, so a removed file leads to the
  // empty state.
  const medium = useEditor(({ sourceAssetId, project }) =>
    sourceAssetId ? project.assets[sourceAssetId] : undefined,
  );
  const setSource = useEditor((stand) => stand.setSource);
  const vorn = useStore(quelleVornStore);
  // `vorn || undefined` drops the attribute altogether when false; "false" as its value would
  // still match a selector that asks for its presence.
  return (
    <Panel
      className={styles.quelle}
      aria-label="Quellmonitor"
      data-zeigerbereich="lib"
      data-vorn={vorn || undefined}
    >
      <Ansage text={medium ? `Quellmonitor: ${medium.name}` : ''} />
      {medium ? (
        <>
          <PanelKopfzeile titel={<span data-tipp={medium.path}>{medium.name}</span>}>
            <IconKnopf icon={X} tipp="Quellmonitor schließen" onClick={() => setSource(null)} />
          </PanelKopfzeile>
          <Quelle medium={medium} />
        </>
      ) : (
        <Leerzustand
          icon={MonitorPlay}
          titel="Noch keine Datei gewählt"
          text="Klick im Medien-Pool auf eine Datei, um sie hier anzusehen und einen Teil davon einzufügen."
        />
      )}
    </Panel>
  );
}

function Quelle({ medium }: { medium: Medium }) {
  // Selects a boolean, so a change that concerns other files doesn't draw this one again.
  const fehlt = useStore(fehlendeStore, ({ ids }) => ids.has(medium.id));
  // Comes before the split by kind, so that neither the player nor the image is given a path that
  // is known to be missing.
  if (fehlt)
    return (
      <Leerzustand
        icon={FileX}
        titel="Datei nicht gefunden"
        text="Hast du sie verschoben oder umbenannt, such sie an ihrem neuen Platz."
      >
        <Knopf icon={FolderSearch} onClick={() => void fehlendesSuchen(medium)}>
          Suchen…
        </Knopf>
      </Leerzustand>
    );
  // Marks and position belong to one file of one length.
  if (medium.kind !== 'image')
    return <Quellspieler key={`${medium.id}|${medium.duration}`} medium={medium} />;
  // A picture has no marks to set, so its whole duration goes in: one of 5 s is handed over as von
  // 0, bis 5.
  return (
    <>
      <div className={styles.bild}>
        <img src={fileUrl(medium.path)} alt={medium.name} style={{ filter: eingangsFilter(medium.farbe) }} />
      </div>
      <div className={styles.leiste}>
        <Einfuegeknopf medium={medium} auswahl={{ von: 0, bis: medium.duration }} />
      </div>
    </>
  );
}
