import { begrenzt } from '../../lib/begrenzt.ts';
import type { Einsatz } from '../../lib/wiedergabe/einsatz.ts';
import { halteBei, springe, springtNoch, sucheVergessen } from './sprung.ts';

/** Source seconds at normal speed that an element may stray from the clock before it has to jump. */
const ABWEICHUNG = 0.25;

/** The speeds that browsers can play. */
const RATE_MIN = 0.0625;
const RATE_MAX = 16;

/** Keeps a video element in step with the clock: its place, speed and sound, and whether it plays. */
export function medienAbgleichen(video: HTMLVideoElement, einsatz: Einsatz): void {
  const { quellzeit, lautstaerke, laeuft, clip } = einsatz;
  video.muted = lautstaerke <= 0;
  video.volume = Math.min(1, lautstaerke);
  if (!laeuft) {
    video.pause();
    halteBei(video, quellzeit);
    return;
  }

  sucheVergessen(video);
  const rate = begrenzt(Math.round(einsatz.tempo * 100) / 100, RATE_MIN, RATE_MAX);
  if (video.playbackRate !== rate) video.playbackRate = rate;
  const tonhoehe = clip.tonhoehe !== false;
  if (video.preservesPitch !== tonhoehe) video.preservesPitch = tonhoehe;
  const weg = Math.abs(video.currentTime - quellzeit);
  if (weg > ABWEICHUNG * Math.max(1, rate) && !springtNoch(video)) springe(video, quellzeit);
  // A refusal to play leaves a silent picture that follows by jumps.
  if (video.paused) video.play().catch(() => {});
}
