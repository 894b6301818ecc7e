import { useCallback, useEffect, useRef, useState } from 'react';
import { useStore } from 'zustand';
import { begrenzt } from '../../lib/begrenzt.ts';
import { fileUrl } from '../../lib/medien/adresse.ts';
import { quelllaenge } from '../../lib/medien/quellauswahl.ts';
import type { Medium } from '../../lib/projekt/typen.ts';
import { kopienErneuern } from '../medien/aufbereiten.ts';
import { alleinHoeren } from '../wiedergabe/allein.ts';
import { klangSetzen } from '../wiedergabe/klangkette.ts';
import { quelleVornStore } from './quelle.ts';
import { useKlangende } from './useKlangende.ts';

/** Rounding may put a time a hair before its frame, and the player would show the one before. */
const HAAR = 0.0005;

/** Drives the player of one file: where it stands, whether it runs, and how to change both. */
export function useSpieler(medium: Medium) {
  const { path, proxy } = medium;
  const laenge = quelllaenge(medium);
  const ref = useRef<HTMLVideoElement>(null);
  const [position, setPosition] = useState(0);
  const [laeuft, setLaeuft] = useState(false);
  // A working copy that gets ready while one watches must not begin from the start. Only what can't be played, or
  // a copy that is gone from the cache, gives way to the other.
  const [erste] = useState(proxy ?? path);
  const [streikende, setStreikende] = useState<readonly string[]>([]);
  const quelle = [erste, proxy, path].find((datei) => datei && !streikende.includes(datei));
  const streikt = () => setStreikende((alt) => [...alt, quelle ?? path]);
  useEffect(() => {
    // Made anew, it has its old name.
    if (proxy) setStreikende((alt) => alt.filter((datei) => datei !== proxy));
  }, [proxy]);

  // Frame by frame while it runs: the player's own reports come four times a second.
  useEffect(() => {
    if (!laeuft) return;
    let bild = requestAnimationFrame(function lesen() {
      // A new address has put its time back to 0.
      if (ref.current && !ref.current.paused) setPosition(ref.current.currentTime);
      bild = requestAnimationFrame(lesen);
    });
    return () => cancelAnimationFrame(bild);
  }, [laeuft]);

  // biome-ignore lint/correctness/useExhaustiveDependencies: a file sounds otherwise than its copy
  useEffect(() => {
    if (laeuft && ref.current) klangSetzen(ref.current, { medium }, 1);
  }, [laeuft, medium, quelle]);
  useKlangende(ref);

  const pause = useCallback(() => ref.current?.pause(), []);
  const vorn = useStore(quelleVornStore);
  useEffect(() => {
    // Behind the film nobody could stop it.
    if (!vorn && ref.current && getComputedStyle(ref.current).visibility === 'hidden') pause();
  }, [vorn, pause]);
  const umschalten = useCallback(() => {
    const video = ref.current;
    if (video?.paused) void video.play().catch(() => {});
    else video?.pause();
  }, []);

  const springen = useCallback(
    (zeit: number) => {
      if (!ref.current) return;
      const ziel = begrenzt(zeit, 0, laenge);
      ref.current.currentTime = ziel + HAAR;
      setPosition(ziel);
    },
    [laenge],
  );

  /** For the `<video>` element. */
  const video = {
    ref,
    src: fileUrl(quelle ?? path),
    playsInline: true,
    preload: 'auto',
    onClick: umschalten,
    onPlay: () => {
      alleinHoeren(pause);
      setLaeuft(true);
    },
    onPause: () => {
      setLaeuft(false);
      if (ref.current) setPosition(ref.current.currentTime);
    },
    onEnded: () => setLaeuft(false),
    onError: () => {
      streikt();
      void kopienErneuern([medium]);
    },
    onLoadedMetadata: () => {
      if (!ref.current) return;
      // Of a picture that it can't decode, the browser plays the sound without a word.
      if (medium.hasVideo && ref.current.videoWidth === 0) streikt();
      else {
        if (position > 0) ref.current.currentTime = position;
        // A new address stops the player without a word.
        if (laeuft) ref.current.play().catch(() => setLaeuft(false));
      }
    },
  } as const;

  /** The browser can't play the original, and there is no copy yet. */
  const stumm = !quelle;
  return { video, stumm, position, laeuft, umschalten, springen };
}
