import {
  type CSSProperties,
  type MouseEvent,
  type PointerEvent,
  useEffect,
  useLayoutEffect,
  useMemo,
  useRef,
  useState,
  useSyncExternalStore,
} from 'react';
import type { Clip, Uebergang } from '../../lib/projekt/typen.ts';
import { clipEnde } from '../../lib/zeitachse/dauer.ts';
import { type JeSpur, jeSpur } from '../../lib/zeitachse/jespur.ts';
import { achsenLaenge, bahnenBreite, bahnMasse, LINEAL_HOEHE } from '../../lib/zeitachse/masse.ts';
import { radFaktor } from '../../lib/zeitachse/sicht.ts';
import { klassen } from '../../ui/klassen.ts';
import { KontextMenue } from '../../ui/Menue.tsx';
import { editorStore } from '../store/store.ts';
import { useEditor } from '../store/useEditor.ts';
import { type DateienAblegen, ziehziel } from './ablage/ziehziel.ts';
import { useAchse } from './achse.ts';
import { Bahn } from './bahn/Bahn.tsx';
import { Spurkopf } from './bahn/Spurkopf.tsx';
import { Ablageebene, NeueBahn } from './ebene/Ablageebene.tsx';
import { Abspielkopf } from './ebene/Abspielkopf.tsx';
import { Clipgriffe } from './ebene/Clipgriffe.tsx';
import { Gestenebene } from './ebene/Gestenebene.tsx';
import { Lineal } from './ebene/Lineal.tsx';
import { auswahlRahmenZug } from './gesten/auswahlrahmen.ts';
import { clipGreifen, griffLoeschen } from './gesten/greifen.ts';
import { zugVerfolgen } from './gesten/zug.ts';
import { hakenSetzen } from './haken.ts';
import { achsenmenue } from './menues.ts';
import styles from './Rumpf.module.css';

const KEINE: readonly never[] = [];

/** The clip whose tile or handles an element belongs to. */
function clipVon(ziel: EventTarget | null): Clip | undefined {
  const id = ziel instanceof Element && ziel.closest('[data-clip]')?.getAttribute('data-clip');
  return id ? editorStore.getState().project.clips.find((clip) => clip.id === id) : undefined;
}

/** Groups by track and keeps the lists of tracks that did not change. */
function useJeSpur<T extends { trackId: string }>(dinge: readonly T[]): JeSpur<T> {
  const zuletzt = useRef<JeSpur<T>>(undefined);
  return useMemo(() => {
    zuletzt.current = jeSpur(dinge, zuletzt.current);
    return zuletzt.current;
  }, [dinge]);
}

/** Track heads, ruler and lanes in one scrolling area. */
export function Rumpf({ onDateien }: { onDateien?: DateienAblegen }) {
  const achse = useAchse();
  const { blick } = achse;
  const ansicht = useSyncExternalStore(blick.abonnieren, blick.lesen);
  const { tracks, clips, transitions, markers, assets, settings, aktiveSequenz } = useEditor(
    ({ project }) => project,
  );
  const selectedClipIds = useEditor((stand) => stand.selectedClipIds);
  const bereich = useEditor((stand) => stand.bereich);
  const schneidet = useEditor(({ tool }) => tool === 'schneiden');

  const rollen = useRef<HTMLDivElement>(null);
  const bahnen = useRef<HTMLDivElement>(null);
  const [raum, setRaum] = useState(0);

  const masse = useMemo(() => bahnMasse(tracks, raum), [tracks, raum]);
  const ende = useMemo(() => clips.reduce((bisher, clip) => Math.max(bisher, clipEnde(clip)), 0), [clips]);
  const clipsJe = useJeSpur<Clip>(clips);
  const uebergaengeJe = useJeSpur<Uebergang>(transitions);
  const auswahl = useMemo(() => new Set(selectedClipIds), [selectedClipIds]);

  useLayoutEffect(() => {
    achse.bahnen = masse;
  }, [achse, masse]);

  useLayoutEffect(() => {
    const element = rollen.current!;
    const messen = () => {
      const neu = element.clientHeight - LINEAL_HOEHE;
      setRaum((bisher) => (Math.abs(neu - bisher) > 2 ? neu : bisher));
    };
    messen();
    const beobachter = new ResizeObserver(messen);
    beobachter.observe(element);
    const trennen = blick.verbinden(element, bahnen.current!);
    return () => {
      beobachter.disconnect();
      trennen();
    };
  }, [blick]);

  // biome-ignore lint/correctness/useExhaustiveDependencies: the anchor waits for this zoom to be laid out
  useLayoutEffect(() => blick.ankerAnwenden(), [blick, ansicht.zoom]);

  // biome-ignore lint/correctness/useExhaustiveDependencies: each work area and each timeline has its own place
  useLayoutEffect(() => blick.scrollen(editorStore.getState().scrollX), [blick, bereich, aktiveSequenz]);

  useEffect(() => hakenSetzen(blick), [blick]);

  useEffect(() => {
    const element = rollen.current!;
    const rad = (ereignis: WheelEvent) => {
      const { deltaX, deltaY, clientX, ctrlKey, metaKey, altKey, shiftKey } = ereignis;
      if (ctrlKey || metaKey) blick.zoomUmAnker(blick.lesen().zoom * radFaktor(deltaY), clientX);
      else if (altKey || shiftKey) blick.schieben(deltaY || deltaX);
      else return;
      ereignis.preventDefault();
    };
    element.addEventListener('wheel', rad, { passive: false });
    return () => element.removeEventListener('wheel', rad);
  }, [blick]);

  function druecken(ereignis: PointerEvent<HTMLElement>) {
    if (ereignis.button !== 0 || blick.ort(ereignis).x < 0) return;
    const flaeche = ereignis.currentTarget;
    const clip = clipVon(ereignis.target);
    if (clip) clipGreifen(achse, ereignis, clip, flaeche);
    else zugVerfolgen(ereignis, flaeche, auswahlRahmenZug(achse, ereignis));
  }

  function schweben({ target, buttons }: PointerEvent) {
    if (buttons === 0) achse.anzeige.setState({ schwebend: clipVon(target)?.id ?? null });
  }

  /** A right press takes a keyframe away; elsewhere it opens the menu of what it chose. */
  function rechtsDruecken(ereignis: MouseEvent) {
    const clip = clipVon(ereignis.target);
    if (!clip) return;
    if (griffLoeschen(achse, ereignis, clip, 'keyframe')) {
      ereignis.preventDefault();
      ereignis.stopPropagation();
      return;
    }
    const { selectedClipIds: gewaehlte, select } = editorStore.getState();
    if (!gewaehlte.includes(clip.id)) select([clip.id]);
  }

  function doppelt({ clientX, clientY }: MouseEvent) {
    // The press was captured by the lanes, so the event doesn't say what lies under the pointer.
    const clip = clipVon(document.elementFromPoint(clientX, clientY));
    if (clip) griffLoeschen(achse, { clientX, clientY }, clip);
  }

  const { zoom } = ansicht;
  const ziel = useMemo(() => ziehziel(achse, onDateien), [achse, onDateien]);
  return (
    <KontextMenue eintraege={achsenmenue}>
      <div
        ref={rollen}
        className={klassen(styles.rumpf, schneidet && styles.schneidet)}
        onContextMenuCapture={rechtsDruecken}
        {...ziel}
      >
        <div
          className={styles.inhalt}
          style={{ '--zoom': zoom, '--breite': `${bahnenBreite(ende, zoom)}px` } as CSSProperties}
        >
          <div className={styles.oben} style={{ height: LINEAL_HOEHE }}>
            <div className={styles.ecke} />
            <Lineal ansicht={ansicht} laenge={achsenLaenge(ende)} fps={settings.fps} marker={markers} />
          </div>
          <NeueBahn art="video" zoom={zoom} />
          {/* biome-ignore lint/a11y/noStaticElementInteractions: commands and keys do all this without a pointer */}
          <div
            ref={bahnen}
            className={styles.bahnen}
            onPointerDown={druecken}
            onPointerOver={schweben}
            onPointerLeave={schweben}
            onDoubleClick={doppelt}
          >
            {masse.map(({ spur, hoehe }) => (
              <div key={spur.id} className={styles.zeile} style={{ height: hoehe }}>
                <Spurkopf spur={spur} />
                <Bahn
                  spur={spur}
                  hoehe={hoehe}
                  clips={clipsJe.get(spur.id) ?? KEINE}
                  uebergaenge={uebergaengeJe.get(spur.id) ?? KEINE}
                  assets={assets}
                  ansicht={ansicht}
                  auswahl={auswahl}
                />
              </div>
            ))}
            <div className={styles.ebene}>
              <Clipgriffe bahnen={masse} zoom={zoom} />
              <Ablageebene bahnen={masse} zoom={zoom} />
              <Gestenebene zoom={zoom} />
              <Abspielkopf zoom={zoom} />
            </div>
          </div>
          <NeueBahn art="audio" zoom={zoom} />
        </div>
      </div>
    </KontextMenue>
  );
}
