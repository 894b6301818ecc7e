/*
 * Lays out the timeline in one scrolling area and joins the project's data to the gestures on it.
 * Tracks and clips become the lane measures `masse`, and heads, lanes and grips are drawn from
 * that one list, so a head is as high as its lane. The same list goes into `achse.bahnen`, where
 * code outside rendering, such as the choice of a clip at the playhead, reads it. Handlers for
 * dropped files sit on the whole scrolling area, those of the hand only on the lanes.
 */
import { useLayoutEffect, useMemo, useRef, useState } from 'react';
import { type GeltenderUebergang, geltendeUebergaenge } from '../../lib/bild/uebergang.ts';
import { letztesEnde } from '../../lib/tempo/dauer.ts';
import { type JeSpur, jeSpur } from '../../lib/zeitachse/jespur.ts';
import { achsenLaenge, bahnMasse, LINEAL_HOEHE } from '../../lib/zeitachse/masse.ts';
import { titelspuren } from '../../lib/zeitachse/titelspuren.ts';
import { klassen } from '../../ui/klassen.ts';
import { KontextMenue } from '../../ui/Menue.tsx';
import { useEditor } from '../store/useEditor.ts';
import { type DateienAblegen, ziehziel } from './ablage/ziehziel.ts';
import { useAchse, useAnzeige } from './achse.ts';
import { Bahn } from './bahn/Bahn.tsx';
import { Spurkopf } from './bahn/Spurkopf.tsx';
import { Clipwahl } from './Clipwahl.tsx';
import { Ablageebene, NeueBahnen } from './ebene/Ablageebene.tsx';
import { Abspielkopf } from './ebene/Abspielkopf.tsx';
import { Clipgriffe } from './ebene/Clipgriffe.tsx';
import { Gestenebene } from './ebene/Gestenebene.tsx';
import { Lineal } from './ebene/Lineal.tsx';
import { bahnclips } from './geometrie/bahnclips.ts';
import { handAufBahnen } from './gesten/hand.ts';
import { achsenmenue } from './menues.ts';
import styles from './Rumpf.module.css';
import { useAnschluss } from './useAnschluss.ts';
import { useFilmImBlick } from './useFilmImBlick.ts';

/**
 * One shared empty list for tracks without transitions. A new `[]` in the markup would be a
 * changed prop at every render.
 */
const KEINE: readonly never[] = [];

/** The transitions that count, by track. */
function useUebergaenge(): JeSpur<GeltenderUebergang> {
  const geltende = useEditor(({ project }) => geltendeUebergaenge(project));
  // Keeps the grouping made before, which `jeSpur` gets as its third argument beside the new
  // transitions; the first time it is undefined.
  const zuletzt = useRef<JeSpur<GeltenderUebergang>>(undefined);
  return useMemo(() => {
    zuletzt.current = jeSpur(geltende, ({ spurId }) => spurId, zuletzt.current);
    return zuletzt.current;
  }, [geltende]);
}

/** Track heads, ruler and lanes in one scrolling area. */
export function Rumpf({ onDateien }: { onDateien?: DateienAblegen }) {
  const achse = useAchse();
  const { tracks, clips, markers, assets, settings } = useEditor(({ project }) => project);
  const selectedClipIds = useEditor((stand) => stand.selectedClipIds);
  const schneidet = useEditor(({ tool }) => tool === 'schneiden');

  const rollen = useRef<HTMLDivElement>(null);
  const inhalt = useRef<HTMLDivElement>(null);
  const bahnen = useRef<HTMLDivElement>(null);
  const raum = useAnschluss({ rollen, inhalt, bahnen });

  // As a text, so that lanes are only measured anew when one of them changes its kind, and never under a dragging hand.
  const jetzige = useMemo(() => titelspuren({ tracks, clips }).join(), [tracks, clips]);
  const [titelIds, setTitelIds] = useState(jetzige);
  // The selector gives a plain boolean, which stays the same however often the values behind it
  // change during a drag.
  const zieht = useAnzeige(({ zugmass, ablageZiele }) => zugmass !== null || ablageZiele.length > 0);
  // Setting state while rendering makes React render again at once, before the children, so lanes
  // with outdated kinds never reach the screen. The comparison ends the loop: on the second pass
  // both texts are equal. During a drag the old text stays, and the first render after it catches
  // up.
  if (!zieht && titelIds !== jetzige) setTitelIds(jetzige);
  // Turns the text back into ids, which relies on no id containing a comma. Without title tracks
  // the text is empty, and `split` then gives a set holding one empty string. New tracks or a new
  // `raum` still measure anew during a drag.
  const masse = useMemo(
    () => bahnMasse(tracks, raum, new Set(titelIds.split(','))),
    [tracks, raum, titelIds],
  );
  useFilmImBlick(rollen, masse, raum);
  // The first film comes to the lowest of its tracks.
  const film = masse.findLast(({ spur }) => spur.kind === 'video');
  const laenge = useMemo(() => achsenLaenge(letztesEnde(clips)), [clips]);
  const uebergaenge = useUebergaenge();
  const auswahl = useMemo(() => new Set(selectedClipIds), [selectedClipIds]);
  const hand = useMemo(() => handAufBahnen(achse), [achse]);
  const ziel = useMemo(() => ziehziel(achse, onDateien), [achse, onDateien]);

  // Runs after the DOM has changed but before the browser paints, so handlers find the measures of
  // the lanes that are on screen. Layout effects of the children run earlier and still see the
  // previous list in `achse.bahnen`.
  useLayoutEffect(() => {
    achse.bahnen = masse;
  }, [achse, masse]);

  return (
    <KontextMenue eintraege={(element) => achsenmenue(achse, element)}>
      <div ref={rollen} className={klassen(styles.rumpf, schneidet && styles.schneidet)} {...ziel}>
        <div ref={inhalt} className={styles.inhalt} style={{ '--laenge': laenge }}>
          <div className={styles.oben} style={{ height: LINEAL_HOEHE }}>
            <div className={styles.ecke}>
              <Clipwahl />
            </div>
            <Lineal fps={settings.fps} marker={markers} />
          </div>
          <NeueBahnen art="video" />
          <div className={styles.mitte}>
            <div className={styles.koepfe}>
              {masse.map(({ spur, hoehe }) => (
                <Spurkopf key={spur.id} spur={spur} hoehe={hoehe} />
              ))}
            </div>
            <div ref={bahnen} className={styles.bahnen} data-bahnen {...hand}>
              {masse.map(({ spur, hoehe }) => (
                <Bahn
                  key={spur.id}
                  spur={spur}
                  hoehe={hoehe}
                  inhalt={bahnclips(clips, spur.id)}
                  uebergaenge={uebergaenge.get(spur.id) ?? KEINE}
                  assets={assets}
                  auswahl={auswahl}
                />
              ))}
              <div className={styles.ebene}>
                {!clips.length && film && (
                  <p className={styles.leer} style={{ top: film.oben, height: film.hoehe }}>
                    Zieh Videos, Bilder oder Musik hierher, auch den ganzen Ordner.
                  </p>
                )}
                <Clipgriffe bahnen={masse} />
                <Ablageebene bahnen={masse} />
                <Gestenebene />
                <Abspielkopf />
              </div>
            </div>
          </div>
          <NeueBahnen art="audio" />
        </div>
      </div>
    </KontextMenue>
  );
}
