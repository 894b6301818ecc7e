/*
 * Frames the monitor: a header with its tools, then the stage or whatever the caller puts in its
 * place, the scrub bar, an optional extra and the transport. The chosen zoom lives here, goes down
 * to both the stage and the zoom control, and is stored with each choice. The colour loupe can
 * override it for display, and the column buttons work on shared state from outside the monitor.
 */
import { ChevronDown, Maximize2, PanelLeft, PanelRight } from 'lucide-react';
import { type ReactNode, useState } from 'react';
import { prozentText } from '../../lib/anzeige/werte.ts';
import { IconKnopf, Knopf } from '../../ui/Knopf.tsx';
import { Menue } from '../../ui/Menue.tsx';
import { Panel, PanelKopfzeile } from '../../ui/Panel.tsx';
import { Segmente } from '../../ui/Segmente.tsx';
import { beideZu, grosserMonitor, spalteUmschalten, spalteZu } from '../ansicht/spalten.ts';
import { editorStore } from '../store/store.ts';
import { useEditor } from '../store/useEditor.ts';
import { Buehne } from './Buehne.tsx';
import { LageKlappe } from './LageKlappe.tsx';
import styles from './Monitor.module.css';
import { Spulleiste } from './Spulleiste.tsx';
import { Transport } from './Transport.tsx';
import { type Monitorzoom, zoomLesen, zoomMerken } from './zoom.ts';

/**
 * The values are text because the zoom control compares them as text; waehlen turns them back into
 * a Monitorzoom.
 */
const ZOOMSTUFEN = [
  { wert: 'fit', text: 'Einpassen' },
  { wert: '0.5', text: '50 %' },
  { wert: '1', text: '100 %' },
  { wert: '2', text: '200 %' },
] as const;

const ZOOMTIPP = 'Nur die Anzeige. Ändert weder Clip noch Export.';

/**
 * Both may be left out. Since statt is tested with ??, null also brings the stage, while any other
 * node keeps Buehne from being mounted.
 */
interface MonitorProps {
  /** Stands in the place of the picture. */
  statt?: ReactNode;
  /** Stands under the bar that tells how far the film is. */
  unten?: ReactNode;
}

/** Shows the open timeline at the playhead and plays it. */
export function Monitor({ statt, unten }: MonitorProps) {
  // Passed as a function, zoomLesen runs for the first render only.
  const [zoom, setZoom] = useState(zoomLesen);
  // The loupe counts only in the colour area. It shows the picture at 1 with hard pixels but
  // leaves zoom alone, so the earlier size returns when the loupe ends.
  const lupe = useEditor(({ farbLupe, bereich }) => farbLupe && bereich === 'farbe');
  const gezeigter = lupe ? 1 : zoom;
  const zoomen = (neu: Monitorzoom) => {
    // The loupe has to go off first, or gezeigter would stay at 1 whatever was chosen.
    if (lupe) editorStore.getState().setFarbLupe(false);
    setZoom(neu);
    zoomMerken(neu);
  };
  return (
    <Panel className={styles.monitor} aria-label="Monitor">
      <PanelKopfzeile titel="Monitor">
        <LageKlappe />
        <Spaltenknoepfe />
        <Zoomwahl zoom={gezeigter} setze={zoomen} />
      </PanelKopfzeile>
      {statt ?? <Buehne zoom={gezeigter} hart={lupe} />}
      <Spulleiste />
      {unten}
      <Transport />
    </Panel>
  );
}

/** Chooses how large the picture is shown: buttons side by side, or a menu where they have no room. */
function Zoomwahl({ zoom, setze }: { zoom: Monitorzoom; setze: (zoom: Monitorzoom) => void }) {
  // The cast only satisfies the types. A zoom of 0.75 becomes "0.75", matches no step, and the
  // menu button then shows it through prozentText.
  const stufe = String(zoom) as (typeof ZOOMSTUFEN)[number]['wert'];
  // "fit" stays a word and the rest become factors: "0.5" turns into 0.5, which shows a 1920 wide
  // picture 960 wide.
  const waehlen = (wert: string) => setze(wert === 'fit' ? wert : Number(wert));
  return (
    <>
      <span className={styles.stufen} data-tipp={ZOOMTIPP}>
        <Segmente name="Anzeigegröße" werte={ZOOMSTUFEN} wert={stufe} setze={waehlen} />
      </span>
      <Menue
        ausrichtung="end"
        knopf={
          <Knopf art="still" className={styles.stufenmenue} tipp={ZOOMTIPP} endIcon={ChevronDown}>
            {ZOOMSTUFEN.find(({ wert }) => wert === stufe)?.text ?? prozentText(Number(zoom))}
          </Knopf>
        }
        eintraege={[{ art: 'wahl', wert: stufe, werte: ZOOMSTUFEN, setze: waehlen, schliesst: true }]}
      />
    </>
  );
}

/** Fold the columns beside the monitor. */
function Spaltenknoepfe() {
  // The same key reads a column's state here and toggles it in the button below, so the two must
  // stay in step.
  const links = useEditor(spalteZu('zuLib'));
  const rechts = useEditor(spalteZu('zuInsp'));
  const gross = useEditor(beideZu);
  return (
    <>
      <IconKnopf
        className={styles.spalte}
        icon={PanelLeft}
        tipp="Medien-Pool zuklappen (Umschalt+1)"
        aktiv={links}
        onClick={() => spalteUmschalten('zuLib')}
      />
      <IconKnopf
        className={styles.spalte}
        icon={PanelRight}
        tipp="Rechte Spalte zuklappen (Umschalt+2)"
        aktiv={rechts}
        onClick={() => spalteUmschalten('zuInsp')}
      />
      <Knopf
        art="still"
        className={styles.gross}
        icon={Maximize2}
        aria-label="Großer Monitor"
        tipp="Großer Monitor: beide Seiten zuklappen (Umschalt+M)"
        aktiv={gross}
        onClick={grosserMonitor}
      >
        Großer Monitor
      </Knopf>
    </>
  );
}
