import { useEffect } from 'react';
import { begrenzt } from '../../../lib/begrenzt.ts';
import { fileUrl } from '../../../lib/medien/adresse.ts';
import type { Clip, Medium } from '../../../lib/projekt/typen.ts';
import { quellZeitBei } from '../../../lib/tempo/zeiten.ts';
import { editorStore } from '../../store/store.ts';

/**
 * One hidden, silent player of the recording for all views of the studio that show its whole picture. It stands where
 * the playhead is.
 */

const NAH = 0.06;
/** A playing film moves the playhead more often than a player can follow, in milliseconds. */
const ABSTAND = 100;

let video: HTMLVideoElement | null = null;
let halter = 0;
let zuletzt = 0;
let wartend: number | null = null;
const hoerer = new Set<() => void>();

export const quellVideoBereit = (): boolean => (video?.readyState ?? 0) >= 2;
export const quellVideo = (): HTMLVideoElement | null => (quellVideoBereit() ? video : null);

export function quellVideoAbonnieren(hoeren: () => void): () => void {
  hoerer.add(hoeren);
  return () => hoerer.delete(hoeren);
}
const sagen = () => {
  for (const hoeren of hoerer) hoeren();
};

function suchen(zeit: number): void {
  if (!video || Math.abs(video.currentTime - zeit) < NAH) return;
  const { playing } = editorStore.getState();
  if (video.seeking || (playing && performance.now() - zuletzt < ABSTAND)) {
    wartend = zeit;
    return;
  }
  wartend = null;
  zuletzt = performance.now();
  video.currentTime = zeit;
}

function fertig(): void {
  if (wartend !== null) suchen(wartend);
}

/** Where the playhead is at its first frame already, no seek brings one. */
function geladen(): void {
  fertig();
  sagen();
}

/** The events that end a seek may come before its picture. */
function bilderSagen(von: HTMLVideoElement): void {
  von.requestVideoFrameCallback(() => {
    bilderSagen(von);
    sagen();
  });
}

/** Holds the player for a recording; gives the way to let it go. */
function halten({ proxy, path }: Medium): () => void {
  const adresse = new URL(fileUrl(proxy ?? path), location.href).href;
  if (video?.src !== adresse) {
    video?.removeAttribute('src');
    video = document.createElement('video');
    Object.assign(video, { muted: true, preload: 'auto', playsInline: true, src: adresse });
    video.addEventListener('loadeddata', geladen);
    video.addEventListener('seeked', fertig);
    bilderSagen(video);
  }
  halter++;
  return () => {
    halter--;
    if (halter) return;
    video?.removeAttribute('src');
    video?.load();
    video = null;
    wartend = null;
  };
}

/** Keeps the recording at hand and where the playhead is, while a view of it is shown. */
export function useQuellVideo(medium: Medium | undefined, clip: Clip | undefined): void {
  const adresse = medium && (medium.proxy ?? medium.path);
  // biome-ignore lint/correctness/useExhaustiveDependencies: only another file needs another player
  useEffect(() => (medium ? halten(medium) : undefined), [adresse]);
  useEffect(() => {
    if (!clip) return;
    const folgen = ({ playhead }: { playhead: number }) =>
      suchen(
        begrenzt(
          quellZeitBei(clip, Math.max(0, playhead - clip.start)),
          clip.in,
          Math.max(clip.in, clip.out - 0.05),
        ),
      );
    folgen(editorStore.getState());
    return editorStore.subscribe(folgen);
  }, [clip]);
}
