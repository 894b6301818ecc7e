import { useCallback, useEffect, useRef, useState } from 'react';

/** Drives the player of one file: where it stands, whether it runs, and how to change both. */
export function useSpieler(laenge: number) {
  const ref = useRef<HTMLVideoElement>(null);
  const [position, setPosition] = useState(0);
  const [laeuft, setLaeuft] = useState(false);

  // Frame by frame while it runs: the player's own reports come four times a second.
  useEffect(() => {
    if (!laeuft) return;
    let bild = requestAnimationFrame(function lesen() {
      if (ref.current) setPosition(ref.current.currentTime);
      bild = requestAnimationFrame(lesen);
    });
    return () => cancelAnimationFrame(bild);
  }, [laeuft]);

  const umschalten = useCallback(() => {
    const video = ref.current;
    if (video?.paused) void video.play().catch(() => {});
    else video?.pause();
  }, []);

  const springen = useCallback(
    (zeit: number) => {
      if (!ref.current) return;
      ref.current.currentTime = Math.min(laenge, Math.max(0, zeit));
      setPosition(ref.current.currentTime);
    },
    [laenge],
  );

  /** For the `<video>` element. */
  const video = {
    ref,
    playsInline: true,
    preload: 'auto',
    onClick: umschalten,
    onPlay: () => setLaeuft(true),
    onPause: () => {
      setLaeuft(false);
      if (ref.current) setPosition(ref.current.currentTime);
    },
    onEnded: () => setLaeuft(false),
  } as const;

  return { video, position, laeuft, umschalten, springen };
}
