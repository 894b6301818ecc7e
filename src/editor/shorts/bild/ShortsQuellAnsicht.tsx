/*
 * Paints the frame of the recording at the playhead on a canvas and lays the windows of the layout
 * over it, to be moved and resized. The frames come from the one hidden player that the studio's
 * views share. Windows are kept as shares of the picture, so they don't depend on the size on
 * screen. A drag writes to the shorts draft and to clips already built from it, and the windows
 * are drawn again from the draft, not from the drag itself.
 */
import { Clapperboard } from 'lucide-react';
import { type PointerEvent, useEffect, useLayoutEffect, useRef, useState } from 'react';
import { begrenzt } from '../../../lib/begrenzt.ts';
import { zonenEinpassen } from '../../../lib/shorts/einpassen.ts';
import { gruppeVon } from '../../../lib/shorts/gruppe.ts';
import { layoutVon, zoneZuschneidbar } from '../../../lib/shorts/layouts.ts';
import type { Zone } from '../../../lib/shorts/zone.ts';
import { zoneZuschnitt } from '../../../lib/shorts/zone.ts';
import { Knopf } from '../../../ui/Knopf.tsx';
import { Leerzustand } from '../../../ui/Leerzustand.tsx';
import { editorStore } from '../../store/store.ts';
import { zeigerVerfolgen } from '../../ziehen/zeiger.ts';
import { videoWaehlen } from '../aufnahmeholen.ts';
import { setShortsEntwurf, shortsStore, useShortsEntwurf } from '../entwurf.ts';
import { gesetzteZonen, type Studioquelle, studioschaerfe, studiozonen } from '../quelle.ts';
import { useStudioquelle } from '../useStudioquelle.ts';
import { quellVideo, quellVideoAbonnieren, useQuellVideo } from './quellvideo.ts';
import styles from './ShortsQuellAnsicht.module.css';

/**
 * As a share of the picture's width, like all sizes of a zone.
 */
const KLEINSTE_BREITE = 0.15;

/** The whole picture of the recording, with the windows that the short shows of it. */
export function ShortsQuellAnsicht() {
  // The key gives another recording a new Quellbild, so neither the measured width nor the last
  // painted frame carries over.
  const quelle = useStudioquelle();
  return quelle ? (
    <Quellbild key={quelle.medium.id} quelle={quelle} />
  ) : (
    <div className={styles.platz}>
      <Leerzustand
        icon={Clapperboard}
        titel="Kein Videoclip in der Timeline"
        text="Zieh dein Querformat-Video hier hinein – Podcast, Interview, Stream. Länge und Format stellst du rechts ein."
      >
        <Knopf art="haupt" onClick={videoWaehlen}>
          Video wählen…
        </Knopf>
      </Leerzustand>
    </div>
  );
}

function Quellbild({ quelle }: { quelle: Studioquelle }) {
  const { clip, medium, groesse } = quelle;
  // Held as state and not as a ref, so that the measuring effect runs again once the element is
  // there.
  const [platz, setPlatz] = useState<HTMLDivElement | null>(null);
  const leinwand = useRef<HTMLCanvasElement>(null);
  const [breite, setBreite] = useState(0);
  const [quelleB, quelleH] = groesse;
  useQuellVideo(medium, clip);

  // Measures before the browser paints, so the picture doesn't first appear with a width of 0.
  useLayoutEffect(() => {
    if (!platz) return;
    const messen = () => {
      // The smaller ratio makes the whole picture fit: 1920×1080 in a place of 960×600 gives 0.5
      // and so 960×540. The width doesn't go below 40 pixels, even in a place that has none.
      const skala = Math.min(platz.clientWidth / quelleB, platz.clientHeight / quelleH);
      setBreite(Math.max(40, Math.floor(quelleB * skala)));
    };
    messen();
    const groesse = new ResizeObserver(messen);
    groesse.observe(platz);
    return () => groesse.disconnect();
  }, [platz, quelleB, quelleH]);

  useEffect(() => {
    // Until the player has a frame nothing is painted, and the thumbnail behind the canvas stands
    // in for it.
    const zeichnen = () => {
      const flaeche = leinwand.current;
      const video = quellVideo();
      if (!flaeche || !video || !breite) return;
      // Setting the size also empties the canvas, so it must come before the painting. The canvas
      // is finer than its layout size on dense screens, but at most twice, which limits the work
      // per frame.
      flaeche.width = Math.round(breite * Math.min(2, devicePixelRatio));
      flaeche.height = Math.round((flaeche.width * quelleH) / quelleB);
      flaeche.getContext('2d')?.drawImage(video, 0, 0, flaeche.width, flaeche.height);
    };
    // A player that stands still reports no new frame, so after a change of size the canvas has to
    // be painted once without waiting for one.
    zeichnen();
    return quellVideoAbonnieren(zeichnen);
  }, [breite, quelleB, quelleH]);

  return (
    <div ref={setPlatz} className={styles.platz}>
      <div
        className={styles.bild}
        style={{
          width: breite,
          height: Math.round((breite * quelleH) / quelleB),
          backgroundImage: medium.thumb ? `url(${medium.thumb})` : undefined,
        }}
      >
        <canvas ref={leinwand} />
        <Fenster quelle={quelle} />
      </div>
    </div>
  );
}

/**
 * The index of a window is its number throughout: in the draft, in the sharpness list and in
 * shortsZone of the clips.
 */
function Fenster({ quelle }: { quelle: Studioquelle }) {
  const entwurf = useShortsEntwurf((stand) => stand);
  const { layout } = entwurf;
  const schaerfe = studioschaerfe(entwurf, quelle);
  return studiozonen(entwurf, quelle).map((zone, i) => {
    const { x, y, b, h } = zoneZuschnitt(zone);
    const { pixelB, pixelH } = schaerfe[i]!;
    // A fixed window gets neither a handler nor a corner, so it can't start a drag.
    const fest = !zoneZuschneidbar(layout, i);
    const prozent = (anteil: number) => `${100 * anteil}%`;
    return (
      <div
        key={zone.id}
        className={styles.fenster}
        data-zone={i}
        data-fest={fest || undefined}
        data-tipp={
          fest ? 'Dieses Fenster zeigt das ganze Bild' : 'Ziehen verschiebt · an der Ecke größer ziehen'
        }
        style={{ left: prozent(x), top: prozent(y), width: prozent(b), height: prozent(h) }}
        onPointerDown={fest ? undefined : (druck) => ziehen(druck, quelle, i, false)}
      >
        <span className={styles.schild}>
          {i + 1} · {pixelB}×{pixelH}
        </span>
        {!fest && <span className={styles.ecke} onPointerDown={(druck) => ziehen(druck, quelle, i, true)} />}
      </div>
    );
  });
}

/** Moves a window, or pulls it larger about its middle. */
function ziehen(druck: PointerEvent<HTMLElement>, quelle: Studioquelle, i: number, groesser: boolean): void {
  if (druck.button !== 0) return;
  // The corner lies inside the window, which listens too; without this a pull at the corner would
  // also start a move.
  druck.stopPropagation();
  const flaeche = druck.currentTarget.closest(`.${styles.bild}`)!.getBoundingClientRect();
  // The zone and the surface are read once at the press, and each movement is reckoned from them.
  // Steps that were held back at an edge therefore don't add up, and the window finds its way back
  // with the pointer.
  const alte = studiozonen(shortsStore.getState(), quelle)[i]!;
  const { gesteStarten, gesteBeenden } = editorStore.getState();
  // Opens the gesture that gesteBeenden closes when the pointer is done; the two have to stay a
  // pair.
  gesteStarten();
  zeigerVerfolgen(
    druck,
    ({ clientX, clientY }) => {
      const dx = (clientX - druck.clientX) / flaeche.width;
      const dy = (clientY - druck.clientY) / flaeche.height;
      // The stronger of both directions decides and keeps its sign, so pulling inwards makes the
      // window smaller.
      const weg = Math.abs(dx) >= Math.abs(dy) ? dx : dy;
      // The window grows on both sides of its middle, hence the factor of two: pulling 0.05
      // outwards turns a width of 0.5 into 0.6, and the corner moves by just those 0.05.
      const seite = begrenzt(alte.b + 2 * weg, KLEINSTE_BREITE, 1);
      const neue = groesser ? { ...alte, b: seite, h: seite } : { ...alte, x: alte.x + dx, y: alte.y + dy };
      zoneSetzen(quelle, i, neue);
    },
    gesteBeenden,
  );
}

/** Writes a window, and into the clips that show it already. */
function zoneSetzen({ clip, groesse, rahmen }: Studioquelle, i: number, neue: Zone): void {
  const { layout, zonen, abstand, rahmenArt } = shortsStore.getState();
  // Makes a copy with the new window; the array in the draft must not be changed in place.
  const gesetzte = gesetzteZonen({ layout, zonen }).with(i, neue);
  // Fitting gets all the windows together with layout, gap and frame, but only the moved one is
  // taken from the result. The others keep the values they had.
  const zone = zonenEinpassen(gesetzte, { layout, abstand, rahmenArt, rahmen }, groesse)[i]!;
  setShortsEntwurf({ zonen: gesetzte.with(i, zone), abschnitte: null });
  const { project, patchClips } = editorStore.getState();
  // A clip without shortsZone belongs to the first window, and one whose number the layout no
  // longer has counts for the last. In a layout with a single window, clips numbered 0 and 1 both
  // follow window 0.
  const gruppe = gruppeVon(project.clips, clip.id);
  // Only the window that moves stops following what moves in it.
  const betroffen = gruppe.filter(
    ({ shortsZone = 0 }) => Math.min(shortsZone, layoutVon(layout).zonen - 1) === i,
  );
  // Before any clip shows this window, the change lives in the draft alone.
  if (!betroffen.length) return;
  // The crop and its fixed mark go to all these clips in one call, under a key that stays the same
  // for the whole drag because it hangs on the group and not on the position.
  patchClips(
    betroffen.map(({ id }) => ({ id, patch: { zuschnitt: zoneZuschnitt(zone), zuschnittFest: true } })),
    `shorts:zug:${gruppe[0]?.shortsGruppe ?? clip.id}`,
  );
}
