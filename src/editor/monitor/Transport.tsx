/*
 * Holds the controls below the picture: the running time, jumps between cuts, playback, the
 * frame's format and full screen. Buttons act on the editor store, the player or a dialog, while
 * the time display writes its text straight into the page. The format menu is built from the
 * project's current size, so its label and its entries follow each change of the settings.
 */
import { Maximize, SkipBack, SkipForward, Sparkles } from 'lucide-react';
import { useRef } from 'react';
import { zeitcodeText } from '../../lib/zeitachse/zeitcode.ts';
import { Abspielknopf } from '../../ui/Abspielknopf.tsx';
import { IconKnopf, Knopf } from '../../ui/Knopf.tsx';
import { Menue, type MenueEintrag } from '../../ui/Menue.tsx';
import { tastengruppe } from '../../ui/tabhalt.ts';
import { textSchreiben } from '../ansicht/textSchreiben.ts';
import { useMitlauf } from '../ansicht/useMitlauf.ts';
import { dialogZeigen } from '../dialoge.ts';
import { editorStore } from '../store/store.ts';
import { useEditor } from '../store/useEditor.ts';
import { abspielenUmschalten } from '../wiedergabe/spieler.ts';
import { formatFuer, MONITOR_FORMATE } from './formate.ts';
import styles from './Monitor.module.css';

/** The buttons under the picture: where the film is, playing it, and the shape of its frame. */
export function Transport() {
  const spielt = useEditor(({ playing }) => playing);
  const gotoCut = useEditor((stand) => stand.gotoCut);
  return (
    <div className={styles.transport} {...tastengruppe('Wiedergabe')}>
      <Zeit />
      <span className={styles.knoepfe}>
        <IconKnopf icon={SkipBack} tipp="Voriger Schnitt (Pfeil hoch)" onClick={() => gotoCut(-1)} />
        <Abspielknopf laeuft={spielt} tipp="Abspielen (Leertaste)" onClick={abspielenUmschalten} />
        <IconKnopf icon={SkipForward} tipp="Nächster Schnitt (Pfeil runter)" onClick={() => gotoCut(1)} />
      </span>
      <span className={styles.rechts}>
        <Format />
        <IconKnopf icon={Maximize} tipp="Film im Vollbild" onClick={vollbild} />
      </span>
    </div>
  );
}

function Zeit() {
  // The two refs let the callback below write the times into their elements without React state in
  // this component.
  const kopf = useRef<HTMLOutputElement>(null);
  const laenge = useRef<HTMLSpanElement>(null);
  useMitlauf(({ playhead, duration, project }) => {
    const { fps } = project.settings;
    textSchreiben(kopf.current, zeitcodeText(playhead, fps));
    textSchreiben(laenge.current, `/ ${zeitcodeText(duration(), fps)}`);
  });
  // An output element is a live region by default; aria-live="off" keeps screen readers from
  // announcing the running time.
  return (
    <span className={styles.zeit}>
      <output ref={kopf} aria-label="Abspielkopf" aria-live="off" /> <span ref={laenge} />
    </span>
  );
}

const KI_TIPP = 'KI-Formatwechsel: Projekt in ein anderes Seitenverhältnis bringen, das Motiv bleibt mittig';
/**
 * Shared by the button and the menu's first entry, so both open the same dialog.
 */
const kiWechsel = () => dialogZeigen('formatwechsel');

/**
 * The menu hands back only a name, so the size is looked up again. A name that isn't in the list
 * changes nothing.
 */
function formatWaehlen(name: string): void {
  const format = MONITOR_FORMATE.find((eines) => eines.name === name);
  if (format) editorStore.getState().formatSetzen(format.breite, format.hoehe);
}

/** Changes the shape of the frame. */
function Format() {
  const settings = useEditor(({ project }) => project.settings);
  const hilfslinien = useEditor((stand) => stand.hilfslinien);
  const { setHilfslinien } = editorStore.getState();
  // May find no format for the current size. Then no entry's name is marked, and the button shows
  // the bare size, such as 1000×700.
  const jetzt = formatFuer(settings);
  const ki: MenueEintrag[] = [
    { text: 'KI-Formatwechsel…', icon: Sparkles, kuerzel: 'Motiv bleibt mittig', tun: kiWechsel },
    { art: 'trenner' },
  ];
  const formate: MenueEintrag = {
    art: 'wahl',
    wert: jetzt?.name ?? '',
    werte: MONITOR_FORMATE.map(({ name, breite, hoehe }) => ({
      wert: name,
      text: name,
      kuerzel: `${breite}×${hoehe}`,
      bild: <Formatkachel breite={breite} hoehe={hoehe} />,
    })),
    setze: formatWaehlen,
    schliesst: true,
  };
  // Added only when the frame is higher than wide: 1080×1920 gets this switch, a square 1080×1080
  // doesn't.
  const hochkant: MenueEintrag[] = [
    { art: 'trenner' },
    { art: 'haken', text: 'Sichere Fläche (TikTok/Reels)', an: hilfslinien, setze: setHilfslinien },
  ];
  return (
    <>
      <Knopf art="still" tipp={KI_TIPP} onClick={kiWechsel}>
        Format
      </Knopf>
      <Menue
        ausrichtung="end"
        knopf={
          <Knopf art="still" tipp="Seitenverhältnis des Projekts">
            {jetzt?.name ?? `${settings.width}×${settings.height}`}
          </Knopf>
        }
        eintraege={[...ki, formate, ...(settings.height > settings.width ? hochkant : [])]}
      />
    </>
  );
}

/** Longest side of a format's drawing in pixels. */
const KACHEL = 18;

function Formatkachel({ breite, hoehe }: { breite: number; hoehe: number }) {
  // Scales by the longer side, so that side is 18 and the other follows: 1920×1080 gives k =
  // 0.009375 and a tile of 18 × 10.125.
  const k = KACHEL / Math.max(breite, hoehe);
  return (
    <span className={styles.format}>
      <span style={{ width: breite * k, height: hoehe * k }} />
    </span>
  );
}

/** Shows the picture on the whole screen, or gives it its place back. */
function vollbild(): void {
  // If something already fills the screen, this leaves full screen. Otherwise the element that
  // Buehne marks with data-monitorbuehne is enlarged, the same one whose size Buehne measures, so
  // the picture is fitted anew. Without a stage the query gives null and nothing happens.
  const fertig = document.fullscreenElement
    ? document.exitFullscreen()
    : document.querySelector('[data-monitorbuehne]')?.requestFullscreen();
  // Browsers may refuse the request. Catching that here leaves the view as it was and avoids an
  // unhandled rejection.
  fertig?.catch(() => {});
}
