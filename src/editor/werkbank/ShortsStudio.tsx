/*
 * Puts together the shorts workspace: the root lays out the panes and takes dropped files, the
 * head names the open short and acts on it, and the right column chooses its content. Two states
 * steer this: the editor store tells through `offenerShort` whether a short is open, and the
 * draft's `ansicht` tells whether the source is looked at. Beside the layout, one hook sets the
 * timeline and view to start from, and another publishes an offer that is withdrawn when the
 * studio closes.
 */
import { ArrowLeft, Scissors, ShieldCheck, Upload } from 'lucide-react';
import { useEffect, useState } from 'react';
import { laeuftNoch } from '../../lib/shorts/auftrag.ts';
import { Icon } from '../../ui/Icon.tsx';
import { Knopf } from '../../ui/Knopf.tsx';
import { Panel, PanelKopfzeile } from '../../ui/Panel.tsx';
import { spalteZu } from '../ansicht/spalten.ts';
import { dialogZeigen } from '../dialoge.ts';
import { dateipfade } from '../medien/dateipfade.ts';
import { dateienEinfuegen } from '../medien/einfuegen.ts';
import { nimmtDateien } from '../medienpool/useFensterablage.ts';
import { Monitor } from '../monitor/Monitor.tsx';
import { abgelegtesProjektOeffnen } from '../projekt/oeffnen.ts';
import { aufnahmenEinfuegen } from '../shorts/aufnahmeholen.ts';
import { useAuftrag } from '../shorts/auftrag.ts';
import { ShortsLeiste } from '../shorts/bild/ShortsLeiste.tsx';
import { ShortsQuellAnsicht } from '../shorts/bild/ShortsQuellAnsicht.tsx';
import { setShortsEntwurf, useShortsEntwurf } from '../shorts/entwurf.ts';
import { Ergebnisse } from '../shorts/studio/Ergebnisse.tsx';
import { Quellspalte } from '../shorts/studio/Quellspalte.tsx';
import { ShortsErstellen } from '../shorts/studio/ShortsErstellen.tsx';
import { ShortsSchritte } from '../shorts/studio/ShortsSchritte.tsx';
import { uebernahmeangebot } from '../shorts/studio/uebernahme.ts';
import { useAuswertung } from '../shorts/useAuswertung.ts';
import { gespeicherteShorts, offenerShort, zurQuelle } from '../shorts/zeitachsen.ts';
import { editorStore } from '../store/store.ts';
import { useEditor } from '../store/useEditor.ts';
import { Zeitachse } from '../zeitachse/Zeitachse.tsx';
import { Bearbeiten } from './ShortBearbeiten.tsx';
import styles from './ShortsStudio.module.css';

/**
 * The shorts studio: where shorts come from on the left, the picture in the middle, on the right what is made or
 * changed, the open timeline below.
 */
export default function ShortsStudio() {
  // Only `quelle` puts another view in the monitor's place; with other values `statt` is
  // undefined.
  const ansicht = useShortsEntwurf((entwurf) => entwurf.ansicht);
  const linksZu = useEditor(spalteZu('zuLib'));
  const rechtsZu = useEditor(spalteZu('zuInsp'));
  useVorgaben();
  useUebernahme();
  return (
    // biome-ignore lint/a11y/noStaticElementInteractions: "Video wählen…" does the same by key
    <div
      className={styles.studio}
      style={{
        '--breite-links': linksZu ? '0px' : undefined,
        '--breite-rechts': rechtsZu ? '0px' : undefined,
      }}
      onDragOver={(zug) => {
        // A browser allows a drop only where the dragover was prevented, so without this `onDrop`
        // would not run for files.
        if (nimmtDateien(zug)) zug.preventDefault();
      }}
      onDrop={(zug) => {
        if (!nimmtDateien(zug)) return;
        // Keeps the browser from opening the dropped file itself and leaving the page.
        zug.preventDefault();
        // The drop is tried as a project first; only when that is turned down do its paths go in
        // as recordings.
        if (!abgelegtesProjektOeffnen(zug.dataTransfer))
          void aufnahmenEinfuegen(dateipfade(zug.dataTransfer));
      }}
    >
      <Kopf />
      <Panel className={styles.links} hidden={linksZu}>
        <Quellspalte />
      </Panel>
      <div className={styles.bild} data-zeigerbereich="tl">
        <Monitor statt={ansicht === 'quelle' ? <ShortsQuellAnsicht /> : undefined} unten={<ShortsLeiste />} />
      </div>
      <Panel className={styles.rechts} hidden={rechtsZu}>
        <Arbeitsspalte />
      </Panel>
      <div className={styles.zeit} data-zeigerbereich="tl">
        <Zeitachse onAuto={() => dialogZeigen('auto')} onDateien={dateienEinfuegen} />
      </div>
    </div>
  );
}

function Kopf() {
  // The buttons in the head act on this short, so they are left out while none is open.
  const short = useEditor(offenerShort);
  const settings = useEditor(({ project }) => project.settings);
  // Read without subscribing, since the buttons only call these and nothing shown depends on them.
  const { inSchnittZeigen, setStatus } = editorStore.getState();
  return (
    <Panel className={styles.kopf}>
      <div className={styles.titel}>
        <h2>Shorts Studio</h2>
        <span>
          {short
            ? `„${short.name}" ist offen · ${settings.width}×${settings.height}`
            : 'Aus deinem Video werden eigene Shorts.'}
        </span>
      </div>
      <ShortsSchritte />
      {short && (
        <div className={styles.kopfknoepfe}>
          <Knopf
            icon={ArrowLeft}
            tipp="Zurück auf die lange Zeitachse, aus der dieser Short stammt"
            onClick={zurQuelle}
          >
            Zurück zur Quelle
          </Knopf>
          <Knopf
            icon={Scissors}
            aria-label="Im Schnittbereich öffnen"
            tipp="Im Schnittbereich öffnen"
            onClick={() => {
              inSchnittZeigen(short.id);
              setStatus(`„${short.name}" im Schnittbereich geöffnet.`);
            }}
          >
            Schnitt
          </Knopf>
          <Knopf
            art="haupt"
            icon={Upload}
            tipp="Diesen Short exportieren"
            onClick={() => dialogZeigen('export')}
          >
            Exportieren
          </Knopf>
        </div>
      )}
      <span
        className={styles.lokal}
        data-tipp="Alles wird auf diesem Rechner verarbeitet – nichts wird hochgeladen."
      >
        <Icon bild={ShieldCheck} groesse={14} />
        Alles lokal
      </span>
    </Panel>
  );
}

/** What the user works on: the open short, the finished ones, or new ones. */
function Arbeitsspalte() {
  // Reduced to a boolean, so the column renders again when a short opens or closes and not with
  // each edit to it.
  const bearbeitet = useEditor((stand) => Boolean(offenerShort(stand)));
  const gibtShorts = useEditor(({ project }) => gespeicherteShorts(project).length > 0);
  const ansicht = useShortsEntwurf((entwurf) => entwurf.ansicht);
  const auswertung = useAuswertung();
  const auftrag = useAuftrag();
  // An evaluation counts as work even without a job; a job that has ended no longer does.
  const laeuft = Boolean(auswertung || (auftrag && laeuftNoch(auftrag)));
  // The finished shorts give way to an open one, to running work and to the source view. With
  // three saved, nothing open or running and `ansicht` at `ergebnis`, the list shows; at `quelle`
  // the same state shows `ShortsErstellen`.
  const ergebnisse = !bearbeitet && !laeuft && gibtShorts && ansicht !== 'quelle';
  // Serves as the key of the scrolling box as well, so the three contents need different titles:
  // with equal ones React would keep the box and its scroll position.
  const titel = bearbeitet ? 'Der Short' : ergebnisse ? 'Fertige Shorts' : 'Shorts erstellen';
  return (
    <>
      <PanelKopfzeile titel={titel} />
      {/* Another content begins at its top. */}
      <div key={titel} className={styles.rollt}>
        {bearbeitet && <Bearbeiten />}
        {ergebnisse && <Ergebnisse />}
        {!bearbeitet && !ergebnisse && <ShortsErstellen laeuft={laeuft} />}
      </div>
    </>
  );
}

/** Nobody has to choose what can be guessed: what the monitor shows. */
function useVorgaben(): void {
  // Only the id is followed, so edits to the open short don't run the effect that sets the view.
  const short = useEditor((stand) => offenerShort(stand)?.id);
  const projektMarke = useEditor((stand) => stand.projektMarke);
  // Nobody makes shorts of an ad that is still open.
  useEffect(() => {
    // Asked once, on entering the studio, and straight from the store; closing a short later
    // doesn't bring this call about.
    if (!offenerShort(editorStore.getState())) zurQuelle();
  }, []);
  // biome-ignore lint/correctness/useExhaustiveDependencies: another project shows its own short
  useEffect(() => {
    // Without an open short the view stays as it was. With the mark as a dependency this also runs
    // when another project opens a short of the same id.
    if (short) setShortsEntwurf({ ansicht: 'ergebnis' });
  }, [short, projektMarke]);
}

/** Offers the shorts to the cut while the studio is open. */
function useUebernahme(): void {
  // Followed only to bring about a new offer when the timelines change; its value isn't passed on.
  const sequenzen = useEditor(({ project }) => project.sequenzen);
  const [setUebernahme] = useState(() => editorStore.getState().setUebernahme);
  // biome-ignore lint/correctness/useExhaustiveDependencies: the offer reads them itself
  useEffect(() => {
    setUebernahme(uebernahmeangebot());
    // React runs this before the next offer is set as well as on leaving, so a former offer never
    // outlasts the timelines it was made for.
    return () => setUebernahme(null);
  }, [sequenzen, setUebernahme]);
}
