/*
 * Plays a chain of pieces in two video elements, one for the main recording and one for the scene
 * laid over it. While it runs, every animation frame finds the piece at the current moment, moves
 * that moment on, brings both players to it and reports it through `melden`. The main player's
 * clock leads where it can be trusted to show the right piece, and elapsed time fills the gaps
 * while it loads or seeks. The caller has to attach both refs to its elements; without the main
 * one playback stops.
 */
import { type RefObject, useCallback, useEffect, useRef, useState } from 'react';
import { begrenzt } from '../../lib/begrenzt.ts';
import { fileUrl } from '../../lib/medien/adresse.ts';
import type { Plankette } from '../../lib/projekt/plantypen.ts';
import type { Medium } from '../../lib/projekt/typen.ts';
import { ketteSzeneBei } from '../../lib/regie/kette.ts';
import { useKlangende } from '../ansicht/useKlangende.ts';
import { useEditor } from '../store/useEditor.ts';
import { alleinHoeren } from '../wiedergabe/allein.ts';
import { klangSetzen } from '../wiedergabe/klangkette.ts';

/** Plays an ad straight from its recordings, without a timeline. */

/** Further apart than this the players are moved, in seconds. */
const ABWEICHUNG = 0.12;
const SZENENABWEICHUNG = 0.35;
const ENDE = 0.001;

/**
 * Made absolute because `video.src` reads back as a full URL. A relative one would never match and
 * the player would load anew on every frame.
 */
const adresse = ({ proxy, path }: Medium) => new URL(fileUrl(proxy ?? path), location.href).href;

/** Brings a player to a moment of a recording. */
function stellen(video: HTMLVideoElement, medium: Medium, zeit: number, abweichung: number): void {
  const quelle = adresse(medium);
  if (video.src !== quelle) video.src = quelle;
  // No new seek while one is running, or the frames would keep restarting it and the picture might
  // never arrive.
  if (Math.abs(video.currentTime - zeit) > abweichung && !video.seeking) video.currentTime = zeit;
  if (video.paused) void video.play().catch(() => {});
}

export interface Vorschau {
  haupt: RefObject<HTMLVideoElement | null>;
  szene: RefObject<HTMLVideoElement | null>;
  laeuft: boolean;
  zeit: number;
  umschalten: () => void;
}

export function useVorschau(kette: Plankette, melden: (zeit: number) => void): Vorschau {
  const assets = useEditor(({ project }) => project.assets);
  const haupt = useRef<HTMLVideoElement>(null);
  const szene = useRef<HTMLVideoElement>(null);
  const [laeuft, setLaeuft] = useState(false);
  const [zeit, setZeit] = useState(0);
  // The moment lives in a ref so that the loop can read it at once and a pause keeps it; `zeit` is
  // the copy that redraws.
  const jetzt = useRef(0);
  // Holds the newest callback, so that a new function from the caller does not restart the loop.
  const sagen = useRef(melden);
  sagen.current = melden;
  useKlangende(haupt);
  // The same one each time, or the preview would silence itself when it begins anew.
  const aufhoeren = useCallback(() => setLaeuft(false), []);

  useEffect(() => {
    if (!laeuft) return;
    let bild = 0;
    let zuletzt: number | null = null;
    alleinHoeren(aufhoeren);
    const weiter = (um: number) => {
      const stueck = kette.stuecke.find(
        ({ start, dauer }) => start <= jetzt.current && jetzt.current < start + dauer,
      );
      const medium = assets[stueck?.assetId ?? ''];
      const video = haupt.current;
      if (!stueck || !medium || !video) {
        aufhoeren();
        jetzt.current = 0;
      } else {
        // The player's own clock leads while it shows the right piece; else time just goes on.
        const spielt =
          video.src === adresse(medium) && !video.seeking && !video.paused && video.readyState > 2;
        // The player's time told as time in the ad: a piece that starts at 4 and plays from 10
        // stands at 5.5 when the player is at 11.5.
        const hier = stueck.start + video.currentTime - stueck.von;
        const passt = spielt && Math.abs(hier - jetzt.current) < 1;
        // Never goes back, even if the player lags a little. On the first frame `zuletzt` is null
        // and no time is added.
        const neue = passt ? Math.max(jetzt.current, hier) : jetzt.current + (um - (zuletzt ?? um)) / 1000;
        // Stops just past the end of the piece: one from 4 to 7 is capped at 7.001, so the next
        // frame finds the piece after it.
        jetzt.current = Math.min(neue, stueck.start + stueck.dauer + ENDE);
        klangSetzen(video, { medium }, begrenzt(stueck.volume, 0, 1));
        if (jetzt.current < stueck.start + stueck.dauer)
          stellen(video, medium, stueck.von + jetzt.current - stueck.start, ABWEICHUNG);
        szeneStellen();
        if (jetzt.current >= kette.gesamt - ENDE) {
          jetzt.current = 0;
          aufhoeren();
        }
      }
      zuletzt = um;
      setZeit(jetzt.current);
      sagen.current(jetzt.current);
      bild = requestAnimationFrame(weiter);
    };
    const szeneStellen = () => {
      const gezeigte = ketteSzeneBei(kette, jetzt.current);
      const medium = assets[gezeigte?.assetId ?? ''];
      if (gezeigte && medium && szene.current)
        stellen(szene.current, medium, gezeigte.von + jetzt.current - gezeigte.start, SZENENABWEICHUNG);
      else szene.current?.pause();
    };
    bild = requestAnimationFrame(weiter);
    return () => {
      cancelAnimationFrame(bild);
      haupt.current?.pause();
      szene.current?.pause();
    };
  }, [laeuft, kette, assets, aufhoeren]);

  return { haupt, szene, laeuft, zeit, umschalten: () => setLaeuft((alt) => !alt) };
}
