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
import { achsenLaenge, bahnMasse, LINEAL_HOEHE } from '../../lib/zeitachse/masse.ts';
import { radFaktor } from '../../lib/zeitachse/sicht.ts';
import { klassen } from '../../ui/klassen.ts';
import { KontextMenue } from '../../ui/Menue.tsx';
import { editorStore } from '../store/store.ts';
import { useEditor } from '../store/useEditor.ts';
import { type DateienAblegen, ziehziel } from './ablage/ziehziel.ts';
import { clipUnter, useAchse } from './achse.ts';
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

  // biome-ignore lint/correctness/useExhaustiveDependencies: each work area and each timeline has its own place
  useLayoutEffect(() => blick.scrollen(editorStore.getState().scrollX), [blick, bereich, aktiveSequenz]);

  useEffect(() => hakenSetzen(blick), [blick]);

  useEffect(() => {
    const element = rollen.current!;
    const rad = (ereignis: WheelEvent) => {
      const { deltaX, deltaY, clientX, ctrlKey, metaKey, altKey, shiftKey } = ereignis;
      if (ctrlKey || metaKey) blick.zoomUmAnker(editorStore.getState().zoom * radFaktor(deltaY), clientX);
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
    const clip = clipUnter(achse, ereignis);
    if (clip) clipGreifen(achse, ereignis, clip, flaeche);
    else zugVerfolgen(ereignis, flaeche, auswahlRahmenZug(achse, ereignis));
  }

  function schweben(ereignis: PointerEvent) {
    if (ereignis.buttons !== 0) return;
    const schwebend = clipUnter(achse, ereignis)?.id ?? null;
    if (schwebend !== achse.anzeige.getState().schwebend) achse.anzeige.setState({ schwebend });
  }

  /** A right press takes a keyframe away; elsewhere it opens the menu of what it chose. */
  function rechtsDruecken(ereignis: MouseEvent) {
    const clip = clipUnter(achse, ereignis);
    achse.menueClip = clip?.id ?? null;
    if (!clip) return;
    if (griffLoeschen(achse, ereignis, clip, 'keyframe')) {
      ereignis.preventDefault();
      ereignis.stopPropagation();
      return;
    }
    const { selectedClipIds: gewaehlte, select } = editorStore.getState();
    if (!gewaehlte.includes(clip.id)) select([clip.id]);
  }

  function doppelt(ereignis: MouseEvent) {
    const clip = clipUnter(achse, ereignis);
    if (clip) griffLoeschen(achse, ereignis, clip);
  }

  const ziel = useMemo(() => ziehziel(achse, onDateien), [achse, onDateien]);
  return (
    <KontextMenue eintraege={(element) => achsenmenue(achse, element)}>
      <div ref={rollen} className={klassen(styles.rumpf, schneidet && styles.schneidet)} {...ziel}>
        <div
          className={styles.inhalt}
          style={{ '--laenge': achsenLaenge(ende), '--gezeichnet': ansicht.zoom } as CSSProperties}
        >
          <div className={styles.oben} style={{ height: LINEAL_HOEHE }}>
            <div className={styles.ecke} />
            <Lineal laenge={achsenLaenge(ende)} fps={settings.fps} marker={markers} />
          </div>
          <NeueBahn art="video" />
          {/* biome-ignore lint/a11y/noStaticElementInteractions: commands and keys do all this without a pointer */}
          <div
            ref={bahnen}
            className={styles.bahnen}
            onPointerDown={druecken}
            onPointerMove={schweben}
            onPointerLeave={() => achse.anzeige.setState({ schwebend: null })}
            onDoubleClick={doppelt}
            onContextMenuCapture={rechtsDruecken}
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
              <Clipgriffe bahnen={masse} />
              <Ablageebene bahnen={masse} />
              <Gestenebene />
              <Abspielkopf />
            </div>
          </div>
          <NeueBahn art="audio" />
        </div>
      </div>
    </KontextMenue>
  );
}
