import { Maximize2, PanelLeft, PanelRight } from 'lucide-react';
import { useState } from 'react';
import { IconKnopf, Knopf } from '../../ui/Knopf.tsx';
import { Panel, PanelKopfzeile } from '../../ui/Panel.tsx';
import { Segmente } from '../../ui/Segmente.tsx';
import { beideZu, grosserMonitor, spalteUmschalten, spalteZu } from '../spalten.ts';
import { useEditor } from '../store/useEditor.ts';
import { Buehne } from './Buehne.tsx';
import styles from './Monitor.module.css';
import { Spulleiste } from './Spulleiste.tsx';
import { Transport } from './Transport.tsx';
import { type Monitorzoom, zoomLesen, zoomMerken } from './zoom.ts';

const ZOOMSTUFEN = [
  { wert: 'fit', text: 'Einpassen' },
  { wert: '0.5', text: '50 %' },
  { wert: '1', text: '100 %' },
  { wert: '2', text: '200 %' },
] as const;

/** Shows the open timeline at the playhead and plays it. */
export function Monitor() {
  const [zoom, setZoom] = useState(zoomLesen);
  const zoomen = (neu: Monitorzoom) => {
    setZoom(neu);
    zoomMerken(neu);
  };
  return (
    <Panel className={styles.monitor} aria-label="Monitor">
      <PanelKopfzeile titel="Monitor">
        <Spaltenknoepfe />
        <span data-tipp="Nur die Anzeige. Ändert weder Clip noch Export.">
          <Segmente
            name="Anzeigegröße"
            werte={ZOOMSTUFEN}
            wert={String(zoom) as (typeof ZOOMSTUFEN)[number]['wert']}
            setze={(wert) => zoomen(wert === 'fit' ? wert : Number(wert))}
          />
        </span>
      </PanelKopfzeile>
      <Buehne zoom={zoom} />
      <Spulleiste />
      <Transport />
    </Panel>
  );
}

/** Fold the columns beside the monitor. */
function Spaltenknoepfe() {
  const links = useEditor(spalteZu('zuLib'));
  const rechts = useEditor(spalteZu('zuInsp'));
  const gross = useEditor(beideZu);
  return (
    <>
      <IconKnopf
        icon={PanelLeft}
        tipp="Medien-Pool zuklappen (Umschalt+1)"
        aktiv={links}
        onClick={() => spalteUmschalten('zuLib')}
      />
      <IconKnopf
        icon={PanelRight}
        tipp="Rechte Spalte zuklappen (Umschalt+2)"
        aktiv={rechts}
        onClick={() => spalteUmschalten('zuInsp')}
      />
      <Knopf
        art="still"
        icon={Maximize2}
        tipp="Großer Monitor: beide Seiten zuklappen (Umschalt+M)"
        aktiv={gross}
        onClick={grosserMonitor}
      >
        Großer Monitor
      </Knopf>
    </>
  );
}
